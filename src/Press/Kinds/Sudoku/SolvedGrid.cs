using System.Runtime.CompilerServices;
using Gridwise.Rules;
using Gridwise.Rules.Sudoku;

namespace Gridwise.Press.Kinds.Sudoku;

/// <summary>Fills a whole grid with digits at random, each once in every row, column and block.</summary>
public ref struct SolvedGrid
{
    private readonly SudokuShape shape;
    private readonly SeededRandom random;
    private readonly byte[] digits;
    private readonly Span<ushort> rows, columns, blocks;

    private SolvedGrid(SudokuShape shape, SeededRandom random, Span<ushort> used)
    {
        this.shape = shape;
        this.random = random;
        digits = new byte[shape.Cells];
        rows = used[..shape.Side];
        columns = used.Slice(shape.Side, shape.Side);
        blocks = used.Slice(2 * shape.Side, shape.Side);
    }

    public static byte[] Make(SudokuShape shape, SeededRandom random)
    {
        Span<ushort> used = stackalloc ushort[3 * shape.Side];
        used.Clear();
        var grid = new SolvedGrid(shape, random, used);
        grid.Fill();
        return grid.digits;
    }

    /// <summary>Fills the open cell with the fewest choices, then the rest; false when there is no way on.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private readonly bool Fill()
    {
        int row = 0, column = 0, choices = 0, fewest = int.MaxValue;
        for (int y = 0, cell = 0; y < shape.Side && fewest > 1; y++)
        {
            for (var x = 0; x < shape.Side && fewest > 1; x++, cell++)
            {
                if (digits[cell] != 0) continue;
                var free = shape.AllDigits & ~(rows[y] | columns[x] | blocks[BlockOf(x, y)]);
                var count = int.PopCount(free);
                if (count >= fewest) continue;
                (row, column, choices, fewest) = (y, x, free, count);
            }
        }
        if (fewest == int.MaxValue) return true;

        while (choices != 0)
        {
            var digit = choices;
            for (var skip = random.Next(int.PopCount(choices)); skip > 0; skip--) digit &= digit - 1;
            digit &= -digit;
            choices ^= digit;

            digits[row * shape.Side + column] = (byte)(int.TrailingZeroCount(digit) + 1);
            Flip(column, row, digit);
            if (Fill()) return true;
            Flip(column, row, digit);
        }
        digits[row * shape.Side + column] = 0;
        return false;
    }

    private readonly int BlockOf(int x, int y) => y / shape.BlockHeight * (shape.Side / shape.BlockWidth) + x / shape.BlockWidth;

    private readonly void Flip(int x, int y, int digit)
    {
        rows[y] ^= (ushort)digit;
        columns[x] ^= (ushort)digit;
        blocks[BlockOf(x, y)] ^= (ushort)digit;
    }
}
