namespace Gridwise.Rules.KillerSudoku;

/// <summary>A group of cells whose digits are all different and add up to a given sum.</summary>
/// <param name="Id">The id by which the cells refer to the cage.</param>
/// <param name="Sum">The sum of its digits.</param>
/// <param name="Cells">Its cells, row by row.</param>
public sealed record Cage(byte Id, int Sum, IReadOnlyList<int> Cells);
