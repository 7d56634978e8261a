using Gridwise.Rules.Sudoku;

namespace Gridwise.Press.Kinds.KillerSudoku;

/// <summary>How large the cages of one size of Killer Sudoku get, and how that makes a board harder.</summary>
/// <param name="AtEasy">Most cells of a cage when the player chose Easy.</param>
/// <param name="AtMedium">Most cells of a cage when the player chose Medium.</param>
/// <param name="AtHard">Most cells of a cage when the player chose Hard.</param>
/// <param name="Draws">How many layouts are drawn to choose one from.</param>
/// <param name="Patience">How often cages of one size are tried before smaller ones.</param>
/// <param name="Gentle">Cages of a gentle board.</param>
/// <param name="Demanding">Cages of a demanding board.</param>
/// <param name="MostRounds">About the most looks through all sums that a board takes.</param>
internal sealed record CageSizes(int AtEasy, int AtMedium, int AtHard, int Draws, int Patience, int Gentle, int Demanding, int MostRounds)
{
    private static readonly CageSizes small = new(2, 3, 4, 16, 30, 8, 3, 6), middle = new(2, 3, 4, 6, 15, 15, 9, 8), large = new(2, 4, 5, 4, 6, 33, 25, 20);

    public static CageSizes For(int side) => side switch { 4 => small, 6 => middle, _ => large };

    public double Hardness(CageCut cut)
    {
        var bareness = Math.Clamp((double)(Gentle - cut.Cages) / (Gentle - Demanding), 0, 1);
        return (bareness + Math.Min(1, (double)cut.Rounds / MostRounds) + (cut.Needed > Reasoning.Singles ? 1 : 0)) / 3;
    }
}
