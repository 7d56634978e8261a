namespace Gridwise.Press.Composer;

/// <summary>A puzzle's place on a page before the puzzle is printed.</summary>
public readonly record struct PageSlot(PageTile Tile, PuzzleOrder Order);
