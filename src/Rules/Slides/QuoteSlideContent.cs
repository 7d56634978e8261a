namespace Gridwise.Rules.Slides;

/// <summary>Reads and writes the stored quotation: its author, the letters above each column, which the player slides into the grid,
/// and the quotation row by row.</summary>
public static class QuoteSlideContent
{
    public const int Columns = 15;
    public const int MostRows = 6;

    private const char NoLetter = ' ';

    /// <summary>The number of a letter from its distance to the grid. The row next to the grid has the highest numbers.</summary>
    public static int NumberOf(int place, int column, int width) => column + width * (MostRows - 1 - place);

    /// <summary>The distance of a letter from the grid; 0 is next to it.</summary>
    public static int PlaceOf(int letter, int width) => MostRows - 1 - letter / width;

    /// <summary>Converts a quotation to the stored format. The letters of each column are sorted, so that their order doesn't reveal the solution.</summary>
    /// <param name="rows">The rows in capitals, with <see cref="SlideGrid.Blank"/> between the words.</param>
    public static string Write(string author, IReadOnlyList<string> rows)
    {
        var width = rows[0].Length;
        var waiting = new char[rows.Count * (width + 1)];
        Array.Fill(waiting, NoLetter);
        Span<char> letters = stackalloc char[rows.Count];
        for (var column = 0; column < width; column++)
        {
            var count = 0;
            foreach (var row in rows)
                if (char.IsAsciiLetterUpper(row[column]))
                    letters[count++] = row[column];
            letters[..count].Sort();
            for (var place = 0; place < count; place++)
                waiting[place * (width + 1) + column] = letters[place];
        }
        for (var place = 1; place <= rows.Count; place++)
            waiting[place * (width + 1) - 1] = '\n';
        return $"{author}\n{waiting.AsSpan()}{string.Join('\n', rows)}";
    }

    /// <summary>Reads the stored quotation. False if it is invalid. Lower-case letters are converted to capitals.
    /// Digits, accented letters and punctuation marks are in the grid from the start.</summary>
    public static bool TryRead(string? text, int width, int height, out string author, out SlideGrid grid)
    {
        var lines = (text ?? "").Replace("\r", "").Split('\n');
        (author, grid) = (lines[0], SlideGrid.Empty);
        if (
            width is < 1 or > Columns
            || height is < 1 or > MostRows
            || lines.Length < 1 + 2 * height
            || lines.Skip(1).Take(2 * height).Any(line => line.Length > width)
        )
            return false;

        var solution = string.Concat(lines.Skip(1 + height).Take(height).Select(line => line.PadRight(width, SlideGrid.Blank))).ToUpperInvariant();
        var letters = new WaitingLetter[width * MostRows];
        for (var place = 0; place < height; place++)
        {
            foreach (var (column, letter) in lines[1 + place].Index())
                if (char.IsAsciiLetter(letter))
                    letters[NumberOf(place, column, width)] = new(char.ToUpperInvariant(letter), column);
        }
        grid = new(width, height, solution, letters);
        return !solution.Any(char.IsControl) && grid.IsSound();
    }
}
