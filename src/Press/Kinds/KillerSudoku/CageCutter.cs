using System.Runtime.CompilerServices;
using Gridwise.Press.Kinds.Sudoku;
using Gridwise.Rules;
using Gridwise.Rules.KillerSudoku;
using Gridwise.Rules.Sudoku;

namespace Gridwise.Press.Kinds.KillerSudoku;

/// <summary>Cuts a solved grid into cages at random, and cuts again wherever the sums do not lead back to the digits. So a layout it leaves can be solved without guessing, and has one solution.</summary>
public sealed class CageCutter
{
    private const byte Uncut = 255;

    /// <summary>A cage may always grow to this size to take in a single cell.</summary>
    private const int SmallestWithRoom = 3;

    private readonly SudokuShape shape;
    private readonly SeededRandom random;
    private readonly byte[] solution;
    private readonly CageGrid reader;
    private readonly byte[] cages, order;
    private readonly int[] sizes, digits;

    public CageCutter(SudokuShape shape, SeededRandom random)
    {
        this.shape = shape;
        this.random = random;
        solution = SolvedGrid.Make(shape, random);
        reader = new(shape);
        cages = new byte[shape.Cells];
        sizes = new int[shape.Cells];
        digits = new int[shape.Cells];
        order = new byte[shape.Cells];
        for (var cell = 0; cell < order.Length; cell++) order[cell] = (byte)cell;
    }

    public byte[] Solution => solution;

    /// <summary>Cuts the whole grid anew.</summary>
    /// <param name="largest">The most cells of a cage.</param>
    /// <param name="patience">How often cages of one size are tried before smaller ones.</param>
    /// <param name="limit">The most reasoning that may be needed.</param>
    public CageCut Cut(int largest, int patience, Reasoning limit)
    {
        Array.Fill(cages, Uncut);
        for (var mends = 0; ; mends++)
        {
            // Down to single cells, so that it always ends.
            CutRest(Math.Max(largest - mends / patience, 1));
            var needed = reader.Solve(cages, solution, limit);
            if (needed != Reasoning.Guessing) return new(CageLayout.Write(cages, solution), needed, reader.Rounds, order.Count(cell => sizes[cages[cell]] == 1));
            Dissolve();
        }
    }

    /// <summary>Dissolves the cages in which the reader was stuck, and some of those around them, so that the next cut can differ.</summary>
    private void Dissolve()
    {
        for (var cell = 0; cell < cages.Length; cell++)
        {
            if (int.IsPow2(reader.Marks[cell])) continue;
            sizes[cages[cell]] = 0;
            var other = Beside(cell, random.Next(4));
            if (other >= 0) sizes[cages[other]] = 0;
        }
        for (var cell = 0; cell < cages.Length; cell++)
        {
            if (sizes[cages[cell]] == 0) cages[cell] = Uncut;
        }
    }

    private void CutRest(int largest)
    {
        random.Mix(order.AsSpan());
        foreach (var first in order)
        {
            if (cages[first] == Uncut) Grow(first, Math.Min(largest, 2 + random.Next(Math.Max(1, largest - 1))));
        }

        // A cage of one cell gives its digit away: it joins a neighbour that has room for it.
        foreach (var cell in order)
        {
            if (sizes[cages[cell]] != 1) continue;
            for (int turn = random.Next(4), end = turn + 4; turn < end; turn++)
            {
                var other = Beside(cell, turn & 3);
                if (other < 0 || sizes[cages[other]] >= Math.Max(largest, SmallestWithRoom) || (digits[cages[other]] >> solution[cell] & 1) != 0) continue;
                Join(cell, cages[other]);
                break;
            }
        }
    }

    /// <summary>Starts a cage and adds cells that border on it, up to a size or until none fits.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void Grow(byte first, int size)
    {
        Span<byte> members = stackalloc byte[size], choices = stackalloc byte[4 * size];
        sizes[first] = digits[first] = 0;
        Join(members[0] = first, first);
        for (var count = 1; count < size; count++)
        {
            var found = 0;
            for (var i = 0; i < count; i++)
            {
                for (var direction = 0; direction < 4; direction++)
                {
                    var cell = Beside(members[i], direction);
                    if (cell >= 0 && cages[cell] == Uncut && (digits[first] >> solution[cell] & 1) == 0) choices[found++] = (byte)cell;
                }
            }
            if (found == 0) return;
            Join(members[count] = choices[random.Next(found)], first);
        }
    }

    private void Join(byte cell, byte cage)
    {
        cages[cell] = cage;
        sizes[cage]++;
        digits[cage] |= 1 << solution[cell];
    }

    /// <summary>The cell above, right, below or left; -1 beyond the edge.</summary>
    private int Beside(int cell, int direction)
    {
        var side = shape.Side;
        return direction switch
        {
            0 => cell >= side ? cell - side : -1,
            1 => cell % side < side - 1 ? cell + 1 : -1,
            2 => cell < side * (side - 1) ? cell + side : -1,
            _ => cell % side > 0 ? cell - 1 : -1,
        };
    }
}
