namespace Gridwise.Rules;

/// <summary>The 16-bit word that holds what the player has in one cell of a number puzzle: a bit for each digit and three flags.</summary>
public static class NumberCell
{
    /// <summary>The bits of all nine digits.</summary>
    public const ushort AnyDigit = 0x01FF;

    /// <summary>The cell was solved by the paid helper.</summary>
    public const ushort HumanFixed = 0x2000;

    /// <summary>The digits are pencil marks.</summary>
    public const ushort Pencil = 0x4000;

    /// <summary>The cell is printed and shows its solution.</summary>
    public const ushort Fixed = 0x8000;

    public static ushort Digit(int digit) => (ushort)(1 << (digit - 1));

    /// <summary>The digit to be read in the cell, or 0: a printed cell shows its solution, pencil marks show nothing.</summary>
    public static int Shown(ushort word, int solution)
    {
        if ((word & Fixed) != 0) return solution;
        var digits = word & AnyDigit;
        return digits == 0 || (word & Pencil) != 0 ? 0 : int.TrailingZeroCount(digits) + 1;
    }
}
