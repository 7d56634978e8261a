using Gridwise.Rules.Sudoku;

namespace Gridwise.Press.Kinds.KillerSudoku;

/// <summary>One way to cut a grid into cages, and what it asks of a reader.</summary>
/// <param name="Cages">For each cell a number that it shares with its cage alone.</param>
/// <param name="Needed">The reasoning that leads to the end.</param>
/// <param name="Effort">How many sums he looks at on the way.</param>
/// <param name="Singles">Cages of one cell, which give their digit away.</param>
public sealed record CageCut(byte[] Cages, Reasoning Needed, double Effort, int Singles)
{
    /// <summary>How much of the effort a digit is worth that is given away.</summary>
    private const double GivenAway = 0.6;

    /// <summary>How close to the wanted effort is close enough, as a share of it.</summary>
    private const double Near = 0.06;

    public bool IsNear(double effort) => Misses(effort) <= Near * effort;

    /// <summary>How far the cut is from what is wanted.</summary>
    public double Misses(double effort) => Math.Abs(Effort - effort) + GivenAway * Effort * Singles;
}
