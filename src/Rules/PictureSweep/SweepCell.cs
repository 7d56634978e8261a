namespace Gridwise.Rules.PictureSweep;

/// <summary>The byte in which a picture-sweep puzzle stores a square: its number, and whether it belongs to the picture.</summary>
public static class SweepCell
{
    public const int LargestSide = 20;

    /// <summary>Filled from the start.</summary>
    public const byte Given = 0x80;

    public const byte Filled = 0x10;

    private const byte NumberMask = 0x0F;

    public static bool IsGiven(byte cell) => (cell & Given) != 0;

    public static bool IsFilled(byte cell) => (cell & Filled) != 0;

    /// <summary>How many of the squares around it are filled, itself included; 0 where no number is printed.</summary>
    public static int Number(byte cell) => cell & NumberMask;
}
