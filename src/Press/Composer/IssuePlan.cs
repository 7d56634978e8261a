namespace Gridwise.Press.Composer;

/// <summary>An issue as it goes to print.</summary>
/// <param name="Id">The issue's id in the catalogue.</param>
/// <param name="Run">The number of the print run; it parts the issue's puzzle ids from those of all others.</param>
/// <param name="Month">Its first day, or null for a special issue.</param>
/// <param name="Cover">Paints the cover; months have none.</param>
public sealed record IssuePlan(int Id, int Run, string Name, string Description, DateOnly? Month, Func<byte[]>? Cover, IReadOnlyList<PagePlan> Pages)
{
    /// <summary>Its place in the row of months, or in that of special issues that draw on the same stock, by the stock's name; each takes the next part of it.</summary>
    public required Func<string?, int> TurnIn { get; init; }

    /// <summary>The month that a special issue comes with, counted from the first one; below 0 for what comes with the game.</summary>
    public int ComesWith { get; init; } = -1;

    /// <summary>How many puzzles are drawn for each that is printed; the gentlest stays.</summary>
    public int Draws { get; init; } = 1;
}
