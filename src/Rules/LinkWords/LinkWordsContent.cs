namespace Gridwise.Rules.LinkWords;

/// <summary>Reads and writes the stored grid: its rows, the letters below it that the player places, and its words, separated by semicolons.
/// In the rows, lower-case letters are given, and capitals have to be found.</summary>
public static class LinkWordsContent
{
    public const char NoSquare = ' ';

    /// <summary>The maximum number of letters to place. They are shown in rows of nine.</summary>
    public const int MostLetters = 27;
    public const int LettersPerRow = 9;

    private const char Between = ';';

    /// <summary>A sanity limit, far above the size of any board.</summary>
    private const int LargestSide = 20;

    /// <param name="cells">The grid, row by row.</param>
    /// <param name="letters">The letters to find, in random order.</param>
    public static string Write(string cells, int width, string letters, IEnumerable<string> words) =>
        string.Join(Between, [.. cells.Chunk(width).Select(static row => new string(row)), letters, .. words]);

    /// <summary>Reads the cells row by row, and the letters to place. Null if they don't match each other or this size.</summary>
    public static (string Cells, string Letters)? Read(string? grid, int width, int height)
    {
        if (grid is null || width is < 1 or > LargestSide || height is < 1 or > LargestSide)
            return null;
        var parts = grid.Split(Between);
        if (parts.Length <= height || parts.Take(height).Any(row => row.Length < width))
            return null;
        var cells = string.Concat(parts.Take(height).SelectMany(row => row.Take(width)).Select(static sign => char.IsAsciiLetter(sign) ? sign : NoSquare));
        var letters = parts[height];
        // The letters have to be exactly those that are missing in the grid, as otherwise it couldn't be solved.
        var isWhole = letters.Length is > 0 and <= MostLetters && letters.Order().SequenceEqual(cells.Where(char.IsAsciiLetterUpper).Order());
        return isWhole ? (cells, letters) : null;
    }
}
