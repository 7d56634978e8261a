namespace Gridwise.Puzzles.Framework;

/// <summary>Reads the arrow keys.</summary>
public static class ArrowKeys
{
    /// <summary>True in the frame in which an arrow key is pressed. Returns its direction, with y pointing downwards.</summary>
    public static bool Pressed(InputState input, out int x, out int y)
    {
        x = (input.WasPressed(Key.Right) ? 1 : 0) - (input.WasPressed(Key.Left) ? 1 : 0);
        y = (input.WasPressed(Key.Down) ? 1 : 0) - (input.WasPressed(Key.Up) ? 1 : 0);
        return x != 0 || y != 0;
    }
}
