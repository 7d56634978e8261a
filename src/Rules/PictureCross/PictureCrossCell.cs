
namespace Gridwise.Rules.PictureCross;

/// <summary>The byte that holds one cell: the solution in its high bits, the player's mark in its low bits. One colour: bit 7 and bits 0 to 6; several colours: a palette index in each half.</summary>
public static class PictureCrossCell
{
    /// <summary>Palette indices below this are no colours: 0 is an empty or blank cell, 1 the player's cross.</summary>
    public const int FirstColor = 2;

    /// <summary>What the clues and filled cells of a one-colour board have in place of a palette index.</summary>
    public const byte Ink = 1;

    public static byte SolutionMask(bool colorPuzzle) => colorPuzzle ? (byte)0xF0 : (byte)0x80;

    public static byte PlayerMask(bool colorPuzzle) => colorPuzzle ? (byte)0x0F : (byte)0x7F;

    /// <summary>The solution's palette index in a puzzle of several colours, or 0.</summary>
    public static int SolutionColor(byte cell) => cell >> 4;

    /// <summary>What fills the cell in the solution: its palette index or ink, 0 where it is empty.</summary>
    public static byte SolutionFill(byte cell, bool colorPuzzle) => colorPuzzle ? (byte)SolutionColor(cell) : (cell & SolutionMask(false)) != 0 ? Ink : (byte)0;

    public static pixelstate PlayerState(byte cell, bool colorPuzzle)
    {
        var mark = cell & PlayerMask(colorPuzzle);
        return (pixelstate)(colorPuzzle ? Math.Min(mark, (int)pixelstate.filled) : mark);
    }

    /// <summary>The cell with the player's mark set to what is right.</summary>
    public static byte Resolved(byte cell, bool colorPuzzle)
    {
        var solution = cell & SolutionMask(colorPuzzle);
        var mark = solution == 0 ? (int)pixelstate.crossed : colorPuzzle ? solution >> 4 : (int)pixelstate.filled;
        return (byte)(solution | mark);
    }

    /// <summary>Whether the player's mark contradicts the solution. A blank cell never does.</summary>
    public static bool IsMistake(byte cell, bool colorPuzzle) => PlayerState(cell, colorPuzzle) switch
    {
        pixelstate.blank => false,
        pixelstate.crossed => (cell & SolutionMask(colorPuzzle)) != 0,
        _ => colorPuzzle ? (cell & 0x0F) != SolutionColor(cell) : (cell & 0x80) == 0,
    };
}
