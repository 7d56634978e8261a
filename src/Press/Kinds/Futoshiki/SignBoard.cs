using System.Runtime.CompilerServices;
using Gridwise.Rules;
using Gridwise.Rules.Futoshiki;

namespace Gridwise.Press.Kinds.Futoshiki;

/// <summary>A filled square that hides its digits, and the signs and printed digits that tell what they are.</summary>
internal sealed class SignBoard
{
    private static readonly Symbol[] oneByOne = [Symbol.LessThan_Right, Symbol.LessThan_Below, Symbol.GreaterThan_Right, Symbol.GreaterThan_Below];

    private readonly int side;
    private readonly SeededRandom random;
    private readonly byte[] solution, given;
    private readonly Symbol[] signs;
    private readonly Clue[] clues;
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

    /// <summary>Leaves out what a reader can do without, until only so many signs and digits are left, or none more can go.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void Thin(int wanted)
    {
        random.Mix(clues.AsSpan());
        var left = clues.AsSpan();
        // Half of them at once, as long as that goes well.
        for (var many = left.Length / 2; left.Length > 0 && Clues > wanted;)
        {
            many = Math.Min(Math.Min(many, left.Length), Clues - wanted);
            var tried = left[..many];
            Turn(tried);
            if (IsSolved()) Clues -= many;
            else
            {
                Turn(tried);
                if (many > 1)
                {
                    many = (many + 1) / 2;
                    continue;
                }
            }
            left = left[many..];
        }
        Effort = new FutoshikiMarks(side, shown, given).Effort();
    }

    /// <summary>Whether every sign and digit is needed: without it there are other solutions, which only a guess might tell apart.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public bool IsBare()
    {
        foreach (var clue in clues)
        {
            if (!Has(clue)) continue;
            Turn([clue]);
            var contrary = shown;
            if (clue.Sign != Symbol.NoSymbol) contrary.Turn(Opposite(clue.Sign), FutoshikiSigns.Bit(clue.Cell, side));
            var reader = new FutoshikiMarks(side, contrary, given);
            if (clue.Sign == Symbol.NoSymbol) reader.Remove(clue.Cell, solution[clue.Cell]);
            var needed = reader.Fill(random);
            Turn([clue]);
            if (!needed) return false;
        }
        return true;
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

    private bool IsSolved() => new FutoshikiMarks(side, shown, given).Solve();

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
