using Gridwise.Rules;
using Gridwise.Rules.Slides;
using Gridwise.Rules.Words;

namespace Gridwise.Press.Kinds.QuoteSlide;

/// <summary>Divides a quote into the rows of its grid, so that no two letters of a column can be swapped and still form words.</summary>
public static class QuoteLayout
{
    private const int Columns = QuoteSlideContent.Columns;

    /// <summary>How often the rows are shifted before the quote is given up.</summary>
    private const int Tries = 60;

    /// <summary>Letters that are words on their own, and endings that follow an apostrophe.</summary>
    private const string Alone = "AIO";
    private static readonly string[] endings = ["S", "T", "D", "M", "RE", "VE", "LL"];

    /// <summary>Returns the rows in capitals, with spaces between the words; null if all layouts are ambiguous.</summary>
    public static string[]? Lay(string saying, SeededRandom random)
    {
        var lines = Break(saying.ToUpperInvariant().Split(' '));
        if (lines.Count > QuoteSlideContent.MostRows)
            return null;
        for (var attempt = 0; attempt < Tries; attempt++)
        {
            // Start with centered rows, and shift them further with each attempt.
            string[] rows = [.. lines.Select(line => Place(line, random.Next(-attempt / 8, attempt / 8 + 2)))];
            if (IsFair(rows))
                return rows;
        }
        return null;
    }

    /// <summary>Breaks the text into as few lines as possible, of similar lengths.</summary>
    private static List<string> Break(string[] words)
    {
        var fewest = LinesOf(words, Columns);
        var width = words.Max(static word => word.Length);
        while (LinesOf(words, width) > fewest)
            width++;
        return Fill(words, width);
    }

    private static int LinesOf(string[] words, int width)
    {
        var (lines, length) = (1, -1);
        foreach (var word in words)
        {
            length += 1 + word.Length;
            if (length <= width)
                continue;
            lines++;
            length = word.Length;
        }
        return lines;
    }

    private static List<string> Fill(string[] words, int width)
    {
        List<string> lines = [words[0]];
        foreach (var word in words.Skip(1))
        {
            if (lines[^1].Length + 1 + word.Length <= width)
                lines[^1] += SlideGrid.Blank + word;
            else
                lines.Add(word);
        }
        return lines;
    }

    private static string Place(string line, int shift)
    {
        var left = Math.Clamp((Columns - line.Length) / 2 + shift, 0, Columns - line.Length);
        return line.PadLeft(left + line.Length, SlideGrid.Blank).PadRight(Columns, SlideGrid.Blank);
    }

    private static bool IsFair(string[] rows)
    {
        for (var column = 0; column < Columns; column++)
        {
            for (var row = 1; row < rows.Length; row++)
            {
                for (var other = 0; other < row; other++)
                {
                    var (one, two) = (rows[row][column], rows[other][column]);
                    if (
                        one != two
                        && char.IsAsciiLetterUpper(one)
                        && char.IsAsciiLetterUpper(two)
                        && Reads(rows[row], column, two)
                        && Reads(rows[other], column, one)
                    )
                        return false;
                }
            }
        }
        return true;
    }

    /// <summary>Whether a row still consists of words if it has another letter in this column.</summary>
    private static bool Reads(string row, int column, char letter)
    {
        var (start, end) = (column, column + 1);
        while (start > 0 && char.IsAsciiLetterUpper(row[start - 1]))
            start--;
        while (end < row.Length && char.IsAsciiLetterUpper(row[end]))
            end++;
        Span<char> word = stackalloc char[end - start];
        row.AsSpan(start, word.Length).CopyTo(word);
        word[column - start] = letter;
        if (start > 0 && row[start - 1] == '\'')
            return endings.Contains(new string(word));
        return word.Length == 1 ? Alone.Contains(letter) : Lexicon.Contains(word, WordRank.Known);
    }
}
