using Gridwise.Press.Kinds;

namespace Gridwise.Press.Composer;

/// <summary>A printed puzzle with its id.</summary>
public sealed record PlacedPuzzle(int Id, PuzzleOrder Order, PrintedPuzzle Puzzle)
{
    /// <summary>The difficulty stored in the catalogue.</summary>
    public int Grade => Order.Kind.Graded ? Difficulties.Class(Puzzle.Hardness) : 0;
}
