namespace Gridwise.Rules.PicturePath;

/// <summary>Finds the ways of a certain length through a board, step by step across or down, that cross neither themselves nor anything in their way. Cells are numbered row by row.</summary>
public sealed class PathWalker(int width, int height)
{
    private readonly int[] way = new int[PathCell.LongestPath];
    private readonly bool[] onWay = new bool[width * height];

    /// <summary>Calls for every way from a cell, which it hands over from its first to its last cell. It stops when the answer is false.</summary>
    /// <param name="length">Cells, the first and the last included.</param>
    /// <param name="isFree">Whether a way may run over a cell.</param>
    /// <param name="isEnd">Whether it may end on a cell.</param>
    public bool Walk(int start, int length, Func<int, bool> isFree, Func<int, bool> isEnd, Func<ReadOnlySpan<int>, bool> found)
    {
        return Step(start, 0);

        bool Step(int cell, int at)
        {
            way[at] = cell;
            if (at == length - 1) return !isEnd(cell) || found(way.AsSpan(0, length));
            if (at > 0 && !isFree(cell)) return true;
            onWay[cell] = true;
            var column = cell % width;
            var goesOn = (column + 1 == width || Next(cell + 1)) && (column == 0 || Next(cell - 1)) && (cell + width >= width * height || Next(cell + width)) && (cell < width || Next(cell - width));
            onWay[cell] = false;
            return goesOn;

            bool Next(int next) => onWay[next] || Step(next, at + 1);
        }
    }
}
