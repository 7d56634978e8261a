using Gridwise.Rules.Sudoku;

namespace Gridwise.Press.Kinds.KillerSudoku;

/// <summary>How large the cages of one size of Killer Sudoku get, and how that makes a board harder.</summary>
/// <param name="AtEasy">Most cells of a cage when the player chose Easy.</param>
/// <param name="AtMedium">Most cells of a cage when the player chose Medium.</param>
/// <param name="AtHard">Most cells of a cage when the player chose Hard.</param>
/// <param name="Patience">How often cages of one size are tried before smaller ones.</param>
/// <param name="Gentle">Cages of a gentle board.</param>
/// <param name="Demanding">Cages of a demanding board.</param>
/// <param name="MostRounds">About the most looks through all sums that a board takes.</param>
internal sealed record CageSizes(int AtEasy, int AtMedium, int AtHard, int Patience, int Gentle, int Demanding, int MostRounds)
{
    private static readonly CageSizes small = new(3, 3, 4, 30, 7, 5, 2), middle = new(3, 4, 4, 15, 14, 11, 5), large = new(3, 4, 5, 6, 35, 25, 16);

    public static CageSizes For(int side) => side switch { 4 => small, 6 => middle, _ => large };

    public double Hardness(CageCut cut)
    {
        var bareness = Math.Clamp((double)(Gentle - cut.Cages) / (Gentle - Demanding), 0, 1);
        var hardness = (bareness + Math.Min(1, (double)cut.Rounds / MostRounds)) / 2;
        return cut.Needed == Reasoning.Singles ? hardness : Math.Max(hardness, 0.67);
    }
}
