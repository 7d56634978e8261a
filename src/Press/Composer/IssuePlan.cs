namespace Gridwise.Press.Composer;

/// <summary>The plan of an issue, ready for printing.</summary>
/// <param name="Id">The issue's id in the catalogue.</param>
/// <param name="Run">The number of the print run. It is part of the puzzles' ids, so that they are unique among all issues.</param>
/// <param name="Month">Its first day, or null for a special issue.</param>
/// <param name="Cover">Paints the cover; months have none.</param>
public sealed record IssuePlan(int Id, int Run, string Name, string Description, DateOnly? Month, Func<byte[]>? Cover, IReadOnlyList<PagePlan> Pages)
{
    /// <summary>The issue's index in its series, for a stock with this name: months, or special issues that use the same stock.
    /// Each issue uses the next part of the stock.</summary>
    public required Func<string?, int> TurnIn { get; init; }

    /// <summary>The month with which a special issue is published, counted from the first one; negative for those that come with the game.</summary>
    public int ComesWith { get; init; } = -1;

    /// <summary>The number of puzzles generated for each one printed. The easiest is used.</summary>
    public int Draws { get; init; } = 1;
}
