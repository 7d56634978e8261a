namespace Gridwise.Puzzles.Framework;

/// <summary>Reads the arrow keys.</summary>
public static class ArrowKeys
{
    /// <summary>True in the frame in which an arrow key is pressed, and again and again while it is held.
    /// With Shift or Control, which build and remove bridges, it only counts once. Returns its direction, with y pointing downwards.</summary>
    public static bool Pressed(InputState input, out int x, out int y)
    {
        var repeated = input.WithShift || input.WithControl ? Key.None : input.Repeated;
        x = Steps(Key.Right) - Steps(Key.Left);
        y = Steps(Key.Down) - Steps(Key.Up);
        return x != 0 || y != 0;

        int Steps(Key key) => input.WasPressed(key) || repeated == key ? 1 : 0;
    }
}
