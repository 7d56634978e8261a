using System.Numerics;
using System.Text.Json.Nodes;
using Gridwise.Press.Words;
using Gridwise.Rules;
using Gridwise.Rules.WordSearch;

namespace Gridwise.Press.Kinds.WordSearch;

/// <summary>Words of one theme, one after another along a path that winds over the whole board. Each word can only be traced over its own cells.</summary>
public sealed class PrintedWordSnake : CardKind<Theme>
{
    /// <summary>Shorter words occur by chance, and longer ones leave no room for others.</summary>
    public const int ShortestWord = 4;

    private const int LongestWord = 11;

    /// <summary>How many paths are tried before another theme is used, and how many words on each path.</summary>
    private const int Paths = 60;
    private const int Tries = 100;

    private const double Spare = 1.05;

    /// <summary>Caches which board sizes each theme's words can fill, by title.</summary>
    private static readonly CachedData<Dictionary<string, Cover>> covers = new(static () =>
        WordStock.Themes.ToDictionary(static theme => theme.Title, static theme => new Cover([.. theme.Searchable.Where(Fits).Select(HiddenWord.LettersOf)]))
    );

    public override PuzzleType Type => PuzzleType.WordSearch_Snake;

    public override IReadOnlyList<PrintedSize> Sizes { get; } = [new(0, 6), new(0, 7), new(1, 8), new(1, 9), new(2, 11), new(2, 12), new(2, 15)];

    public override string Stock => WordStock.ThemesName;

    protected override Deck<Theme> DeckOf(PrintedSize size) => WordStock.ThemeDeck;

    /// <summary>Whether some of the theme's words fill the board exactly, with others to spare.</summary>
    protected override bool Suits(Theme theme, PrintedSize size, double demand) => covers.Value[theme.Title].Fills(SnakePath.CellsOf(size.Side), Spare);

    protected override PrintedPuzzle? Print(Theme theme, PrintedSize size, PrintContext desk)
    {
        string[] pool = [.. theme.Searchable.Where(Fits)];
        for (var tried = 0; tried < Paths; tried++)
        {
            desk.Random.Mix<string>(pool);
            var path = SnakePath.Wander(size.Side, desk.Random);
            var snake = new SnakeWords(pool, path, size.Side);
            if (snake.Fill(Tries) is { } words)
                return Set(theme, size, words, snake.Letters, SnakePath.Bends(path));
        }
        return null;
    }

    private static bool Fits(string word) => HiddenWord.LettersOf(word).Length is >= ShortestWord and <= LongestWord;

    private PrintedPuzzle Set(Theme theme, PrintedSize size, HiddenWord[] words, char[] letters, double bends)
    {
        // Straight parts are easy to read, bends are hard.
        var (grid, hardness) = (new string(letters), Math.Clamp((bends - 0.45) / 0.25, 0, 1));
        return new(
            [
                new("Title", theme.Title),
                new("Width", (long)size.Side),
                new("Height", (long)size.Side),
                new("Grid", grid),
                new("Words", WordSearchContent.WriteWords(words)),
                new("Solution", WordSnakeContent.Write(words, letters.Length)),
            ],
            theme.Title,
            hardness
        )
        {
            Describe = () =>
                new()
                {
                    ["size"] = size.Side,
                    ["title"] = theme.Title,
                    ["letters"] = grid,
                    ["solution"] = new JsonObject(words.Select(static word => KeyValuePair.Create(word.Word, (JsonNode?)string.Join('-', word.Cells)))),
                },
        };
    }

    /// <summary>Which numbers of cells can be filled exactly with some of a theme's words. If all words have an even length, an odd number can't.</summary>
    private sealed class Cover
    {
        /// <summary>Words with fewer different letters, such as the names of notes, could be traced everywhere.</summary>
        private const int FewestSigns = 9;

        private readonly int letters;
        private readonly int signs;
        private readonly BigInteger sums = BigInteger.One;

        public Cover(string[] words)
        {
            signs = string.Concat(words).Distinct().Count();
            foreach (var word in words)
            {
                letters += word.Length;
                sums |= sums << word.Length;
            }
        }

        public bool Fills(int cells, double spare) => signs >= FewestSigns && letters >= spare * cells && !(sums >> cells).IsEven;
    }
}
