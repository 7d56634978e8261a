namespace Gridwise.Rules.NoughtsCrosses;

/// <summary>The stored grid of noughts and crosses: three bits for each cell, two cells a byte, row by row without a break.</summary>
public static class NoughtsContent
{
    /// <summary>Values of a cell: a hole, an X or an O, with <see cref="Given"/> added when it is printed.</summary>
    public const byte Hole = 0, X = 1, O = 2, Given = 4;

    /// <summary>The largest grid the game can show.</summary>
    public const int LargestSide = 11;

    /// <summary>Whether the player has to find this cell's symbol.</summary>
    public static bool IsOpen(byte cell) => cell is X or O;

    public static bool IsGiven(byte cell) => (cell & Given) != 0;

    public static int StoredLength(int side) => (side * side + 1) / 2;

    /// <summary>The value of every cell; cells beyond the end of the bytes are holes.</summary>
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
        for (var cell = 0; cell < cells.Length; cell++) stored[cell / 2] |= (byte)(cells[cell] << (cell % 2 == 0 ? 3 : 0));
        return stored;
    }
}
