namespace Gridwise.AppFrame;

/// <summary>Moves the player between the game's screens.</summary>
public sealed partial class ScreenTransitions : Component
{
    private static readonly WorldLocal<ScreenTransitions?> Live = new();

    public static ScreenTransitions? instance => Live.Value is { Destroyed: false } live ? live : null;

    /// <summary>The game on screen, or null.</summary>
    public PuzzleScreen? screen_ActiveGame { get; set; }

    public HUBScreen? screen_HUB { get; set; }
}
