using Gridwise.Press.Kinds;

namespace Gridwise.Press.Composer;

/// <summary>A puzzle that a page wants: its kind and size.</summary>
public readonly record struct PuzzleOrder(PrintedKind Kind, PrintedSize Size)
{
    /// <summary>How large the board is among those of its kind, up to 1.</summary>
    public double Scale { get; } = (double)Size.Side / Kind.Sizes.Max(size => size.Side);
}
