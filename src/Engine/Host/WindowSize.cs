namespace Gridwise.Engine;

/// <summary>The size of the game's window in pixels. Without a window, that of the picture.</summary>
public sealed class WindowSize
{
    /// <summary>The size of the last picture.</summary>
    internal (int Width, int Height) Picture { get; set; } = ((int)World.Width, (int)World.Height);

    internal Func<(int Width, int Height)>? Read { get; set; }

    internal Action<int, int>? Write { get; set; }

    public (int Width, int Height) Value => Read?.Invoke() ?? Picture;

    public void Set(int width, int height) => Write?.Invoke(width, height);
}
