using Gridwise.Press.Kinds;

namespace Gridwise.Press.Composer;

/// <summary>A printed puzzle with its id.</summary>
public sealed record PlacedPuzzle(int Id, PuzzleOrder Order, PrintedPuzzle Puzzle)
{
    /// <summary>The difficulty its catalogue row names.</summary>
    public int Grade => Order.Kind.Graded ? Difficulties.Class(Puzzle.Hardness) : 0;
}
