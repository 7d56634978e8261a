namespace Gridwise.Rules.Circuit;

/// <summary>Reads and writes the stored circuit. Each cell has a byte with its path's number, the direction to the next cell,
/// and whether it is a start or an end.</summary>
public static class CircuitContent
{
    /// <summary>The maximum width and height of the board.</summary>
    public const int MostCells = 11;

    /// <summary>The maximum length of a path.</summary>
    public const int LongestPath = 99;

    private const int StartBits = 64;
    private const int EndBits = 128;
    private const int TypeMask = 192;
    private const int PathMask = 15;

    /// <summary>Reads the solution with all paths drawn. Null if a path is broken or a cell belongs to none.</summary>
    public static CellData[]? Read(ReadOnlySpan<byte> stored, int columns, int rows)
    {
        if (stored.Length < columns * rows)
            return null;
        var solution = new CellData[columns * rows];
        for (var start = solution.Length - 1; start >= 0; start--)
        {
            if ((stored[start] & TypeMask) != StartBits)
                continue;
            var (path, cameBy) = (stored[start] & PathMask, Direction.NotSet);
            for (var cell = start; ; cameBy = cameBy.Opposite())
            {
                if (cell < 0 || path == 0 || solution[cell].PathID != 0)
                    return null;
                var isEnd = (stored[cell] & EndBits) != 0;
                var goesBy = (Direction)((stored[cell] >> 4 & 3) + 1);
                solution[cell] = new CellData(path, cell == start, isEnd) { InDir = cameBy, OutDir = goesBy };
                if (isEnd)
                    break;
                (cell, cameBy) = (goesBy.From(cell, columns, rows), goesBy);
            }
        }
        return Array.Exists(solution, static cell => cell.PathID == 0) ? null : solution;
    }

    /// <param name="paths">The number of each path, and its cells from start to end.</param>
    public static byte[] Write(IEnumerable<(int Number, int[] Cells)> paths, int columns, int rows)
    {
        var stored = new byte[columns * rows];
        foreach (var (number, cells) in paths)
        {
            for (var i = 0; i < cells.Length - 1; i++)
                stored[cells[i]] = (byte)((i == 0 ? StartBits : 0) | (int)Directions.To(cells[i], cells[i + 1], columns) - 1 << 4 | number);
            stored[cells[^1]] = (byte)(EndBits | number);
        }
        return stored;
    }
}
