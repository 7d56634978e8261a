namespace Gridwise.Rules;

/// <summary>The 16-bit value for the player's entry in one cell of a number puzzle: a bit for each digit, and three flags.</summary>
public static class NumberCell
{
    /// <summary>The bits of all nine digits.</summary>
    public const ushort AnyDigit = 0x01FF;

    /// <summary>Marks a cell that was solved by the paid helper.</summary>
    public const ushort HumanFixed = 0x2000;

    /// <summary>Marks a cell whose digits are pencil marks.</summary>
    public const ushort Pencil = 0x4000;

    /// <summary>Marks a given cell, which shows its solution.</summary>
    public const ushort Fixed = 0x8000;

    public static ushort Digit(int digit) => (ushort)(1 << (digit - 1));

    /// <summary>The visible digit of a cell: the solution if the cell is given, and 0 if it has only pencil marks.</summary>
    public static int Shown(ushort word, int solution)
    {
        if ((word & Fixed) != 0)
            return solution;
        var digits = word & AnyDigit;
        return digits == 0 || (word & Pencil) != 0 ? 0 : int.TrailingZeroCount(digits) + 1;
    }
}
