namespace Gridwise.Rules.ChargeUp;

/// <summary>Reads and writes the stored car park: two bits per cell, row by row without gaps.</summary>
public static class ChargeUpContent
{
    /// <summary>The maximum size of the board.</summary>
    public const int MostColumns = 10;
    public const int MostRows = 14;

    private const int StoredCar = 1;
    private const int StoredCharger = 2;

    public static int StoredLength(int cells) => (cells + 3) / 4;

    /// <summary>Reads the type of every cell. There have to be enough bytes for all of them.</summary>
    public static CellType[] Read(ReadOnlySpan<byte> stored, int cells)
    {
        var park = new CellType[cells];
        for (var cell = 0; cell < cells; cell++)
        {
            park[cell] = (stored[cell / 4] >> Shift(cell) & 3) switch
            {
                StoredCar => CellType.Car,
                StoredCharger => CellType.Charger,
                _ => CellType.Floor,
            };
        }
        return park;
    }

    public static byte[] Write(ReadOnlySpan<CellType> park)
    {
        var stored = new byte[StoredLength(park.Length)];
        for (var cell = 0; cell < park.Length; cell++)
        {
            var code = park[cell] switch
            {
                CellType.Car => StoredCar,
                CellType.Charger => StoredCharger,
                _ => 0,
            };
            stored[cell / 4] |= (byte)(code << Shift(cell));
        }
        return stored;
    }

    private static int Shift(int cell) => 6 - cell % 4 * 2;
}
