using Gridwise.Rules.Sudoku;

namespace Gridwise.Press.Kinds.KillerSudoku;

/// <summary>A division of a grid into cages, and how hard it is to solve.</summary>
/// <param name="Cages">The number of each cell's cage.</param>
/// <param name="Needed">The hardest kind of reasoning that the solution takes.</param>
/// <param name="Effort">How many sums a player has to look at.</param>
/// <param name="Singles">The number of cages with a single cell, which give away its digit.</param>
public sealed record CageCut(byte[] Cages, Reasoning Needed, double Effort, int Singles)
{
    /// <summary>What a digit that is given away costs, as a share of the effort.</summary>
    private const double GivenAway = 0.6;

    /// <summary>How close to the wanted effort is close enough, as a share of it.</summary>
    private const double Near = 0.06;

    public bool IsNear(double effort) => Misses(effort) <= Near * effort;

    /// <summary>How far this is from the wanted effort, plus the cost of digits that are given away.</summary>
    public double Misses(double effort) => Math.Abs(Effort - effort) + GivenAway * Effort * Singles;
}
