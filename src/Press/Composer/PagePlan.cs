namespace Gridwise.Press.Composer;

/// <summary>The plan of a page, ready for printing.</summary>
/// <param name="Id">The page's id in the catalogue.</param>
/// <param name="Number">The number of the page in the issue, from 1.</param>
/// <param name="Date">The date of the page; null in a special issue.</param>
/// <param name="Demand">How hard the page is meant to be, from 0 to 1.</param>
public sealed record PagePlan(int Id, int Number, DateOnly? Date, double Demand, IReadOnlyList<PageTile> Tiles, IReadOnlyList<PageSlot> Slots);
