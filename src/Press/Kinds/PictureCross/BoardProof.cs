using System.Numerics;
using Gridwise.Rules.PictureCross;

namespace Gridwise.Press.Kinds.PictureCross;

/// <summary>Proves from the clues that a board has a unique solution: for one line after the other,
/// it removes the colours that no arrangement of the clues allows, until each cell has one left.</summary>
public sealed class BoardProof
{
    private readonly (int Length, int Color)[][] rows;
    private readonly (int Length, int Color)[][] columns;

    /// <summary>The possible colours of each cell, as bits. Bit 0 stands for empty.</summary>
    private readonly uint[,] open;

    /// <param name="board">The cells by row and column: 0 for empty, other numbers for colours.</param>
    public BoardProof(byte[,] board)
    {
        int height = board.GetLength(0);
        int width = board.GetLength(1);
        rows = [.. Enumerable.Range(0, height).Select(row => Clues(Enumerable.Range(0, width).Select(column => board[row, column])))];
        columns = [.. Enumerable.Range(0, width).Select(column => Clues(Enumerable.Range(0, height).Select(row => board[row, column])))];
        open = new uint[height, width];
        var all = 1u;
        foreach (var cell in board)
            all |= 1u << cell;
        for (var row = 0; row < height; row++)
        {
            for (var column = 0; column < width; column++)
                open[row, column] = all;
        }
        Rule();
    }

    /// <summary>The cells that aren't decided, by row and column. If there are none, the solution is unique.</summary>
    public IEnumerable<(int Row, int Column)> OpenCells()
    {
        for (var row = 0; row < rows.Length; row++)
        {
            for (var column = 0; column < columns.Length; column++)
            {
                if (!BitOperations.IsPow2(open[row, column]))
                    yield return (row, column);
            }
        }
    }

    private static (int Length, int Color)[] Clues(IEnumerable<byte> line) =>
        [.. PictureCrossClues.Runs(line.ToArray(), byColor: true).Where(run => run.Length > 0)];

    private void Rule()
    {
        ulong dirtyRows = (1ul << rows.Length) - 1;
        ulong dirtyColumns = (1ul << columns.Length) - 1;
        Span<uint> line = stackalloc uint[Math.Max(rows.Length, columns.Length)];
        while ((dirtyRows | dirtyColumns) != 0)
        {
            for (; dirtyRows != 0; dirtyRows &= dirtyRows - 1)
            {
                var row = BitOperations.TrailingZeroCount(dirtyRows);
                for (var column = 0; column < columns.Length; column++)
                    line[column] = open[row, column];
                Narrow(line[..columns.Length], rows[row]);
                for (var column = 0; column < columns.Length; column++)
                {
                    if (open[row, column] == line[column])
                        continue;
                    open[row, column] = line[column];
                    dirtyColumns |= 1ul << column;
                }
            }
            for (; dirtyColumns != 0; dirtyColumns &= dirtyColumns - 1)
            {
                var column = BitOperations.TrailingZeroCount(dirtyColumns);
                for (var row = 0; row < rows.Length; row++)
                    line[row] = open[row, column];
                Narrow(line[..rows.Length], columns[column]);
                for (var row = 0; row < rows.Length; row++)
                {
                    if (open[row, column] == line[row])
                        continue;
                    open[row, column] = line[row];
                    dirtyRows |= 1ul << row;
                }
            }
        }
    }

    /// <summary>Removes the colours that no arrangement of the clues allows.</summary>
    private static void Narrow(Span<uint> cells, (int Length, int Color)[] clues)
    {
        var open = false;
        foreach (var cell in cells)
            open |= !BitOperations.IsPow2(cell);
        if (!open)
            return;
        // Dynamic programming. Bit p of before[k]: the first k clues, with their gaps, fit before cell p.
        // Bit p of after[k]: the remaining clues fit from cell p on.
        Span<uint> before = stackalloc uint[clues.Length + 1];
        Span<uint> after = stackalloc uint[clues.Length + 1];
        FitBefore(cells, clues, before);
        FitAfter(cells, clues, after);

        Span<uint> seen = stackalloc uint[cells.Length];
        seen.Clear();
        for (var clue = 0; clue <= clues.Length; clue++)
        {
            for (var cell = 0; cell < cells.Length; cell++)
            {
                if ((before[clue] >> cell & 1) == 0)
                    continue;
                if ((cells[cell] & 1) != 0 && (after[clue] >> (cell + 1) & 1) != 0)
                    seen[cell] |= 1;
                if (clue == clues.Length || !Fits(cells, clues, clue, cell, out var next) || (after[clue + 1] >> next & 1) == 0)
                    continue;
                for (var covered = cell; covered < next; covered++)
                    seen[covered] |= covered < cell + clues[clue].Length ? 1u << clues[clue].Color : 1;
            }
        }
        seen.CopyTo(cells);
    }

    private static void FitBefore(Span<uint> cells, (int Length, int Color)[] clues, Span<uint> before)
    {
        before.Clear();
        before[0] = 1;
        for (var clue = 0; clue <= clues.Length; clue++)
        {
            for (var cell = 0; cell < cells.Length; cell++)
            {
                if ((before[clue] >> cell & 1) == 0)
                    continue;
                if ((cells[cell] & 1) != 0)
                    before[clue] |= 2u << cell;
                if (clue < clues.Length && Fits(cells, clues, clue, cell, out var next))
                    before[clue + 1] |= 1u << next;
            }
        }
    }

    private static void FitAfter(Span<uint> cells, (int Length, int Color)[] clues, Span<uint> after)
    {
        after.Clear();
        after[clues.Length] = 1u << cells.Length;
        for (var clue = clues.Length; clue >= 0; clue--)
        {
            for (var cell = cells.Length - 1; cell >= 0; cell--)
            {
                var free = (cells[cell] & 1) != 0 && (after[clue] >> (cell + 1) & 1) != 0;
                if (free || (clue < clues.Length && Fits(cells, clues, clue, cell, out var next) && (after[clue + 1] >> next & 1) != 0))
                    after[clue] |= 1u << cell;
            }
        }
    }

    private static bool Fits(Span<uint> cells, (int Length, int Color)[] clues, int clue, int start, out int next)
    {
        var (length, color) = clues[clue];
        next = start + length;
        if (next > cells.Length)
            return false;
        for (var cell = start; cell < next; cell++)
        {
            if ((cells[cell] >> color & 1) == 0)
                return false;
        }
        if (clue + 1 == clues.Length || clues[clue + 1].Color != color)
            return true;
        return next < cells.Length && (cells[next++] & 1) != 0;
    }
}
