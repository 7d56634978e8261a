using System.Runtime.CompilerServices;
using Gridwise.Press.Kinds.Sudoku;
using Gridwise.Rules;
using Gridwise.Rules.KillerSudoku;
using Gridwise.Rules.Sudoku;

namespace Gridwise.Press.Kinds.KillerSudoku;

/// <summary>Divides a solved grid into random cages, and changes those in which the solver gets stuck.
/// The result can be solved without guessing, and so has a unique solution.</summary>
public sealed class CageCutter
{
    private const byte Uncut = 255;

    /// <summary>Any cage may grow to this size to absorb a single cell.</summary>
    private const int SmallestWithRoom = 3;

    /// <summary>Once the size limit has dropped this far, single cells may stay on their own.</summary>
    private const int GivenUp = -1;

    private readonly SudokuShape shape;
    private readonly SeededRandom random;
    private readonly byte[] solution;
    private readonly CageGrid reader;
    private readonly byte[] cages;
    private readonly byte[] order;
    private readonly int[] sizes;
    private readonly int[] digits;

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
        for (var cell = 0; cell < order.Length; cell++)
            order[cell] = (byte)cell;
    }

    public byte[] Solution => solution;

    /// <summary>Divides the whole grid again.</summary>
    /// <param name="largest">The most cells in a cage.</param>
    /// <param name="patience">How many attempts are made before the size limit drops by one.</param>
    /// <param name="limit">The hardest kind of reasoning allowed.</param>
    public CageCut Cut(int largest, int patience, Reasoning limit)
    {
        Array.Fill(cages, Uncut);
        for (var mends = 0; ; mends++)
        {
            // The limit can drop to single cells, so this always ends.
            CutRest(largest - mends / patience);
            var needed = reader.Solve(cages, solution, limit);
            if (needed != Reasoning.Guessing)
                return Proved(needed);
            Dissolve();
        }
    }

    /// <summary>Joins or splits random cages as long as that brings the effort closer to the wanted one.</summary>
    /// <param name="largest">The most cells in a joined cage.</param>
    public CageCut Adjust(CageCut cut, double wanted, int largest, int tries, Reasoning limit)
    {
        for (; tries > 0 && !cut.IsNear(wanted); tries--)
        {
            cut.Cages.CopyTo(cages, 0);
            if (!(cut.Effort > wanted ? Part() : JoinTwo(largest)))
                continue;
            var needed = reader.Solve(cages, solution, limit, wanted + cut.Misses(wanted));
            if (needed != Reasoning.Guessing && Proved(needed) is var other && other.Misses(wanted) < cut.Misses(wanted))
                cut = other;
        }
        return cut;
    }

    /// <summary>Splits random cages until the effort is low enough, or there are no tries left.</summary>
    public CageCut Ease(CageCut cut, double wanted, int tries)
    {
        for (; tries > 0 && cut.Effort > wanted; tries--)
        {
            cut.Cages.CopyTo(cages, 0);
            if (!Part())
                continue;
            var needed = reader.Solve(cages, solution, cut.Needed, cut.Effort);
            if (needed != Reasoning.Guessing)
                cut = Proved(needed);
        }
        return cut;
    }

    private CageCut Proved(Reasoning needed)
    {
        Array.Clear(sizes);
        foreach (var cage in cages)
            sizes[cage]++;
        return new([.. cages], needed, reader.Effort, sizes.AsSpan().Count(1));
    }

    private bool JoinTwo(int largest)
    {
        var cell = random.Next(cages.Length);
        var (cage, beside) = (cages[cell], Beside(cell, random.Next(4)));
        if (beside < 0 || cages[beside] == cage)
            return false;
        var (other, count, used) = (cages[beside], 0, 0);
        for (var member = 0; member < cages.Length; member++)
        {
            if (cages[member] != cage && cages[member] != other)
                continue;
            count++;
            used |= 1 << solution[member];
        }
        if (count > largest || int.PopCount(used) < count)
            return false;
        cages.AsSpan().Replace(other, cage);
        return true;
    }

    /// <summary>Splits a random cage. Only in small grids, which have few large cages, may a single cell be split off.</summary>
    private bool Part()
    {
        var cage = cages[random.Next(cages.Length)];
        int[] members = [.. Enumerable.Range(0, cages.Length).Where(cell => cages[cell] == cage)];
        if (members.Length < (shape.Side < 9 ? 3 : 4))
            return false;
        // Split off one cell, or two neighbours, if the rest stays connected.
        var first = members[random.Next(members.Length)];
        var second = members.Length > 3 ? Beside(first, random.Next(4)) : first;
        if (second < 0 || cages[second] != cage || first == cage || second == cage)
            return false;
        int[] rest = [.. members.Where(cell => cell != first && cell != second)];
        var reached = new HashSet<int> { rest[0] };
        while (rest.Any(cell => !reached.Contains(cell) && Enumerable.Range(0, 4).Any(side => reached.Contains(Beside(cell, side))) && reached.Add(cell))) { }
        if (reached.Count < rest.Length)
            return false;
        cages[first] = cages[second] = (byte)first;
        return true;
    }

    /// <summary>Dissolves the cages in which the solver was stuck and some of their neighbours, so that the next division differs.</summary>
    private void Dissolve()
    {
        for (var cell = 0; cell < cages.Length; cell++)
        {
            if (int.IsPow2(reader.Marks[cell]))
                continue;
            sizes[cages[cell]] = 0;
            var other = Beside(cell, random.Next(4));
            if (other >= 0)
                sizes[cages[other]] = 0;
        }
        for (var cell = 0; cell < cages.Length; cell++)
        {
            if (sizes[cages[cell]] == 0)
                cages[cell] = Uncut;
        }
    }

    private void CutRest(int largest)
    {
        random.Mix(order.AsSpan());
        foreach (var first in order)
        {
            if (cages[first] == Uncut)
                Grow(first, Math.Clamp(2 + random.Next(Math.Max(1, largest - 1)), 1, Math.Max(1, largest)));
        }

        if (largest <= GivenUp)
            return;
        // A single cell gives away its digit, so it joins a neighbouring cage that has room.
        foreach (var cell in order)
        {
            if (sizes[cages[cell]] != 1)
                continue;
            for (int turn = random.Next(4), end = turn + 4; turn < end; turn++)
            {
                var other = Beside(cell, turn & 3);
                if (other < 0 || sizes[cages[other]] >= Math.Max(largest, SmallestWithRoom) || (digits[cages[other]] >> solution[cell] & 1) != 0)
                    continue;
                Join(cell, cages[other]);
                break;
            }
        }
    }

    /// <summary>Starts a cage and adds random neighbouring cells, until it has the given size or none fits.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void Grow(byte first, int size)
    {
        Span<byte> members = stackalloc byte[size];
        Span<byte> choices = stackalloc byte[4 * size];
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
                    if (cell >= 0 && cages[cell] == Uncut && (digits[first] >> solution[cell] & 1) == 0)
                        choices[found++] = (byte)cell;
                }
            }
            if (found == 0)
                return;
            Join(members[count] = choices[random.Next(found)], first);
        }
    }

    private void Join(byte cell, byte cage)
    {
        cages[cell] = cage;
        sizes[cage]++;
        digits[cage] |= 1 << solution[cell];
    }

    /// <summary>The neighbour above, to the right, below or to the left; -1 outside the grid.</summary>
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
