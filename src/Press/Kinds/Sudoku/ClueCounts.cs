using Gridwise.Rules.Sudoku;

namespace Gridwise.Press.Kinds.Sudoku;

/// <summary>How many digits boards of one size show, and how that makes them harder.</summary>
/// <param name="Gentle">Digits of a gentle board.</param>
/// <param name="Middling">Digits of a middling board; 0 for as few as singles allow.</param>
/// <param name="AtMedium">Digits at least when the player chose Medium.</param>
/// <param name="AtEasy">Digits at least when the player chose Easy.</param>
/// <param name="Fewest">About the fewest digits a board can do with.</param>
/// <param name="MostRounds">About the most rounds of singles a board takes.</param>
/// <param name="DemandingTries">How many boards to draw in search of one that singles alone don't solve.</param>
internal sealed record ClueCounts(int Gentle, int Middling, int AtMedium, int AtEasy, int Fewest, int MostRounds, int DemandingTries)
{
    private static readonly ClueCounts small = new(8, 6, 8, 10, 4, 3, 1), middle = new(15, 12, 15, 19, 8, 6, 1), large = new(36, 0, 34, 42, 22, 14, 2);

    public static ClueCounts For(int side) => side switch { 4 => small, 6 => middle, _ => large };

    public double Hardness(int clues, int rounds, Reasoning needed)
    {
        var bareness = (Gentle + 1.0 - clues) / (Gentle + 1.0 - Fewest);
        var hardness = Math.Clamp((bareness + (double)rounds / MostRounds) / 2, 0, 1);
        return needed == Reasoning.Singles ? hardness : Math.Max(hardness, 0.67);
    }
}
