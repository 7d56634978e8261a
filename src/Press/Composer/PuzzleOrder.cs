using Gridwise.Press.Kinds;

namespace Gridwise.Press.Composer;

/// <summary>The kind and size of a puzzle that a page needs.</summary>
public readonly record struct PuzzleOrder(PrintedKind Kind, PrintedSize Size)
{
    /// <summary>The size of the board relative to the largest of its kind.</summary>
    public double Scale { get; } = (double)Size.Side / Kind.Sizes.Max(size => size.Side);
}
