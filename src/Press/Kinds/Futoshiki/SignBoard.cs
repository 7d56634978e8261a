using System.Runtime.CompilerServices;
using Gridwise.Rules;
using Gridwise.Rules.Futoshiki;

namespace Gridwise.Press.Kinds.Futoshiki;

/// <summary>A filled square that hides its digits, and the signs and printed digits that tell what they are.</summary>
internal sealed class SignBoard
{
    private static readonly Symbol[] oneByOne = [Symbol.LessThan_Right, Symbol.LessThan_Below, Symbol.GreaterThan_Right, Symbol.GreaterThan_Below];

    /// <summary>How often a board is changed in search of one without anything needless.</summary>
    private const int MostRepairs = 30;

    /// <summary>How often signs are exchanged to bring a board closer to what is wanted, and how close is close enough.</summary>
    private const int MostExchanges = 200;
    private const double Near = 0.05;

    private readonly int side;
    private readonly SeededRandom random;
    private readonly byte[] solution, given;
    private readonly Symbol[] signs;
    private Clue[] clues;
    private FutoshikiSigns shown;

    /// <summary>Begins with every sign, and with at least so many digits: without any, signs often leave several solutions.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public SignBoard(int side, int digits, SeededRandom random)
    {
        (this.side, this.random) = (side, random);
        solution = new byte[side * side];
        given = new byte[solution.Length];
        signs = new Symbol[solution.Length];

        var filled = new FutoshikiMarks(side, default, given);
        filled.Fill(random);
        for (var cell = 0; cell < solution.Length; cell++)
        {
            var digit = 1;
            while (!filled.Has(cell, digit)) digit++;
            solution[cell] = (byte)digit;
        }
        for (var cell = 0; cell < signs.Length; cell++)
        {
            if (cell % side < side - 1) signs[cell] |= solution[cell] < solution[cell + 1] ? Symbol.LessThan_Right : Symbol.GreaterThan_Right;
            if (cell + side < signs.Length) signs[cell] |= solution[cell] < solution[cell + side] ? Symbol.LessThan_Below : Symbol.GreaterThan_Below;
            shown.Turn(signs[cell], FutoshikiSigns.Bit(cell, side));
        }
        for (var reader = new FutoshikiMarks(side, shown, given); digits > 0 || !reader.Solve(); reader = new(side, shown, given))
        {
            var cell = random.Next(given.Length);
            if (given[cell] != 0 || digits <= 0 && reader.IsSettled(cell)) continue;
            given[cell] = solution[cell];
            digits--;
            Digits++;
        }

        var found = new List<Clue>();
        for (var cell = 0; cell < signs.Length; cell++)
        {
            foreach (var sign in oneByOne)
                if ((signs[cell] & sign) != 0) found.Add(new(cell, sign));
            if (given[cell] != 0) found.Add(new(cell, Symbol.NoSymbol));
        }
        clues = [.. found];
        Clues = clues.Length;
    }

    /// <summary>How many digits it had to begin with.</summary>
    public int Digits { get; }

    /// <summary>How many signs and digits there are.</summary>
    public int Clues { get; private set; }

    /// <summary>How much a reader looks at until the board is solved.</summary>
    public double Effort { get; private set; }

    public bool IsNear(double effort) => Math.Abs(Effort - effort) <= Near * effort;

    /// <summary>Leaves out what a reader can do without, until only so many signs and digits are left, or none more can go.</summary>
    public void Thin(int wanted)
    {
        random.Mix(clues.AsSpan());
        ThinInOrder(wanted);
    }

    /// <summary>Exchanges signs and digits for others until the way is about as long as wanted.</summary>
    public void Adjust(double wanted)
    {
        for (var tries = 0; tries < MostExchanges && !IsNear(wanted); tries++)
        {
            Clue one = clues[random.Next(clues.Length)], other = clues[random.Next(clues.Length)];
            if (Has(one) == Has(other)) continue;
            Turn([one, other]);
            var effort = new FutoshikiMarks(side, shown, given).Effort();
            if (effort > 0 && Math.Abs(effort - wanted) < Math.Abs(Effort - wanted)) Effort = effort;
            else Turn([one, other]);
        }
    }

    /// <summary>Puts others in the place of signs and digits that only spare a guess, until every one is needed; false when that takes too long.</summary>
    public bool Bare()
    {
        for (var tries = 0; tries < MostRepairs; tries++)
        {
            var needless = Needless();
            if (needless < 0) return true;
            // It is the first to go now. Those that had to stay so far are the last.
            clues = [clues[needless], .. clues.Where((clue, at) => at != needless && !Has(clue)), .. clues.Where((clue, at) => at != needless && Has(clue))];
            Turn(Array.FindAll(clues, clue => !Has(clue)));
            Clues = clues.Length;
            ThinInOrder(0);
        }
        return false;
    }

    private void ThinInOrder(int wanted)
    {
        Thin(clues, new FutoshikiMarks(side), wanted);
        Effort = new FutoshikiMarks(side, shown, given).Effort();
    }

    /// <summary>Goes on with some of them. What the others tell is worked out once for all.</summary>
    /// <param name="known">What follows from all that is left of the others.</param>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void Thin(ReadOnlySpan<Clue> tried, in FutoshikiMarks known, int wanted)
    {
        if (Clues <= wanted) return;
        if (known.IsSolved)
        {
            var needless = tried[..Math.Min(tried.Length, Clues - wanted)];
            Turn(needless);
            Clues -= needless.Length;
            return;
        }
        if (tried.Length == 1) return;
        var first = tried[..(tried.Length / 2)];
        var second = tried[first.Length..];
        Thin(first, Tell(known, second), wanted);
        if (Clues > wanted) Thin(second, Tell(known, first), wanted);
    }

    /// <summary>What follows when these clues are seen, too, as far as they are left.</summary>
    private FutoshikiMarks Tell(FutoshikiMarks marks, ReadOnlySpan<Clue> clues)
    {
        var seen = new FutoshikiSigns();
        foreach (var clue in clues)
        {
            if (!Has(clue)) continue;
            var bit = FutoshikiSigns.Bit(clue.Cell, side);
            if (clue.Sign == Symbol.NoSymbol) marks.Write(bit, solution[clue.Cell]);
            else seen.Turn(clue.Sign, bit);
        }
        marks.Compare(seen);
        marks.Solve();
        return marks;
    }

    /// <summary>The first sign or digit without which there is still one solution, though only a guess might find it, or -1.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private int Needless()
    {
        for (var at = 0; at < clues.Length; at++)
        {
            var clue = clues[at];
            if (!Has(clue)) continue;
            Turn([clue]);
            var contrary = shown;
            if (clue.Sign != Symbol.NoSymbol) contrary.Turn(Opposite(clue.Sign), FutoshikiSigns.Bit(clue.Cell, side));
            var reader = new FutoshikiMarks(side, contrary, given);
            if (clue.Sign == Symbol.NoSymbol) reader.Remove(clue.Cell, solution[clue.Cell]);
            var needed = reader.Fill(random);
            Turn([clue]);
            if (!needed) return at;
        }
        return -1;
    }

    public byte[] Write()
    {
        var grid = new byte[solution.Length];
        for (var cell = 0; cell < grid.Length; cell++) grid[cell] = (byte)(solution[cell] | (byte)signs[cell] | (given[cell] != 0 ? FutoshikiContent.Given : 0));
        return grid;
    }

    private static Symbol Opposite(Symbol sign) => sign switch
    {
        Symbol.LessThan_Right => Symbol.GreaterThan_Right,
        Symbol.LessThan_Below => Symbol.GreaterThan_Below,
        Symbol.GreaterThan_Right => Symbol.LessThan_Right,
        _ => Symbol.LessThan_Below,
    };

    private bool Has(Clue clue) => clue.Sign == Symbol.NoSymbol ? given[clue.Cell] != 0 : (signs[clue.Cell] & clue.Sign) != 0;

    /// <summary>Leaves clues out, or takes them in again.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void Turn(ReadOnlySpan<Clue> turned)
    {
        foreach (var (cell, sign) in turned)
        {
            if (sign == Symbol.NoSymbol) given[cell] ^= solution[cell];
            signs[cell] ^= sign;
            shown.Turn(sign, FutoshikiSigns.Bit(cell, side));
        }
    }

    /// <param name="Sign">One sign of the cell; none stands for its printed digit.</param>
    private readonly record struct Clue(int Cell, Symbol Sign);
}
