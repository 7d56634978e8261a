namespace Gridwise.Rules.Kakuro;

/// <summary>Reads and writes the stored grid: four bits per cell, row by row without gaps, starting with the high half of each byte.
/// Cells to fill are stored with their digit. The sums aren't stored, as they follow from the digits.</summary>
public static class KakuroContent
{
    private const int FirstClue = 13;

    private static readonly CellType[] clues = [CellType.Sum_Row, CellType.Sum_Column, CellType.Sum_Both];

    public static byte[] Write(KakuroShape shape, ReadOnlySpan<byte> digits)
    {
        var stored = new byte[(shape.Types.Length + 1) / 2];
        for (var place = 0; place < shape.Types.Length; place++)
        {
            var type = shape.Types[place];
            var code =
                type == CellType.Value ? digits[place]
                : type == CellType.Blank ? 0
                : FirstClue + Array.IndexOf(clues, type);
            stored[place / 2] |= (byte)(code << (place % 2 == 0 ? 4 : 0));
        }
        return stored;
    }

    /// <summary>Reads the grid. False unless every run has a clue and different digits. Clues without a run are ignored.</summary>
    public static bool TryRead(ReadOnlySpan<byte> stored, int columns, int rows, out KakuroShape shape, out byte[] digits)
    {
        (shape, digits) = (null!, []);
        if (columns is < 3 or > KakuroShape.LargestSide || rows is < 3 or > KakuroShape.LargestSide || stored.Length < (columns * rows + 1) / 2)
            return false;
        digits = new byte[columns * rows];
        var types = new CellType[digits.Length];
        for (var place = 0; place < digits.Length; place++)
        {
            var code = stored[place / 2] >> (place % 2 == 0 ? 4 : 0) & 15;
            if (code is > 9 and < FirstClue)
                return false;
            if (code >= FirstClue)
                types[place] = clues[code - FirstClue];
            else if (code > 0)
                (types[place], digits[place]) = (CellType.Value, (byte)code);
        }
        var (read, solution) = (new KakuroShape(columns, [.. types.Select(static type => type == CellType.Value)]), digits);
        shape = read;
        return read.IsSound
            && read.Types.Zip(types).All(static place => place.Second.HasFlag(place.First))
            && read.Runs.All(run => run.DistinctBy(cell => solution[cell]).Count() == run.Length);
    }
}
