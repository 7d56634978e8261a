using Gridwise.Rules;
using Gridwise.Rules.WordSearch;

namespace Gridwise.Press.Kinds.WordSearch;

/// <summary>Generates random paths over all cells of a board, by steps across and down.
/// Boards are square, except for the largest one: it is rounded, as no theme has enough words to fill its corners.</summary>
public static class SnakePath
{
    /// <summary>How many random changes are made per cell, enough to remove all traces of the rows that the path starts with.</summary>
    private const int Bites = 12;

    /// <summary>The last column of each row on the rounded board. Rows end in pairs at the same column, so that a path can turn there.</summary>
    private static readonly int[] roundEnds = [9, 9, 11, 11, 13, 13, 14, 14, 14, 14, 13, 13, 11, 11, 9];

    private static readonly int[][]?[] around = new int[WordSearchContent.LargestSide + 1][][];

    /// <summary>The neighbours of each cell.</summary>
    public static int[][] Around(int side) =>
        (
            around[side] ??= [
                .. Enumerable
                    .Range(0, side * side)
                    .Select(cell =>
                        (int[])
                            [
                                .. cell % side > 0 ? [cell - 1] : Array.Empty<int>(),
                                .. cell % side < side - 1 ? [cell + 1] : Array.Empty<int>(),
                                .. cell >= side ? [cell - side] : Array.Empty<int>(),
                                .. cell < side * (side - 1) ? [cell + side] : Array.Empty<int>(),
                            ]
                    ),
            ]
        )!;

    public static int CellsOf(int side) => side == roundEnds.Length ? roundEnds.Sum(static last => 2 * last + 2 - roundEnds.Length) : side * side;

    /// <summary>All cells of a board, row by row in alternating directions.</summary>
    public static int[] Rows(int side) =>
        [
            .. Enumerable
                .Range(0, side)
                .SelectMany(row =>
                {
                    var (first, last) = side == roundEnds.Length ? (side - 1 - roundEnds[side - 1 - row], roundEnds[row]) : (0, side - 1);
                    var cells = Enumerable.Range(row * side + first, last - first + 1);
                    return row % 2 == 0 ? cells : cells.Reverse();
                }),
        ];

    public static int[] Wander(int side, SeededRandom random)
    {
        var path = Rows(side);
        for (var bite = Bites * path.Length; bite > 0; bite--)
        {
            if (random.Next(2) == 0)
                Array.Reverse(path);
            // Backbite step: connect the last cell to a neighbour, and reverse the part of the path after that.
            var (x, y) = (path[^1] % side, path[^1] / side);
            (x, y) = random.Next(4) switch
            {
                0 => (x - 1, y),
                1 => (x + 1, y),
                2 => (x, y - 1),
                _ => (x, y + 1),
            };
            if (x < 0 || y < 0 || x >= side || y >= side)
                continue;
            var from = Array.IndexOf(path, y * side + x) + 1;
            if (from > 0)
                Array.Reverse(path, from, path.Length - from);
        }
        return path;
    }

    /// <summary>The share of cells at which the path turns.</summary>
    public static double Bends(int[] path) =>
        Enumerable.Range(1, path.Length - 2).Count(step => path[step + 1] - path[step] != path[step] - path[step - 1]) / (path.Length - 2.0);
}
