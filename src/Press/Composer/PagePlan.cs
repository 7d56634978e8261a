namespace Gridwise.Press.Composer;

/// <summary>A page as it goes to print.</summary>
/// <param name="Id">The page's id in the catalogue.</param>
/// <param name="Number">Its number in the issue, from 1.</param>
/// <param name="Date">Its day, or null on a page of a special issue.</param>
/// <param name="Demand">How demanding it is meant to be, 0 to 1.</param>
public sealed record PagePlan(int Id, int Number, DateOnly? Date, double Demand, IReadOnlyList<PageTile> Tiles, IReadOnlyList<PageSlot> Slots);
