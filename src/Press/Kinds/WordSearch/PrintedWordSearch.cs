using System.Text.Json.Nodes;
using Gridwise.Press.Words;
using Gridwise.Rules;
using Gridwise.Rules.Words;
using Gridwise.Rules.WordSearch;

namespace Gridwise.Press.Kinds.WordSearch;

/// <summary>Words of a theme, hidden in a square of letters along all eight ways.</summary>
public sealed class PrintedWordSearch : PrintedKind
{
    private const int ShortestWord = 3;

    /// <summary>Longer entries, blanks included, would leave the columns of the list.</summary>
    private const int LongestEntry = 12;

    /// <summary>The share of the square that words take, so that enough is left to search through.</summary>
    private const double Room = 0.62;

    /// <summary>Words that cover less than one square in so many would be lost in a large one.</summary>
    private const int LeastRoom = 3;

    /// <summary>Room for so many letters is kept for each word to come.</summary>
    private const int UsualWord = 4;

    /// <summary>So often a theme's words are chosen anew before another theme comes.</summary>
    private const int Tries = 30;

    public override PuzzleType Type => PuzzleType.Wordsearch;

    public override IReadOnlyList<PrintedSize> Sizes { get; } = [new(0, 8), new(0, 9), new(1, 11), new(2, 13), new(2, 15)];

    public override string Stock => WordStock.ThemesName;

    public override PrintedPuzzle Print(PrintedSize size, PrintDesk desk)
    {
        var count = size.Side switch { 8 => 8, 9 => 9, 11 => 13, 13 => 18, _ => 22 };
        return desk.Make(WordStock.ThemeDeck, theme =>
        {
            for (var tries = 0; tries < Tries && Choose(theme, count, size.Side, desk.Random) is { } words; tries++)
            {
                if (WordHide.Hide(words, size.Side, desk.Demand, desk.Random) is { } hide && hide.Words.SelectMany(static word => word.Cells).Distinct().Count() * LeastRoom >= hide.Letters.Length) return Set(theme, size, hide);
            }
            return null;
        });
    }

    /// <summary>Words none of which can be read in another; null when the theme has too few.</summary>
    private static List<string>? Choose(Theme theme, int count, int side, SeededRandom random)
    {
        var pool = theme.Words.ToArray();
        random.Mix<string>(pool);
        var chosen = new List<string>(count);
        var room = (int)(Room * side * side);
        foreach (var word in pool)
        {
            var text = HiddenWord.LettersOf(word);
            var back = Reversed(text);
            if (word.Length > LongestEntry || text.Length < ShortestWord || text.Length > side || text == back || !text.All(char.IsAsciiLetterUpper) || RudeWords.Contains(text)) continue;
            if (text.Length > room - UsualWord * (count - chosen.Count - 1)) continue;
            if (chosen.Select(HiddenWord.LettersOf).Any(other => other.Contains(text) || other.Contains(back) || text.Contains(other) || back.Contains(other))) continue;
            chosen.Add(word);
            room -= text.Length;
            if (chosen.Count == count) return chosen;
        }
        return null;
    }

    private static string Reversed(string text) => string.Concat(text.Reverse());

    private PrintedPuzzle Set(Theme theme, PrintedSize size, WordHide hide)
    {
        HiddenWord[] words = [.. hide.Words.OrderBy(static word => word.Word, StringComparer.Ordinal)];
        return new(
        [
            new("Title", theme.Title),
            new("Width", (long)size.Side),
            new("Height", (long)size.Side),
            new("Grid", hide.Letters),
            new("Words", WordSearchContent.WriteWords(words)),
            new("Solution", WordSearchContent.WritePlaces(words, size.Side)),
        ], theme.Title, hide.Hardness)
        {
            Describe = () => new()
            {
                ["kind"] = Facts.Sign,
                ["size"] = size.Side,
                ["difficulty"] = Math.Round(hide.Hardness, 2),
                ["title"] = theme.Title,
                ["letters"] = hide.Letters,
                ["solution"] = new JsonObject(words.Select(static word => KeyValuePair.Create(word.Word, (JsonNode?)string.Join('-', word.Cells)))),
            },
        };
    }
}
