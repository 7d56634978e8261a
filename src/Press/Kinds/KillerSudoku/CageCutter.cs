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

    /// <summary>After so many sizes that lead nowhere, single cells stay alone.</summary>
    private const int GivenUp = -1;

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
            CutRest(largest - mends / patience);
            var needed = reader.Solve(cages, solution, limit);
            if (needed != Reasoning.Guessing) return Proved(needed);
            Dissolve();
        }
    }

    /// <summary>Joins neighbouring cages, or parts large ones, as long as that brings the way through them closer to what is wanted.</summary>
    /// <param name="largest">The most cells of a joined cage.</param>
    public CageCut Adjust(CageCut cut, double wanted, int largest, int tries, Reasoning limit)
    {
        for (; tries > 0 && !cut.IsNear(wanted); tries--)
        {
            cut.Cages.CopyTo(cages, 0);
            if (!(cut.Effort > wanted ? Part() : JoinTwo(largest))) continue;
            var needed = reader.Solve(cages, solution, limit, wanted + cut.Misses(wanted));
            if (needed != Reasoning.Guessing && Proved(needed) is var other && other.Misses(wanted) < cut.Misses(wanted)) cut = other;
        }
        return cut;
    }

    /// <summary>Parts cages until the way through them is as short as wanted, or none helps.</summary>
    public CageCut Ease(CageCut cut, double wanted, int tries)
    {
        for (; tries > 0 && cut.Effort > wanted; tries--)
        {
            cut.Cages.CopyTo(cages, 0);
            if (!Part()) continue;
            var needed = reader.Solve(cages, solution, cut.Needed, cut.Effort);
            if (needed != Reasoning.Guessing) cut = Proved(needed);
        }
        return cut;
    }

    private CageCut Proved(Reasoning needed)
    {
        Array.Clear(sizes);
        foreach (var cage in cages) sizes[cage]++;
        return new([.. cages], needed, reader.Effort, sizes.AsSpan().Count(1));
    }

    private bool JoinTwo(int largest)
    {
        var cell = random.Next(cages.Length);
        var (cage, beside) = (cages[cell], Beside(cell, random.Next(4)));
        if (beside < 0 || cages[beside] == cage) return false;
        var (other, count, used) = (cages[beside], 0, 0);
        for (var member = 0; member < cages.Length; member++)
        {
            if (cages[member] != cage && cages[member] != other) continue;
            count++;
            used |= 1 << solution[member];
        }
        if (count > largest || int.PopCount(used) < count) return false;
        cages.AsSpan().Replace(other, cage);
        return true;
    }

    /// <summary>Parts a cage into two. Only in small grids, which have few large ones, a part may be a single cell.</summary>
    private bool Part()
    {
        var cage = cages[random.Next(cages.Length)];
        int[] members = [.. Enumerable.Range(0, cages.Length).Where(cell => cages[cell] == cage)];
        if (members.Length < (shape.Side < 9 ? 3 : 4)) return false;
        // One cell or two neighbours leave, if the others still hang together.
        var first = members[random.Next(members.Length)];
        var second = members.Length > 3 ? Beside(first, random.Next(4)) : first;
        if (second < 0 || cages[second] != cage || first == cage || second == cage) return false;
        int[] rest = [.. members.Where(cell => cell != first && cell != second)];
        var reached = new HashSet<int> { rest[0] };
        while (rest.Any(cell => !reached.Contains(cell) && Enumerable.Range(0, 4).Any(side => reached.Contains(Beside(cell, side))) && reached.Add(cell))) { }
        if (reached.Count < rest.Length) return false;
        cages[first] = cages[second] = (byte)first;
        return true;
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
            if (cages[first] == Uncut) Grow(first, Math.Clamp(2 + random.Next(Math.Max(1, largest - 1)), 1, Math.Max(1, largest)));
        }

        if (largest <= GivenUp) return;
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
