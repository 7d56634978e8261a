/*
 * Builds bit masks of cells for the sides 4, 6 and 9 once, and CageGrid compares them with its
 * cages. Houses tells how many times the sum of a full house a region holds.
 */
using Gridwise.Rules.Sudoku;

namespace Gridwise.Rules.KillerSudoku;

/// <summary>The regions of a grid whose total sum is known: each row, column and block, and pairs of neighbouring rows or columns.</summary>
internal static class CageRegions
{
    private const int MostLines = 2;

    private static readonly (UInt128, int)[] small = Compute(4),
        middle = Compute(6),
        large = Compute(9);

    public static (UInt128 Cells, int Houses)[] For(SudokuShape shape) =>
        shape.Side switch
        {
            4 => small,
            6 => middle,
            _ => large,
        };

    private static (UInt128, int)[] Compute(int side)
    {
        var houses = SudokuShape.For(side).Houses.Select(house => house.Aggregate(UInt128.Zero, (cells, cell) => cells | UInt128.One << cell)).ToArray();
        // Single houses count once. For side 9, the loop below adds eight pairs of rows and eight
        // of columns.
        var regions = houses.Select(house => (house, 1)).ToList();
        for (var lines = 2; lines <= MostLines && lines < side; lines++)
        {
            for (var first = 0; first + lines <= side; first++)
            {
                regions.Add((Together(houses.AsSpan(first, lines)), lines));
                // Relies on the order of the houses: the rows come first, and the columns start at
                // index side.
                regions.Add((Together(houses.AsSpan(side + first, lines)), lines));
            }
        }
        return [.. regions];
    }

    private static UInt128 Together(ReadOnlySpan<UInt128> houses)
    {
        UInt128 cells = 0;
        foreach (var house in houses)
            cells |= house;
        return cells;
    }
}
