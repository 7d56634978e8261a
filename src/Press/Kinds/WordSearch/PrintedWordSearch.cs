using System.Text.Json.Nodes;
using Gridwise.Press.Words;
using Gridwise.Rules;
using Gridwise.Rules.WordSearch;

namespace Gridwise.Press.Kinds.WordSearch;

/// <summary>Words of one theme, hidden in a square of letters in all eight directions.</summary>
public sealed class PrintedWordSearch : CardKind<Theme>
{
    private const int ShortestWord = 3;

    /// <summary>Longer entries, including spaces, don't fit into the list's columns.</summary>
    private const int LongestEntry = 12;

    /// <summary>The most of the square that the words may cover, so that enough is left to search through.</summary>
    private const double Room = 0.62;

    /// <summary>The words have to cover at least one in this many cells, or they would get lost in a large square.</summary>
    private const int LeastRoom = 3;

    /// <summary>The number of cells reserved for each word still to be chosen.</summary>
    private const int UsualWord = 4;

    /// <summary>How many additional words a theme needs, as some can't be combined.</summary>
    private const int Spare = 1;

    /// <summary>How often a theme's words are chosen again before another theme is used.</summary>
    private const int Tries = 30;

    public override PuzzleType Type => PuzzleType.Wordsearch;

    public override IReadOnlyList<PrintedSize> Sizes { get; } = [new(0, 8), new(0, 9), new(1, 11), new(2, 13), new(2, 15)];

    public override string Stock => WordStock.ThemesName;

    protected override Deck<Theme> DeckOf(PrintedSize size) => WordStock.ThemeDeck;

    /// <summary>Whether the theme has enough words that fit, with some to spare.</summary>
    protected override bool Suits(Theme theme, PrintedSize size, double demand)
    {
        int[] lengths = [.. theme.Searchable.Where(word => Fits(word, size.Side)).Select(static word => HiddenWord.LettersOf(word).Length).Order()];
        return lengths.Length >= FewestOf(size) + Spare
            && lengths.Take(FewestOf(size) + Spare).Sum() <= Room * size.Side * size.Side
            && lengths.TakeLast(CountOf(size)).Sum() * LeastRoom >= size.Side * size.Side;
    }

    protected override PrintedPuzzle? Print(Theme theme, PrintedSize size, PrintContext desk)
    {
        for (var tries = 0; tries < Tries; tries++)
        {
            if (
                Choose(theme, size, desk.Random) is { } words
                && WordHide.Hide(words, size.Side, desk.Demand, desk.Random) is { } hide
                && hide.Words.SelectMany(static word => word.Cells).Distinct().Count() * LeastRoom >= hide.Letters.Length
            )
                return Set(theme, size, hide);
        }
        return null;
    }

    /// <summary>The most words in a square of this size.</summary>
    private static int CountOf(PrintedSize size) =>
        size.Side switch
        {
            8 => 8,
            9 => 9,
            11 => 13,
            13 => 18,
            _ => 22,
        };

    /// <summary>The least number of words. Themes with long words need fewer to fill the square.</summary>
    private static int FewestOf(PrintedSize size) => Math.Max(8, CountOf(size) * 3 / 4);

    private static bool Fits(string word, int side) =>
        HiddenWord.LettersOf(word) is { Length: >= ShortestWord } text && word.Length <= LongestEntry && text.Length <= side && text != Reversed(text);

    /// <summary>Chooses words of which none contains another, in either direction; null if the theme has too few.</summary>
    private static List<string>? Choose(Theme theme, PrintedSize size, SeededRandom random)
    {
        var (most, fewest) = (CountOf(size), FewestOf(size));
        string[] pool = [.. theme.Searchable.Where(word => Fits(word, size.Side))];
        random.Mix<string>(pool);
        var chosen = new List<string>(most);
        var room = (int)(Room * size.Side * size.Side);
        foreach (var word in pool)
        {
            var text = HiddenWord.LettersOf(word);
            var back = Reversed(text);
            if (text.Length > room - UsualWord * Math.Max(0, fewest - chosen.Count - 1))
                continue;
            if (chosen.Select(HiddenWord.LettersOf).Any(other => other.Contains(text) || other.Contains(back) || text.Contains(other) || back.Contains(other)))
                continue;
            chosen.Add(word);
            room -= text.Length;
            if (chosen.Count == most)
                break;
        }
        return chosen.Count < fewest ? null : chosen;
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
            ],
            theme.Title,
            hide.Hardness
        )
        {
            Describe = () =>
                new()
                {
                    ["size"] = size.Side,
                    ["title"] = theme.Title,
                    ["letters"] = hide.Letters,
                    ["solution"] = new JsonObject(words.Select(static word => KeyValuePair.Create(word.Word, (JsonNode?)string.Join('-', word.Cells)))),
                },
        };
    }
}
