namespace Gridwise.Press.Composer;

/// <summary>An issue as it goes to print.</summary>
/// <param name="Id">The issue's id in the catalogue.</param>
/// <param name="Run">The number of the print run; it parts the issue's puzzle ids from those of all others.</param>
public sealed record IssuePlan(int Id, int Run, string Name, string Description, DateOnly Published, bool IsMonth, IReadOnlyList<PagePlan> Pages);
