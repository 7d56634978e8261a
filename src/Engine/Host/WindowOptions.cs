namespace Gridwise.Engine;

/// <summary>The settings for opening the game's window.</summary>
public sealed class WindowOptions
{
    public required string Title { get; init; }

    /// <summary>The name of a picture in the asset folder.</summary>
    public string? Icon { get; init; }

    /// <summary>The initial size. If null, the window opens at its last place, and that is saved again when it closes.</summary>
    public (int Width, int Height)? Size { get; init; }
}
