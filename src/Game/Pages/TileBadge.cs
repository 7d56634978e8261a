namespace Gridwise.Pages;

/// <summary>What a puzzle tile says about its puzzle.</summary>
public enum TileBadge
{
    None,
    /// <summary>Locked; it costs tokens.</summary>
    Price,
    /// <summary>Locked; it opens for a short show.</summary>
    Show,
    /// <summary>Locked, but free.</summary>
    Play,
    /// <summary>Open, at the difficulty that was chosen.</summary>
    InProgress,
    Solved,
    /// <summary>The slot has no puzzle, or one that can't be read or played.</summary>
    Missing,
}
