namespace Gridwise.Rules.KillerSudoku;

/// <summary>A group of cells whose digits are all different and add up to a given sum.</summary>
/// <param name="Id">The number the cells of the layout refer to.</param>
/// <param name="Sum">What its digits add up to.</param>
/// <param name="Cells">Its cells, row by row.</param>
public sealed record Cage(byte Id, int Sum, IReadOnlyList<int> Cells);
