using Gridwise.Press.Kinds;

namespace Gridwise.Press.Composer;

/// <summary>The place of a puzzle that isn't printed yet.</summary>
/// <param name="Card">The card that the puzzle shows; null for kinds without cards.</param>
public readonly record struct PageSlot(PageTile Tile, PuzzleOrder Order, DealtCard? Card = null);
