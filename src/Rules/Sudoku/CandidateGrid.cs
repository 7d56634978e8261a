using System.Runtime.CompilerServices;

namespace Gridwise.Rules.Sudoku;

/// <summary>Solves a Sudoku by logic, without guessing. It stores the possible digits of each cell, and removes those that are ruled out.
/// It can be reused for many boards, as the press solves thousands.</summary>
public sealed class CandidateGrid
{
    private readonly int side;
    private readonly int cells;
    private readonly ushort allDigits;
    private readonly byte[] neighbours;
    private readonly byte[] houses;
    private readonly byte[] housesOf;
    private readonly Crossing[] crossings;
    private readonly int neighbourCount;

    private readonly ushort[] marks;
    private readonly ushort[] houseDone;
    private readonly bool[] settled;
    private readonly byte[] waiting;
    private int waitingCount;
    private int settledCount;
    private int open;
    private bool broken;

    public CandidateGrid(SudokuShape shape)
    {
        side = shape.Side;
        cells = shape.Cells;
        allDigits = shape.AllDigits;
        neighbours = shape.NeighbourCells;
        neighbourCount = neighbours.Length / cells;
        houses = shape.HouseCells;
        housesOf = shape.HousesOfCells;
        crossings = shape.Crossings;

        marks = new ushort[cells];
        houseDone = new ushort[3 * side];
        settled = new bool[cells];
        waiting = new byte[cells];
    }

    /// <summary>The possible digits of each cell, as bits.</summary>
    public ReadOnlySpan<ushort> Marks => marks;

    /// <summary>Whether every cell has its digit.</summary>
    public bool Solved => open == 0 && !broken;

    /// <summary>Whether the marks contradict each other, so that the board has no solution.</summary>
    public bool Broken => broken;

    /// <summary>How many rounds the solution took. Each round fills in everything that is visible at the same time,
    /// so a board with fewer possibilities at a time needs more rounds.</summary>
    public int Rounds { get; private set; }

    /// <summary>Starts again with the given digits; 0 for an open cell.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void Start(ReadOnlySpan<byte> given)
    {
        waitingCount = settledCount = 0;
        open = cells;
        broken = false;
        Rounds = 0;
        Array.Clear(houseDone);
        for (var cell = 0; cell < cells; cell++)
        {
            var digit = given[cell];
            if (digit == 0)
                continue;
            var bit = (ushort)(1 << (digit - 1));
            for (var i = 0; i < 3; i++)
                houseDone[housesOf[3 * cell + i]] |= bit;
        }
        for (var cell = 0; cell < cells; cell++)
        {
            settled[cell] = given[cell] != 0;
            if (settled[cell])
            {
                marks[cell] = (ushort)(1 << (given[cell] - 1));
                open--;
            }
            else
            {
                var used = houseDone[housesOf[3 * cell]] | houseDone[housesOf[3 * cell + 1]] | houseDone[housesOf[3 * cell + 2]];
                Narrow(cell, (ushort)(allDigits & ~used));
            }
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private void Narrow(int cell, ushort left)
    {
        marks[cell] = left;
        if ((left & (left - 1)) != 0)
            return;
        if (left == 0)
            broken = true;
        else
            waiting[waitingCount++] = (byte)cell;
    }

    /// <summary>Removes all other digits from a cell. True if that changes anything.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public bool Keep(int cell, int digits)
    {
        var left = marks[cell] & digits;
        if (left == marks[cell])
            return false;
        Narrow(cell, (ushort)left);
        return true;
    }

    /// <summary>Solves the board with reasoning up to this limit, and returns the hardest reasoning that was needed;
    /// <see cref="Reasoning.Guessing"/> if it can't be solved.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public Reasoning Solve(Reasoning limit)
    {
        var needed = Reasoning.Singles;
        while (true)
        {
            while (!broken && open > 0 && FindHiddenSingles())
            {
                Settle(waitingCount);
                Rounds++;
            }
            if (broken)
                return Reasoning.Guessing;
            if (open == 0)
                return needed;
            if (RuleOut(limit) is not { } used)
                return Reasoning.Guessing;
            if (used > needed)
                needed = used;
        }
    }

    /// <summary>Whether reasoning up to this limit finds the digits of these two cells.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public bool Finds(int cell, int other, Reasoning limit)
    {
        do
        {
            do
            {
                Settle();
                if (broken)
                    return false;
                if (settled[cell] && settled[other])
                    return true;
            } while (FindHiddenSingles());
        } while (!broken && RuleOut(limit) is not null);
        return false;
    }

    /// <summary>Rules out digits with rules beyond singles, if the limit allows it. Returns the reasoning that was used; null if nothing was found.</summary>
    public Reasoning? RuleOut(Reasoning limit) =>
        limit >= Reasoning.Pairs && (LockedDigits() || Pairs()) ? Reasoning.Pairs
        : limit >= Reasoning.Wings && (Wings() || Rectangles()) ? Reasoning.Wings
        : null;

    /// <summary>Fills in singles until there are none left.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void Singles()
    {
        do Settle();
        while (!broken && open > 0 && FindHiddenSingles());
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void Settle(int until = int.MaxValue)
    {
        while (settledCount < waitingCount && settledCount < until && !broken)
        {
            var cell = waiting[settledCount++];
            settled[cell] = true;
            open--;
            var bit = marks[cell];
            for (var i = 0; i < 3; i++)
                houseDone[housesOf[3 * cell + i]] |= bit;
            foreach (var other in neighbours.AsSpan(cell * neighbourCount, neighbourCount))
            {
                if ((marks[other] & bit) != 0)
                    Narrow(other, (ushort)(marks[other] ^ bit));
            }
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private bool FindHiddenSingles()
    {
        for (var house = 0; house < houseDone.Length; house++)
        {
            if (houseDone[house] == allDigits)
                continue;
            int once = 0;
            int twice = 0;
            var members = houses.AsSpan(house * side, side);
            foreach (var cell in members)
            {
                int mark = marks[cell];
                twice |= once & mark;
                once |= mark;
            }
            if (once != allDigits)
            {
                broken = true;
                return false;
            }
            var single = once & ~twice & ~houseDone[house];
            if (single == 0)
                continue;
            foreach (var cell in members)
            {
                var digit = marks[cell] & single;
                if (digit == 0 || settled[cell])
                    continue;
                if ((digit & (digit - 1)) != 0)
                {
                    broken = true;
                    return false;
                }
                if (marks[cell] != digit)
                    Narrow(cell, (ushort)digit);
            }
        }
        return settledCount < waitingCount;
    }

    /// <summary>Locked candidates: if a digit of a block only fits where a line crosses it, it is removed from the rest of the line,
    /// and the other way round.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private bool LockedDigits()
    {
        var found = false;
        foreach (var crossing in crossings)
        {
            int shared = Union(crossing.Shared);
            int line = Union(crossing.Line);
            int block = Union(crossing.Block);
            found |= Remove(crossing.Line, shared & ~block & line) | Remove(crossing.Block, shared & ~line & block);
        }
        return found;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private int Union(byte[] group)
    {
        var union = 0;
        foreach (var cell in group)
            union |= marks[cell];
        return union;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private bool Remove(byte[] group, int digits)
    {
        if (digits == 0)
            return false;
        var found = false;
        foreach (var cell in group)
            found |= Keep(cell, ~digits);
        return found;
    }

    /// <summary>Naked and hidden pairs: two cells that share their only two digits, or that are the only ones for two digits.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private bool Pairs()
    {
        var found = false;
        for (var house = 0; house < houseDone.Length; house++)
        {
            if (houseDone[house] == allDigits)
                continue;
            int once = 0;
            int twice = 0;
            int more = 0;
            var members = houses.AsSpan(house * side, side);
            foreach (var cell in members)
            {
                int mark = marks[cell];
                more |= twice & mark;
                twice |= once & mark;
                once |= mark;
            }
            var inTwoCells = twice & ~more;
            for (var i = 0; i < members.Length; i++)
            {
                int first = marks[members[i]];
                if ((first & (first - 1)) == 0 || int.PopCount(first) != 2 && int.PopCount(first & inTwoCells) < 2)
                    continue;
                for (var j = i + 1; j < members.Length; j++)
                {
                    int second = marks[members[j]];
                    var pair = first & second & inTwoCells;
                    if (int.PopCount(pair) == 2)
                        found |= Keep(members[i], pair) | Keep(members[j], pair);
                    else if (first == second && int.PopCount(first) == 2)
                        found |= RemoveFromOthers(members, first);
                }
            }
        }
        return found;
    }

    private bool RemoveFromOthers(ReadOnlySpan<byte> members, int pair)
    {
        var found = false;
        foreach (var cell in members)
        {
            if (marks[cell] != pair)
                found |= Keep(cell, ~pair);
        }
        return found;
    }

    /// <summary>XY-wings: a cell with two digits sees two other cells with two digits.
    /// Whichever digit it has, one of the others must contain the digit that these share.</summary>
    private bool Wings()
    {
        var found = false;
        Span<byte> seen = stackalloc byte[neighbourCount];
        for (var pivot = 0; pivot < cells; pivot++)
        {
            if (int.PopCount(marks[pivot]) != 2)
                continue;
            var count = 0;
            foreach (var cell in neighbours.AsSpan(pivot * neighbourCount, neighbourCount))
                if (int.PopCount(marks[cell]) == 2)
                    seen[count++] = cell;
            for (var i = 0; i < count; i++)
            {
                var one = marks[seen[i]];
                if (int.PopCount(one) != 2 || int.PopCount(one & marks[pivot]) != 1)
                    continue;
                for (var j = i + 1; j < count; j++)
                {
                    if (marks[seen[j]] != (one ^ marks[pivot]))
                        continue;
                    foreach (var cell in neighbours.AsSpan(seen[i] * neighbourCount, neighbourCount))
                        if (cell != pivot && SeeEachOther(cell, seen[j]))
                            found |= Keep(cell, ~(one & marks[seen[j]]));
                }
            }
        }
        return found;
    }

    private bool SeeEachOther(int cell, int other) =>
        cell != other
        && (
            housesOf[3 * cell] == housesOf[3 * other] || housesOf[3 * cell + 1] == housesOf[3 * other + 1] || housesOf[3 * cell + 2] == housesOf[3 * other + 2]
        );

    /// <summary>X-wings: if a digit only fits the same two columns in two rows, it is removed from the rest of these columns,
    /// and the other way round.</summary>
    private bool Rectangles()
    {
        var found = false;
        Span<int> places = stackalloc int[side * side];
        for (var first = 0; first <= side; first += side)
        {
            // The places of each digit in each line.
            places.Clear();
            for (var line = 0; line < side; line++)
            for (var place = 0; place < side; place++)
            for (int left = marks[houses[(first + line) * side + place]] & ~houseDone[first + line]; left != 0; left &= left - 1)
                places[int.TrailingZeroCount(left) * side + line] |= 1 << place;
            for (var digit = 0; digit < side; digit++)
            {
                var lines = places.Slice(digit * side, side);
                for (var line = 1; line < side; line++)
                {
                    if (int.PopCount(lines[line]) != 2)
                        continue;
                    var partner = lines[..line].IndexOf(lines[line]);
                    if (partner >= 0)
                        found |= RemoveFromLines(first, line, partner, lines[line], 1 << digit);
                }
            }
        }
        return found;
    }

    private bool RemoveFromLines(int first, int line, int partner, int places, int digit)
    {
        var found = false;
        for (var other = 0; other < side; other++)
        {
            if (other == line || other == partner)
                continue;
            for (var place = 0; place < side; place++)
                if ((places >> place & 1) != 0)
                    found |= Keep(houses[(first + other) * side + place], ~digit);
        }
        return found;
    }
}
