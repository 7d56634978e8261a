using System.Runtime.CompilerServices;

namespace Gridwise.Rules.Futoshiki;

/// <summary>The pencil marks of a Futoshiki, and a solver for them.
/// For each digit, it stores the cells that can still contain it as bits, so that one operation checks all signs or lines at once.
/// It is a struct, so assigning it makes a copy for trying something out.</summary>
public struct FutoshikiMarks
{
    /// <summary>The first bit of every row, and the last, which is unused.</summary>
    private const ulong Firsts = 0x0101010101010101;
    private const ulong Spares = 0x8080808080808080;

    private readonly int side;
    private readonly ulong cells;
    private FutoshikiSigns signs;
    private Places places;

    /// <summary>Starts with an empty board without signs.</summary>
    public FutoshikiMarks(int side)
    {
        this.side = side;
        cells = ((1UL << side) - 1) * (Firsts >> 8 * (8 - side));
        for (var digit = 0; digit < side; digit++)
            places[digit] = cells;
    }

    /// <summary>Starts with the visible digits (0 for open cells), and removes the marks that the lines and signs rule out.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public FutoshikiMarks(int side, FutoshikiSigns signs, ReadOnlySpan<byte> shown)
    {
        this.side = side;
        this.signs = signs;
        cells = ((1UL << side) - 1) * (Firsts >> 8 * (8 - side));
        var open = cells;
        for (var cell = 0; cell < shown.Length; cell++)
        {
            if (shown[cell] == 0)
                continue;
            var bit = FutoshikiSigns.Bit(cell, side);
            places[shown[cell] - 1] |= bit;
            open &= ~bit;
        }
        for (var digit = 0; digit < side; digit++)
            places[digit] |= open & ~Lines(places[digit]);
        LeaveRoom(open, signs.GreaterRight, signs.LessRight, 1);
        LeaveRoom(open, signs.GreaterBelow, signs.LessBelow, 8);
        while (Compare() != 0) { }
    }

    /// <summary>Whether every cell has only one digit left.</summary>
    public readonly bool IsSolved => Open() == 0;

    /// <summary>Whether a cell can still contain a digit.</summary>
    public readonly bool Has(int cell, int digit) => (places[digit - 1] & FutoshikiSigns.Bit(cell, side)) != 0;

    /// <summary>Whether a cell has only one digit left.</summary>
    public readonly bool IsSettled(int cell)
    {
        var left = 0;
        for (var digit = 1; digit <= side; digit++)
            left += Has(cell, digit) ? 1 : 0;
        return left == 1;
    }

    public void Remove(int cell, int digit) => places[digit - 1] &= ~FutoshikiSigns.Bit(cell, side);

    /// <summary>Writes a digit into a cell.</summary>
    public void Write(ulong cell, int digit)
    {
        for (var other = 0; other < side; other++)
            if (other != digit - 1)
                places[other] &= ~cell;
    }

    /// <summary>Adds more signs.</summary>
    public void Compare(FutoshikiSigns more)
    {
        signs = new(
            signs.LessRight | more.LessRight,
            signs.LessBelow | more.LessBelow,
            signs.GreaterRight | more.GreaterRight,
            signs.GreaterBelow | more.GreaterBelow
        );
        var open = Open();
        LeaveRoom(open, signs.GreaterRight, signs.LessRight, 1);
        LeaveRoom(open, signs.GreaterBelow, signs.LessBelow, 8);
    }

    /// <summary>Solves by logic, without guessing. True if the board is completely solved.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public bool Solve()
    {
        while ((Singles() | Compare()) != 0) { }
        return IsSolved && !IsBroken();
    }

    /// <summary>The effort of solving the board by logic. 0 if it requires guessing.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public double Effort()
    {
        for (var effort = 0.0; ; )
        {
            var open = (int)ulong.PopCount(Open());
            if (open == 0)
                return effort;
            var changed = Singles() | Compare();
            if (changed == 0)
                return 0;
            effort += SolvingEffort.ToFind((int)ulong.PopCount(changed), open);
        }
    }

    /// <summary>The cells with more than one digit left.</summary>
    private readonly ulong Open()
    {
        ulong once = 0;
        ulong twice = 0;
        for (var digit = 0; digit < side; digit++)
        {
            twice |= once & places[digit];
            once |= places[digit];
        }
        return twice;
    }

    /// <summary>Completes the board at random, by backtracking where logic finds nothing. False if there is no solution.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public bool Fill(SeededRandom random)
    {
        if (Solve())
            return true;
        if (IsBroken())
            return false;
        var cell = TightestCell();
        Span<int> digits = [0, 1, 2, 3, 4, 5, 6];
        digits = digits[..side];
        random.Mix(digits);
        foreach (var digit in digits)
        {
            if ((places[digit] & cell) == 0)
                continue;
            var attempt = this;
            attempt.Write(cell, digit + 1);
            if (!attempt.Fill(random))
                continue;
            this = attempt;
            return true;
        }
        return false;
    }

    /// <summary>All cells in the same rows and columns as these.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static ulong Lines(ulong set) => Rows(set) | Columns(set);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static ulong Rows(ulong set)
    {
        var used = set + ~Spares & Spares;
        return used - (used >> 7);
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static ulong Columns(ulong set)
    {
        set |= set >> 32;
        set |= set >> 16;
        set |= set >> 8;
        return (set & 255) * Firsts;
    }

    /// <summary>The cells of a set that are the only ones in their row or in their column.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static ulong Alone(ulong set)
    {
        var crowdedRows = Rows(set & ((set | Spares) - Firsts));
        var (one, two) = (set | set >> 32, set & set >> 32);
        (one, two) = (one | one >> 16, two | two >> 16 | one & one >> 16);
        two |= two >> 8 | one & one >> 8;
        return set & ~(crowdedRows & (two & 255) * Firsts);
    }

    /// <summary>A cell that is greater than several others in its line can't contain the smallest digits,
    /// and a cell that is less than several can't contain the largest. Checks all such chains of signs.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void LeaveRoom(ulong open, ulong greater, ulong less, int step)
    {
        ulong above = open;
        ulong below = open;
        for (var after = 0; (above | below) != 0; after++)
        {
            ulong high = above;
            ulong low = below;
            for (var before = 0; (high | low) != 0; before++)
            {
                if (after + before > 0)
                {
                    places[after + before - 1] &= ~high;
                    places[side - after - before] &= ~low;
                }
                high &= less << step * (before + 1);
                low &= greater << step * (before + 1);
            }
            above &= greater >> step * after;
            below &= less >> step * after;
        }
    }

    /// <summary>Compares the cells on both sides of every sign.
    /// The greater one must exceed the other's smallest digit, and the less one must be below the other's largest. Returns the changed cells.</summary>
    private ulong Compare() => Compare(signs.LessRight, signs.GreaterRight, 1) | Compare(signs.LessBelow, signs.GreaterBelow, 8);

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private ulong Compare(ulong less, ulong greater, int step)
    {
        if ((less | greater) == 0)
            return 0;
        Span<ulong> digits = places;
        ulong removed = 0;
        ulong larger = 0;
        ulong smaller = 0;
        for (int low = 0, high = side - 1; high >= 0; low++, high--)
        {
            var tooHigh = less & ~(larger >> step) | (greater & ~larger) << step;
            var tooLow = greater & ~(smaller >> step) | (less & ~smaller) << step;
            removed |= digits[high] & tooHigh;
            larger |= digits[high] &= ~tooHigh;
            removed |= digits[low] & tooLow;
            smaller |= digits[low] &= ~tooLow;
        }
        return removed;
    }

    /// <summary>Fills in singles: cells with only one digit left, and digits that fit only one cell of a row or column. Returns the changed cells.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private ulong Singles()
    {
        ulong once = 0;
        ulong twice = 0;
        ulong forced = 0;
        ulong removed = 0;
        Span<ulong> digits = places;
        Span<ulong> alone = stackalloc ulong[side];
        digits = digits[..side];
        for (var digit = 0; digit < digits.Length; digit++)
        {
            var at = digits[digit];
            twice |= once & at;
            once |= at;
            forced |= alone[digit] = Alone(at);
        }
        for (var digit = 0; digit < digits.Length; digit++)
        {
            var before = digits[digit];
            var settled = before & ~twice;
            var after = before & (~forced | alone[digit]) & (~Lines(settled) | settled);
            digits[digit] = after;
            removed |= before ^ after;
        }
        return removed;
    }

    /// <summary>Whether there is a contradiction: a cell without a digit, or a line that has no place for one.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private readonly bool IsBroken()
    {
        ulong once = 0;
        ulong lines = cells;
        for (var digit = 0; digit < side; digit++)
        {
            once |= places[digit];
            lines &= Rows(places[digit]) & Columns(places[digit]);
        }
        return once != cells || lines != cells;
    }

    /// <summary>One of the open cells with the fewest digits left; 0 if there are no open cells.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private readonly ulong TightestCell()
    {
        ulong once = 0;
        ulong twice = 0;
        ulong more = 0;
        for (var digit = 0; digit < side; digit++)
        {
            more |= twice & places[digit];
            twice |= once & places[digit];
            once |= places[digit];
        }
        var choice = (twice & ~more) != 0 ? twice & ~more : twice;
        return choice & 0 - choice;
    }

    [InlineArray(FutoshikiContent.LargestSide)]
    private struct Places
    {
        private ulong first;
    }
}
