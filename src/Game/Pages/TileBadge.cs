namespace Gridwise.Pages;

/// <summary>The state of a puzzle, as its tile shows it.</summary>
public enum TileBadge
{
    None,

    /// <summary>Locked; costs tokens.</summary>
    Price,

    /// <summary>Locked; can be unlocked by watching an advert.</summary>
    Show,

    /// <summary>Locked, but free.</summary>
    Play,

    /// <summary>Unlocked, at the chosen difficulty.</summary>
    InProgress,
    Solved,

    /// <summary>The slot has no puzzle, or one that can't be read or played.</summary>
    Missing,
}
