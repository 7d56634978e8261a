namespace Gridwise.Rules.NoughtsCrosses;

/// <summary>Reads and writes the stored grid of noughts and crosses: three bits per cell, two cells per byte, row by row without gaps.</summary>
public static class NoughtsContent
{
    /// <summary>The values of a cell: a hole, an X or an O. <see cref="Given"/> is added if the symbol is given.</summary>
    public const byte Hole = 0;
    public const byte X = 1;
    public const byte O = 2;
    public const byte Given = 4;

    /// <summary>The maximum width and height of the board.</summary>
    public const int LargestSide = 11;

    /// <summary>Whether the player has to find this cell's symbol.</summary>
    public static bool IsOpen(byte cell) => cell is X or O;

    public static bool IsGiven(byte cell) => (cell & Given) != 0;

    public static int StoredLength(int side) => (side * side + 1) / 2;

    /// <summary>Reads the value of every cell. If there aren't enough bytes, the remaining cells are holes.</summary>
    public static byte[] Read(ReadOnlySpan<byte> stored, int side)
    {
        var cells = new byte[side * side];
        for (var cell = 0; cell < cells.Length && cell / 2 < stored.Length; cell++)
        {
            cells[cell] = (byte)(stored[cell / 2] >> (cell % 2 == 0 ? 3 : 0) & 7);
        }
        return cells;
    }

    public static byte[] Write(ReadOnlySpan<byte> cells)
    {
        var stored = new byte[(cells.Length + 1) / 2];
        for (var cell = 0; cell < cells.Length; cell++)
            stored[cell / 2] |= (byte)(cells[cell] << (cell % 2 == 0 ? 3 : 0));
        return stored;
    }
}
