namespace Gridwise.Rules.Armada;

/// <summary>Reads and writes the stored board: the number of boats of each length, followed by four bits per cell, row by row without gaps.</summary>
public static class ArmadaContent
{
    public const int LargestSide = 10;
    public const int LongestBoat = 4;

    private const int Printed = 8;

    private static readonly aCellState[] pieces =
    [
        aCellState.Water,
        aCellState.Buoy_Single,
        aCellState.Boat_Left,
        aCellState.Boat_MiddleH,
        aCellState.Boat_Right,
        aCellState.Boat_Top,
        aCellState.Boat_MiddleV,
        aCellState.Boat_Bottom,
    ];

    /// <summary>Reads a board. Null if the data is invalid.</summary>
    public static ArmadaSolution? Read(ReadOnlySpan<byte> stored, int width, int height)
    {
        if (width is < 1 or > LargestSide || height is < 1 or > LargestSide || stored.Length < LongestBoat + (width * height + 1) / 2)
            return null;
        var (cells, given) = (new aCellState[width * height], new bool[width * height]);
        for (var cell = 0; cell < cells.Length; cell++)
        {
            var code = stored[LongestBoat + cell / 2] >> (cell % 2 == 0 ? 4 : 0) & 15;
            (cells[cell], given[cell]) = (pieces[code % Printed], code >= Printed);
        }
        return new(width, height, cells, given);
    }

    public static byte[] Write(ArmadaSolution sea)
    {
        var stored = new byte[LongestBoat + (sea.Count + 1) / 2];
        for (var length = 1; length <= LongestBoat; length++)
            stored[LongestBoat - length] = (byte)(10 * length + sea.Fleet[length]);
        for (var cell = 0; cell < sea.Count; cell++)
        {
            var code = Array.IndexOf(pieces, sea[cell]) + (sea.IsGiven(cell) ? Printed : 0);
            stored[LongestBoat + cell / 2] |= (byte)(code << (cell % 2 == 0 ? 4 : 0));
        }
        return stored;
    }
}
