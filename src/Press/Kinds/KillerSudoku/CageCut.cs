using Gridwise.Rules.Sudoku;

namespace Gridwise.Press.Kinds.KillerSudoku;

/// <summary>One way to cut a grid into cages, and what it asks of a reader.</summary>
/// <param name="Layout">The cages as stored.</param>
/// <param name="Needed">The reasoning that leads to the end.</param>
/// <param name="Rounds">How often all sums have to be looked through.</param>
/// <param name="Singles">Cages of one cell, which give their digit away.</param>
public sealed record CageCut(byte[] Layout, Reasoning Needed, int Rounds, int Singles)
{
    public int Cages => Layout[0];
}
