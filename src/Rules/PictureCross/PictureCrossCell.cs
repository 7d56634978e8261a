namespace Gridwise.Rules.PictureCross;

/// <summary>The byte for one cell, with the solution in its high bits and the player's mark in its low bits.
/// With one colour, these are bit 7 and bits 0 to 6; with several colours, each half contains a palette index.</summary>
public static class PictureCrossCell
{
    /// <summary>The first palette index of a colour. 0 is an empty or blank cell, and 1 is the player's cross.</summary>
    public const int FirstColor = 2;

    /// <summary>Used as the colour of clues and filled cells on a one-colour board.</summary>
    public const byte Ink = 1;

    public static byte SolutionMask(bool colorPuzzle) => colorPuzzle ? (byte)0xF0 : (byte)0x80;

    public static byte PlayerMask(bool colorPuzzle) => colorPuzzle ? (byte)0x0F : (byte)0x7F;

    /// <summary>The solution's palette index in a puzzle with several colours, or 0.</summary>
    public static int SolutionColor(byte cell) => cell >> 4;

    /// <summary>The colour of the cell in the solution: its palette index or ink, or 0 if it is empty.</summary>
    public static byte SolutionFill(byte cell, bool colorPuzzle) =>
        colorPuzzle ? (byte)SolutionColor(cell)
        : (cell & SolutionMask(false)) != 0 ? Ink
        : (byte)0;

    public static pixelstate PlayerState(byte cell, bool colorPuzzle)
    {
        var mark = cell & PlayerMask(colorPuzzle);
        return (pixelstate)(colorPuzzle ? Math.Min(mark, (int)pixelstate.filled) : mark);
    }

    /// <summary>Returns the cell with the player's mark replaced by the right one.</summary>
    public static byte Resolved(byte cell, bool colorPuzzle)
    {
        var solution = cell & SolutionMask(colorPuzzle);
        var mark =
            solution == 0 ? (int)pixelstate.crossed
            : colorPuzzle ? solution >> 4
            : (int)pixelstate.filled;
        return (byte)(solution | mark);
    }

    /// <summary>Whether the player's mark is wrong. A blank cell never is.</summary>
    public static bool IsMistake(byte cell, bool colorPuzzle) =>
        PlayerState(cell, colorPuzzle) switch
        {
            pixelstate.blank => false,
            pixelstate.crossed => (cell & SolutionMask(colorPuzzle)) != 0,
            _ => colorPuzzle ? (cell & 0x0F) != SolutionColor(cell) : (cell & 0x80) == 0,
        };
}
