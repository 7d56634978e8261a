namespace Gridwise.Rules.Futoshiki;

/// <summary>The stored grid of a Futoshiki: a byte per cell, with its digit, whether that is given, and its inequality signs.</summary>
public static class FutoshikiContent
{
    public const int SmallestSide = 4;
    public const int LargestSide = 7;

    public const byte Given = 8;

    private const byte DigitBits = 7;
    private const byte SignBits = 240;

    public static byte Digit(byte cell) => (byte)(cell & DigitBits);

    public static bool IsGiven(byte cell) => (cell & Given) != 0;

    public static Symbol Signs(byte cell) => (Symbol)(cell & SignBits);

    /// <summary>Whether the data is a valid grid of this size: each digit occurs once in every row and column, and all signs are true.</summary>
    public static bool IsSound(ReadOnlySpan<byte> grid, int side)
    {
        if (side is < SmallestSide or > LargestSide || grid.Length != side * side)
            return false;
        Span<int> lines = stackalloc int[2 * side];
        lines.Clear();
        for (var cell = 0; cell < grid.Length; cell++)
        {
            var (digit, signs) = (Digit(grid[cell]), Signs(grid[cell]));
            lines[cell / side] |= 1 << digit;
            lines[side + cell % side] |= 1 << digit;
            var (right, below) = (cell % side < side - 1 ? Digit(grid[cell + 1]) : digit, cell < side * (side - 1) ? Digit(grid[cell + side]) : digit);
            if (signs.HasFlag(Symbol.LessThan_Right) && digit >= right || signs.HasFlag(Symbol.GreaterThan_Right) && digit <= right)
                return false;
            if (signs.HasFlag(Symbol.LessThan_Below) && digit >= below || signs.HasFlag(Symbol.GreaterThan_Below) && digit <= below)
                return false;
        }
        return lines.IndexOfAnyExcept((1 << side + 1) - 2) < 0;
    }
}
