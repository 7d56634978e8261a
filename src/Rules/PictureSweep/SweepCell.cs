namespace Gridwise.Rules.PictureSweep;

/// <summary>The byte of a stored cell: its number, and whether it is filled in the picture.</summary>
public static class SweepCell
{
    public const int LargestSide = 20;

    /// <summary>Marks a cell that is filled from the start.</summary>
    public const byte Given = 0x80;

    public const byte Filled = 0x10;

    private const byte NumberMask = 0x0F;

    public static bool IsGiven(byte cell) => (cell & Given) != 0;

    public static bool IsFilled(byte cell) => (cell & Filled) != 0;

    /// <summary>The number of filled cells in the square around this one, including itself; 0 if no number is shown.</summary>
    public static int Number(byte cell) => cell & NumberMask;
}
