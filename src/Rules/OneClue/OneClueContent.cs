namespace Gridwise.Rules.OneClue;

/// <summary>Reads and writes the stored answers of a one-clue crossword: their number, and for each its column, row, direction, length and letters.</summary>
public static class OneClueContent
{
    public const int LargestSide = 13;
    public const int MostCells = 100;

    /// <summary>Marks a place without a cell.</summary>
    public const char NoCell = ' ';

    private const byte Break = 32;
    private const byte Printed = 128;
    private const byte LetterBits = 63;

    private const int Head = 4;

    public static byte[] Write(IReadOnlyCollection<PlacedAnswer> answers) =>
        [
            (byte)answers.Count,
            .. answers.SelectMany(static answer =>
                (byte[])[(byte)answer.X, (byte)answer.Y, answer.Across ? (byte)0 : (byte)1, (byte)answer.Text.Length, .. answer.Text.Select(Write)]
            ),
        ];

    /// <summary>Reads the answers. Null if they don't form a valid grid.</summary>
    public static IReadOnlyList<PlacedAnswer>? Read(byte[]? stored)
    {
        if (stored is not [> 0 and var count, ..])
            return null;
        var answers = new List<PlacedAnswer>(count);
        var at = 1;
        while (answers.Count < count)
        {
            if (at + Head > stored.Length || stored[at + 2] > 1)
                return null;
            var signs = stored.AsSpan(at + Head);
            if (signs.Length < stored[at + 3])
                return null;
            signs = signs[..stored[at + 3]];
            var text = new char[signs.Length];
            for (var place = 0; place < text.Length; place++)
            {
                var code = signs[place] & LetterBits;
                if (signs[place] != Break && code >= 26)
                    return null;
                text[place] = signs[place] == Break ? ' ' : (char)((signs[place] >= Printed ? 'a' : 'A') + code);
            }
            answers.Add(new(stored[at], stored[at + 1], stored[at + 2] == 0, new(text)));
            at += Head + text.Length;
        }
        return Grid(answers) is null ? null : answers;
    }

    /// <summary>Combines the answers to a grid, row by row, and returns it with its width.
    /// Null if answers contradict each other or need too much room.</summary>
    public static (string Cells, int Width)? Grid(IReadOnlyCollection<PlacedAnswer> answers)
    {
        var (width, height) = (answers.Max(static answer => answer.Right), answers.Max(static answer => answer.Bottom));
        if (width > LargestSide || height > LargestSide || answers.Any(static answer => answer.Letters.Length < 2))
            return null;
        var cells = new char[width * height];
        Array.Fill(cells, NoCell);
        foreach (var answer in answers)
        {
            foreach (var (cell, letter) in answer.RunIn(width).Cells.Zip(answer.Letters))
            {
                if (cells[cell] != NoCell && char.ToUpperInvariant(cells[cell]) != char.ToUpperInvariant(letter))
                    return null;
                // If one of two crossing answers gives the letter, it is given for both.
                if (!char.IsAsciiLetterLower(cells[cell]))
                    cells[cell] = letter;
            }
        }
        return cells.Count(static cell => cell != NoCell) <= MostCells ? (new(cells), width) : null;
    }

    private static byte Write(char sign) =>
        sign == ' ' ? Break
        : char.IsAsciiLetterLower(sign) ? (byte)(Printed + sign - 'a')
        : (byte)(sign - 'A');
}
