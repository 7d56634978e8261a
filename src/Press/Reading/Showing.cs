using Gridwise.Press.Composer;

namespace Gridwise.Press.Reading;

/// <summary>Something on a page that a reader would know again.</summary>
/// <param name="Day">Its page's date; for a special issue, the day it came.</param>
/// <param name="Kind">The kind of puzzle that showed it.</param>
public sealed record Showing(DateOnly Day, IssuePlan Issue, string Kind, ShownThing Thing, string Name)
{
    public bool IsSpecial => Issue.Month is null;
}

/// <summary>What a reader would know again.</summary>
public enum ShownThing
{
    /// <summary>A long word, whichever kind of puzzle asks for it.</summary>
    Answer,
    Clue,
    Theme,
    Picture,
}
