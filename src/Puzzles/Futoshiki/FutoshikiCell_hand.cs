using Gridwise.Puzzles.Digits;
using Gridwise.Rules.Futoshiki;

namespace Gridwise.Puzzles.Futoshiki;

/// <summary>A cell of Futoshiki with the signs towards its right and its lower neighbor.</summary>
public sealed class FutoshikiCell_hand : DigitSquare
{
    public Symbol Signs { get; set; }
}
