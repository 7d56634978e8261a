namespace Gridwise.Engine;

/// <summary>What a game's window is opened with.</summary>
public sealed class WindowOptions
{
    public required string Title { get; init; }

    /// <summary>A picture of the asset folder, by name.</summary>
    public string? Icon { get; init; }

    /// <summary>The size to open with. Without one the window opens where it last was, and remembers where it is closed.</summary>
    public (int Width, int Height)? Size { get; init; }
}
