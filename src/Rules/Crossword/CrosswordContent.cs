using System.Globalization;
using Gridwise.Rules.Words;

namespace Gridwise.Rules.Crossword;

/// <summary>Reads and writes the stored crossword: the clue numbers of its cells, their letters, and the clues as one text for each direction.</summary>
public static class CrosswordContent
{
    /// <summary>Markers for cells without a letter.</summary>
    public const char Outside = '~';
    public const char Block = '#';

    public const int LargestSide = 15;

    private const byte NoNumber = 255;
    private const byte StoredBlock = 255;
    private const char Between = '\r';

    /// <summary>Numbers the cells where words start, in the usual order; 0 for all others.</summary>
    public static byte[] Number(IReadOnlyList<WordRun> runs, int cells)
    {
        var numbers = new byte[cells];
        var number = 0;
        foreach (var start in runs.Select(run => run.Start).Distinct().Order())
            numbers[start] = (byte)++number;
        return numbers;
    }

    /// <summary>Converts the grid to its two stored byte arrays.</summary>
    public static (byte[] Grid, byte[] Solution) Write(string letters, IReadOnlyList<byte> numbers) =>
        (
            [.. numbers.Select(number => number == 0 ? NoNumber : number)],
            [
                .. letters.Select(letter =>
                    letter == Outside ? (byte)0
                    : letter == Block ? StoredBlock
                    : (byte)letter
                ),
            ]
        );

    /// <summary>Reads the stored grid. Null if it doesn't fit this size.</summary>
    public static (string Letters, byte[] Numbers)? Read(byte[]? grid, byte[]? solution, int width, int height)
    {
        if (width is < 2 or > LargestSide || height is < 2 or > LargestSide || grid?.Length != width * height || solution?.Length != grid.Length)
            return null;
        var letters = string.Concat(
            solution.Select(stored =>
                stored == 0 ? Outside
                : stored == StoredBlock ? Block
                : char.ToUpperInvariant((char)stored)
            )
        );
        var numbers = grid.Select(number => number == NoNumber ? (byte)0 : number).ToArray();
        var makesSense = letters.Zip(numbers).All(cell => IsLetter(cell.First) || cell.First is Outside or Block && cell.Second == 0);
        return makesSense && letters.Any(IsLetter) ? (letters, numbers) : null;
    }

    public static bool IsLetter(char letter) => char.IsAsciiLetterUpper(letter);

    /// <summary>Converts the clues of one direction to text: the number, length and text of each, one after the other.</summary>
    public static string WriteClues(IEnumerable<(int Number, string Length, string Text)> clues) =>
        string.Join(Between, clues.SelectMany(clue => (string[])[clue.Number.ToString(CultureInfo.InvariantCulture), clue.Length, clue.Text]));

    /// <summary>Reads the clues of one direction. An invalid number gives 0, and an empty one ends the list.</summary>
    public static IEnumerable<(int Number, string Length, string Text)> ReadClues(string? text)
    {
        var entries = (text ?? "").Split(Between);
        for (var entry = 0; entry + 2 < entries.Length && entries[entry].Length > 0; entry += 3)
            yield return (
                int.TryParse(entries[entry], NumberStyles.AllowLeadingWhite | NumberStyles.AllowTrailingWhite, CultureInfo.InvariantCulture, out var number)
                    ? number
                    : 0,
                entries[entry + 1],
                entries[entry + 2]
            );
    }
}
