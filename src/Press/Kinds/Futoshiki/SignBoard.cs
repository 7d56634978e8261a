using System.Runtime.CompilerServices;
using Gridwise.Rules;
using Gridwise.Rules.Futoshiki;

namespace Gridwise.Press.Kinds.Futoshiki;

/// <summary>A solved grid and its clues: the signs between cells, and the given digits.</summary>
internal sealed class SignBoard
{
    private static readonly Symbol[] oneByOne = [Symbol.LessThan_Right, Symbol.LessThan_Below, Symbol.GreaterThan_Right, Symbol.GreaterThan_Below];

    /// <summary>How often the clues are changed to get a board without needless ones.</summary>
    private const int MostRepairs = 30;

    /// <summary>How often clues are exchanged to bring the effort closer to the wanted one, and how close is close enough.</summary>
    private const int MostExchanges = 200;
    private const double Near = 0.05;

    private readonly int side;
    private readonly SeededRandom random;
    private readonly byte[] solution;
    private readonly byte[] given;
    private readonly Symbol[] signs;
    private Clue[] clues;
    private FutoshikiSigns shown;

    /// <summary>Starts with all signs and at least this many digits, as signs alone often leave several solutions.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public SignBoard(int side, int digits, SeededRandom random)
    {
        (this.side, this.random) = (side, random);
        solution = new byte[side * side];
        given = new byte[solution.Length];
        signs = new Symbol[solution.Length];

        var filled = new FutoshikiMarks(side);
        filled.Fill(random);
        for (var cell = 0; cell < solution.Length; cell++)
        {
            var digit = 1;
            while (!filled.Has(cell, digit))
                digit++;
            solution[cell] = (byte)digit;
        }
        for (var cell = 0; cell < signs.Length; cell++)
        {
            if (cell % side < side - 1)
                signs[cell] |= solution[cell] < solution[cell + 1] ? Symbol.LessThan_Right : Symbol.GreaterThan_Right;
            if (cell + side < signs.Length)
                signs[cell] |= solution[cell] < solution[cell + side] ? Symbol.LessThan_Below : Symbol.GreaterThan_Below;
            shown.Turn(signs[cell], FutoshikiSigns.Bit(cell, side));
        }
        var reader = new FutoshikiMarks(side, shown, given);
        while (digits > 0 || !reader.Solve())
        {
            var cell = random.Next(given.Length);
            if (given[cell] != 0 || digits <= 0 && reader.IsSettled(cell))
                continue;
            given[cell] = solution[cell];
            reader.Write(FutoshikiSigns.Bit(cell, side), solution[cell]);
            digits--;
            Digits++;
        }

        clues = new Clue[2 * side * (side - 1) + Digits];
        for (var cell = 0; cell < signs.Length; cell++)
        {
            foreach (var sign in oneByOne)
                if ((signs[cell] & sign) != 0)
                    clues[Clues++] = new(cell, sign);
            if (given[cell] != 0)
                clues[Clues++] = new(cell, Symbol.NoSymbol);
        }
    }

    /// <summary>How many digits were given at the start.</summary>
    public int Digits { get; }

    /// <summary>The current number of clues.</summary>
    public int Clues { get; private set; }

    /// <summary>How much a player has to look at to solve the board.</summary>
    public double Effort { get; private set; }

    public bool IsNear(double effort) => Math.Abs(Effort - effort) <= Near * effort;

    /// <summary>Removes clues that the solver doesn't need, until this many are left or no more can be removed.</summary>
    public void Thin(int wanted)
    {
        random.Mix(clues.AsSpan());
        ThinInOrder(wanted);
    }

    /// <summary>Exchanges random clues until the effort is close to the wanted one.</summary>
    public void Adjust(double wanted)
    {
        for (var tries = 0; tries < MostExchanges && !IsNear(wanted); tries++)
        {
            Clue one = clues[random.Next(clues.Length)];
            Clue other = clues[random.Next(clues.Length)];
            if (Has(one) == Has(other))
                continue;
            Turn([one, other]);
            var effort = new FutoshikiMarks(side, shown, given).Effort();
            if (effort > 0 && Math.Abs(effort - wanted) < Math.Abs(Effort - wanted))
                Effort = effort;
            else
                Turn([one, other]);
        }
    }

    /// <summary>Replaces clues that only save a guess, until the solution wouldn't be unique without any of them; false if that takes too long.</summary>
    public bool Bare()
    {
        for (var tries = 0; tries < MostRepairs; tries++)
        {
            var needless = Needless();
            if (needless < 0)
                return true;
            // Try to remove it first now, and the clues that had to stay so far last.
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

    /// <summary>Removes needless clues from a part of them. Splits the part in halves, so that the conclusions from all other clues are only drawn
    /// once.</summary>
    /// <param name="known">What follows from the remaining clues outside this part.</param>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void Thin(ReadOnlySpan<Clue> tried, in FutoshikiMarks known, int wanted)
    {
        if (Clues <= wanted)
            return;
        if (known.IsSolved)
        {
            var needless = tried[..Math.Min(tried.Length, Clues - wanted)];
            Turn(needless);
            Clues -= needless.Length;
            return;
        }
        if (tried.Length == 1)
            return;
        var first = tried[..(tried.Length / 2)];
        var second = tried[first.Length..];
        Thin(first, Tell(known, second), wanted);
        if (Clues > wanted)
            Thin(second, Tell(known, first), wanted);
    }

    /// <summary>Adds the conclusions from those of these clues that are still there.</summary>
    private FutoshikiMarks Tell(FutoshikiMarks marks, ReadOnlySpan<Clue> clues)
    {
        var seen = new FutoshikiSigns();
        foreach (var clue in clues)
        {
            if (!Has(clue))
                continue;
            var bit = FutoshikiSigns.Bit(clue.Cell, side);
            if (clue.Sign == Symbol.NoSymbol)
                marks.Write(bit, solution[clue.Cell]);
            else
                seen.Turn(clue.Sign, bit);
        }
        marks.Compare(seen);
        marks.Solve();
        return marks;
    }

    /// <summary>The index of the first clue without which the solution is still unique, even if it takes a guess to find; -1 if there is none.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private int Needless()
    {
        for (var at = 0; at < clues.Length; at++)
        {
            var clue = clues[at];
            if (!Has(clue))
                continue;
            Turn([clue]);
            var contrary = shown;
            if (clue.Sign != Symbol.NoSymbol)
                contrary.Turn(Opposite(clue.Sign), FutoshikiSigns.Bit(clue.Cell, side));
            var reader = new FutoshikiMarks(side, contrary, given);
            if (clue.Sign == Symbol.NoSymbol)
                reader.Remove(clue.Cell, solution[clue.Cell]);
            var needed = reader.Fill(random);
            Turn([clue]);
            if (!needed)
                return at;
        }
        return -1;
    }

    public byte[] Write()
    {
        var grid = new byte[solution.Length];
        for (var cell = 0; cell < grid.Length; cell++)
            grid[cell] = (byte)(solution[cell] | (byte)signs[cell] | (given[cell] != 0 ? FutoshikiContent.Given : 0));
        return grid;
    }

    private static Symbol Opposite(Symbol sign) =>
        sign switch
        {
            Symbol.LessThan_Right => Symbol.GreaterThan_Right,
            Symbol.LessThan_Below => Symbol.GreaterThan_Below,
            Symbol.GreaterThan_Right => Symbol.LessThan_Right,
            _ => Symbol.LessThan_Below,
        };

    private bool Has(Clue clue) => clue.Sign == Symbol.NoSymbol ? given[clue.Cell] != 0 : (signs[clue.Cell] & clue.Sign) != 0;

    /// <summary>Removes clues, or puts them back.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void Turn(ReadOnlySpan<Clue> turned)
    {
        foreach (var (cell, sign) in turned)
        {
            if (sign == Symbol.NoSymbol)
                given[cell] ^= solution[cell];
            signs[cell] ^= sign;
            shown.Turn(sign, FutoshikiSigns.Bit(cell, side));
        }
    }

    /// <param name="Sign">One of the cell's signs, or none for its given digit.</param>
    private readonly record struct Clue(int Cell, Symbol Sign);
}
