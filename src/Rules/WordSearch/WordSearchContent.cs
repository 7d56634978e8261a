namespace Gridwise.Rules.WordSearch;

/// <summary>Reads and writes the stored words of a word search. Each has three bytes: the column and row of its first letter, and its direction.</summary>
public static class WordSearchContent
{
    /// <summary>The maximum width and height of the grid.</summary>
    public const int LargestSide = 15;

    private const int Bytes = 3;

    /// <summary>The eight directions as steps, starting with north (up) and going clockwise.</summary>
    public static IReadOnlyList<(int X, int Y)> Ways { get; } = [(0, -1), (1, -1), (1, 0), (1, 1), (0, 1), (-1, 1), (-1, 0), (-1, -1)];

    public static string WriteWords(IEnumerable<HiddenWord> words) => string.Join(',', words.Select(static word => word.Word));

    public static byte[] WritePlaces(IEnumerable<HiddenWord> words, int width) =>
        [
            .. words.SelectMany(word =>
            {
                var (first, next) = (word.Cells[0], word.Cells[1]);
                return new[]
                {
                    (byte)(first % width),
                    (byte)(first / width),
                    (byte)Ways.Index().First(way => way.Item == (next % width - first % width, next / width - first / width)).Index,
                };
            }),
        ];

    /// <summary>Reads the words in their order. Null if the data is invalid, or if a word doesn't fit in the grid.</summary>
    public static HiddenWord[]? Read(int width, int height, string grid, string words, byte[]? places)
    {
        var entries = words.Split(',');
        if (!IsGrid(width, height, grid) || places is null || places.Length < Bytes * entries.Length)
            return null;
        var read = new HiddenWord[entries.Length];
        for (var i = 0; i < entries.Length; i++)
        {
            var (x, y, way, length) = (places[Bytes * i], places[Bytes * i + 1], places[Bytes * i + 2], HiddenWord.LettersOf(entries[i]).Length);
            if (length == 0 || way >= Ways.Count)
                return null;
            var (endX, endY) = (x + (length - 1) * Ways[way].X, y + (length - 1) * Ways[way].Y);
            if (x >= width || y >= height || endX < 0 || endY < 0 || endX >= width || endY >= height)
                return null;
            read[i] = new(entries[i], [.. Enumerable.Range(0, length).Select(place => (y + place * Ways[way].Y) * width + x + place * Ways[way].X)]);
        }
        return read;
    }

    internal static bool IsGrid(int width, int height, string grid) =>
        width is > 0 and <= LargestSide && height is > 0 and <= LargestSide && grid.Length == width * height;
}
