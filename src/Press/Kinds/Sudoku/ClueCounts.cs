using Gridwise.Rules.Sudoku;

namespace Gridwise.Press.Kinds.Sudoku;

/// <summary>How many digits are given on boards of one size, and how that affects their hardness.</summary>
/// <param name="Gentle">The number of digits on an easy board.</param>
/// <param name="Bare">The number of digits on the hardest board for singles alone.</param>
/// <param name="Step">How many more digits each easier difficulty gives, at least.</param>
/// <param name="Fewest">About the least number of digits that a board can have.</param>
/// <param name="MostRounds">About the most rounds of singles that a board takes.</param>
/// <param name="DemandingTries">How many boards are generated to find one that needs the required reasoning.</param>
internal sealed record ClueCounts(int Gentle, int Bare, int Step, int Fewest, int MostRounds, int DemandingTries)
{
    private const double MorePairs = 0.67;
    private const double MoreWings = 0.9;

    private static readonly ClueCounts small = new(6, 4, 2, 4, 7, 1);
    private static readonly ClueCounts middle = new(14, 10, 4, 8, 6, 4);
    private static readonly ClueCounts large = new(39, 26, 6, 22, 14, 24);

    public static ClueCounts For(int side) =>
        side switch
        {
            4 => small,
            6 => middle,
            _ => large,
        };

    /// <summary>Weekend pages require more than singles, and the hardest of them the most advanced reasoning.</summary>
    public static Reasoning Wanted(double demand) =>
        demand switch
        {
            < 0.7 => Reasoning.Singles,
            < 0.95 => Reasoning.Pairs,
            _ => Reasoning.Wings,
        };

    public double Hardness(int clues, int rounds, Reasoning needed)
    {
        var bareness = (Gentle + 1.0 - clues) / (Gentle + 1.0 - Fewest);
        var hardness = Math.Clamp((bareness + 2.0 * rounds / MostRounds) / 3, 0, 1);
        return needed switch
        {
            Reasoning.Singles => Math.Min(hardness, MorePairs - 0.01),
            Reasoning.Pairs => Math.Clamp(hardness, MorePairs, MoreWings - 0.01),
            _ => Math.Max(hardness, MoreWings),
        };
    }
}
