/*
 * Fills an empty grid by a recursive search over bit masks. Make reserves the masks on the stack
 * and starts Fill, which picks a cell, tries its digits in random order and calls itself for the
 * rest. All levels of the recursion share the same masks and digits, so each has to undo its own
 * changes before it reports a dead end.
 */
using System.Runtime.CompilerServices;
using Gridwise.Rules;
using Gridwise.Rules.Sudoku;

namespace Gridwise.Press.Kinds.Sudoku;

/// <summary>Fills a grid with random digits, each once in every row, column and block.</summary>
public ref struct SolvedGrid
{
    private readonly SudokuShape shape;
    private readonly SeededRandom random;
    private readonly byte[] digits;
    private readonly byte[] blockOf;
    private readonly Span<ushort> rows;
    private readonly Span<ushort> columns;
    private readonly Span<ushort> blocks;

    /// <summary>For each row, the columns that are still empty, as bits.</summary>
    private readonly Span<ushort> open;

    private SolvedGrid(SudokuShape shape, SeededRandom random, Span<ushort> used)
    {
        this.shape = shape;
        this.random = random;
        digits = new byte[shape.Cells];
        rows = used[..shape.Side];
        columns = used.Slice(shape.Side, shape.Side);
        blocks = used.Slice(2 * shape.Side, shape.Side);
        open = used.Slice(3 * shape.Side, shape.Side);
        // There are as many columns as digits, so the mask of all digits also marks every column
        // as empty.
        open.Fill(shape.AllDigits);
        blockOf = shape.Blocks;
    }

    public static byte[] Make(SudokuShape shape, SeededRandom random)
    {
        Span<ushort> used = stackalloc ushort[4 * shape.Side];
        used.Clear();
        var grid = new SolvedGrid(shape, random, used);
        grid.Fill();
        return grid.digits;
    }

    /// <summary>Backtracking: fills the empty cell with the fewest choices, and then the rest; false at a dead end.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private readonly bool Fill()
    {
        int row = 0;
        int column = 0;
        int choices = 0;
        int fewest = int.MaxValue;
        // Ends early at a cell with one choice or none, as no other cell could be more urgent.
        // With none, the loop over choices is skipped and the caller has to try another digit.
        for (int y = 0, first = 0; y < rows.Length && fewest > 1; y++, first += rows.Length)
        {
            for (int left = open[y], all = shape.AllDigits & ~rows[y]; left != 0 && fewest > 1; left &= left - 1)
            {
                var x = int.TrailingZeroCount(left);
                var free = all & ~(columns[x] | blocks[blockOf[first + x]]);
                var count = int.PopCount(free);
                if (count >= fewest)
                    continue;
                row = y;
                column = x;
                choices = free;
                fewest = count;
            }
        }
        // No empty cell was found, so the grid is full.
        if (fewest == int.MaxValue)
            return true;

        open[row] ^= (ushort)(1 << column);
        while (choices != 0)
        {
            // Picks a random set bit by dropping some of the lowest ones and keeping the next:
            // from 10110 (digits 2, 3 and 5), a skip of 1 leaves 10100 and then 00100, which is
            // digit 3.
            var digit = choices;
            for (var skip = random.Next(int.PopCount(choices)); skip > 0; skip--)
                digit &= digit - 1;
            digit &= -digit;
            choices ^= digit;

            digits[row * shape.Side + column] = (byte)(int.TrailingZeroCount(digit) + 1);
            Flip(column, row, digit);
            if (Fill())
                return true;
            // The same call again takes the digit back out of the masks.
            Flip(column, row, digit);
        }
        open[row] ^= (ushort)(1 << column);
        digits[row * shape.Side + column] = 0;
        return false;
    }

    /// <summary>
    /// Marks a digit as used or free again in its row, column and block. As it toggles, calls must
    /// come in pairs unless the digit stays.
    /// </summary>
    private readonly void Flip(int x, int y, int digit)
    {
        rows[y] ^= (ushort)digit;
        columns[x] ^= (ushort)digit;
        blocks[blockOf[y * rows.Length + x]] ^= (ushort)digit;
    }
}
