namespace Gridwise.Engine;

/// <summary>How large the game's window is, in pixels. Without one, its picture is as large as the page.</summary>
public sealed class WindowSize
{
    /// <summary>How large the last picture was to be.</summary>
    internal (int Width, int Height) Picture { get; set; } = ((int)World.Width, (int)World.Height);

    internal Func<(int Width, int Height)>? Read { get; set; }

    internal Action<int, int>? Write { get; set; }

    public (int Width, int Height) Value => Read?.Invoke() ?? Picture;

    public void Set(int width, int height) => Write?.Invoke(width, height);
}
