using Gridwise.Press.Kinds;

namespace Gridwise.Press.Composer;

/// <summary>A page whose puzzles are chosen, but not placed on its tiles yet.</summary>
internal sealed record DealtPage(PageTemplate Template, IReadOnlyList<DealtPuzzle> Puzzles)
{
    public required int Id { get; init; }

    public required int Number { get; init; }

    public DateOnly? Date { get; init; }

    public required double Demand { get; init; }
}

internal readonly record struct DealtPuzzle(PuzzleOrder Order, DealtCard? Card = null);
