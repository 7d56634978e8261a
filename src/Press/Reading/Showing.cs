using Gridwise.Press.Composer;

namespace Gridwise.Press.Reading;

/// <summary>Something on a page that a reader would know again.</summary>
/// <param name="Day">Its page's date; for a special issue, the day it came.</param>
/// <param name="Order">The puzzle that showed it.</param>
/// <param name="Demand">How demanding its page is.</param>
public sealed record Showing(DateOnly Day, IssuePlan Issue, PuzzleOrder Order, double Demand, ShownThing Thing, string Name)
{
    public bool IsSpecial => Issue.Month is null;
}

/// <summary>What a reader would know again.</summary>
public enum ShownThing
{
    Picture,
    Saying,
    Theme,

    /// <summary>The picture of a puzzle that has no other clue.</summary>
    Scene,

    /// <summary>A crossword's empty grid.</summary>
    Shape,

    /// <summary>A word of a grid, whichever kind of puzzle asks for it.</summary>
    Answer,

    /// <summary>An answer together with its clue.</summary>
    Clue,
}
