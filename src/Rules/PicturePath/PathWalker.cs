namespace Gridwise.Rules.PicturePath;

/// <summary>Finds all paths of a certain length on a board. They go horizontally and vertically, and don't cross themselves or blocked cells.
/// Cells are numbered row by row.</summary>
public sealed class PathWalker(int width, int height)
{
    private readonly int[] way = new int[PathCell.LongestPath];
    private readonly bool[] onWay = new bool[width * height];

    /// <summary>Calls a function for every path from a cell, with the path's cells in order. Stops when the function returns false.</summary>
    /// <param name="length">The number of cells, including both ends.</param>
    /// <param name="isFree">Whether a path may pass through a cell.</param>
    /// <param name="isEnd">Whether a path may end at a cell.</param>
    public bool Walk(int start, int length, Func<int, bool> isFree, Func<int, bool> isEnd, Func<ReadOnlySpan<int>, bool> found)
    {
        return Step(start, 0);

        bool Step(int cell, int at)
        {
            way[at] = cell;
            if (at == length - 1)
                return !isEnd(cell) || found(way.AsSpan(0, length));
            if (at > 0 && !isFree(cell))
                return true;
            onWay[cell] = true;
            var column = cell % width;
            var goesOn =
                (column + 1 == width || Next(cell + 1))
                && (column == 0 || Next(cell - 1))
                && (cell + width >= width * height || Next(cell + width))
                && (cell < width || Next(cell - width));
            onWay[cell] = false;
            return goesOn;

            bool Next(int next) => onWay[next] || Step(next, at + 1);
        }
    }
}
