using Gridwise.Press.Composer;

namespace Gridwise.Press.Reading;

/// <summary>Something on a page that a reader would recognise.</summary>
/// <param name="Day">The date of the page. For a special issue, the date of publication.</param>
/// <param name="Order">The kind and size of the puzzle that shows it.</param>
/// <param name="Demand">How hard the page is.</param>
public sealed record Showing(DateOnly Day, IssuePlan Issue, PuzzleOrder Order, double Demand, ShownThing Thing, string Name)
{
    public bool IsSpecial => Issue.Month is null;
}

/// <summary>The types of things that a reader would recognise.</summary>
public enum ShownThing
{
    Picture,
    Saying,
    Theme,

    /// <summary>The picture of a puzzle in which it is the only clue.</summary>
    Scene,

    /// <summary>The empty grid of a crossword.</summary>
    Shape,

    /// <summary>A word in a grid, in any kind of puzzle.</summary>
    Answer,

    /// <summary>An answer with its clue.</summary>
    Clue,
}
