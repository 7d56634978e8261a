namespace Gridwise.Rules.LinkWords;

/// <summary>How a grid of linked words is stored: its rows, the letters that wait below it, and its words, parted by semicolons. In a row a small letter is printed and a capital is to be found.</summary>
public static class LinkWordsContent
{
    public const char NoSquare = ' ';

    /// <summary>So many letters can wait, in rows of nine.</summary>
    public const int MostLetters = 27, LettersPerRow = 9;

    private const char Between = ';';

    /// <summary>Far more than a board has room for.</summary>
    private const int LargestSide = 20;

    /// <param name="cells">The grid, row by row.</param>
    /// <param name="letters">Those to be found, mixed.</param>
    public static string Write(string cells, int width, string letters, IEnumerable<string> words) =>
        string.Join(Between, [.. cells.Chunk(width).Select(static row => new string(row)), letters, .. words]);

    /// <summary>The cells row by row and the letters that wait; null when they don't belong together or to a grid of this size.</summary>
    public static (string Cells, string Letters)? Read(string? grid, int width, int height)
    {
        if (grid is null || width is < 1 or > LargestSide || height is < 1 or > LargestSide) return null;
        var parts = grid.Split(Between);
        if (parts.Length <= height || parts.Take(height).Any(row => row.Length < width)) return null;
        var cells = string.Concat(parts.Take(height).SelectMany(row => row.Take(width)).Select(static sign => char.IsAsciiLetter(sign) ? sign : NoSquare));
        var letters = parts[height];
        // With any other letters it couldn't be solved.
        var isWhole = letters.Length is > 0 and <= MostLetters && letters.Order().SequenceEqual(cells.Where(char.IsAsciiLetterUpper).Order());
        return isWhole ? (cells, letters) : null;
    }
}
