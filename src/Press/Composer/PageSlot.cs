using Gridwise.Press.Kinds;

namespace Gridwise.Press.Composer;

/// <summary>A puzzle's place on a page before the puzzle is printed.</summary>
/// <param name="Card">What it is to show; null where its kind shows nothing of a stock.</param>
public readonly record struct PageSlot(PageTile Tile, PuzzleOrder Order, DealtCard? Card = null);
