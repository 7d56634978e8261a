namespace Gridwise.Puzzles.Framework;

/// <summary>Reads the arrow keys.</summary>
public static class ArrowKeys
{
    /// <summary>True in the frame in which an arrow key is pressed, and again and again while it is held. Returns its direction, with y pointing downwards.</summary>
    public static bool Pressed(InputState input, out int x, out int y)
    {
        x = Steps(Key.Right) - Steps(Key.Left);
        y = Steps(Key.Down) - Steps(Key.Up);
        return x != 0 || y != 0;

        int Steps(Key key) => input.WasPressed(key) || input.Repeated == key ? 1 : 0;
    }
}
