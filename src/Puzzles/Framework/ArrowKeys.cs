namespace Gridwise.Puzzles.Framework;

/// <summary>The way the arrow keys point on a board.</summary>
public static class ArrowKeys
{
    /// <summary>True in the frame an arrow goes down; x to the right, y downwards.</summary>
    public static bool Pressed(InputState input, out int x, out int y)
    {
        x = (input.WasPressed(Key.Right) ? 1 : 0) - (input.WasPressed(Key.Left) ? 1 : 0);
        y = (input.WasPressed(Key.Down) ? 1 : 0) - (input.WasPressed(Key.Up) ? 1 : 0);
        return x != 0 || y != 0;
    }
}
