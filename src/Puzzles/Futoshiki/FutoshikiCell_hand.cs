using Gridwise.Puzzles.Digits;
using Gridwise.Rules.Futoshiki;

namespace Gridwise.Puzzles.Futoshiki;

/// <summary>A cell of a Futoshiki, with the signs between it and its right and lower neighbours.</summary>
public sealed class FutoshikiCell_hand : DigitSquare
{
    public Symbol Signs { get; set; }
}
