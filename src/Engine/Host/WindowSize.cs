namespace Gridwise.Engine;

/// <summary>How large the game's window is, in pixels. Without one, its picture is as large as the canvas.</summary>
public sealed class WindowSize
{
    internal Func<(int Width, int Height)>? Read { get; set; }

    internal Action<int, int>? Write { get; set; }

    public (int Width, int Height) Value => Read?.Invoke() ?? ((int)World.Width, (int)World.Height);

    public void Set(int width, int height) => Write?.Invoke(width, height);
}
