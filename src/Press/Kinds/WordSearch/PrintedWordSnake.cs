using System.Text.Json.Nodes;
using Gridwise.Press.Words;
using Gridwise.Rules;
using Gridwise.Rules.Words;
using Gridwise.Rules.WordSearch;

namespace Gridwise.Press.Kinds.WordSearch;

/// <summary>Words of a theme, one after another on a path that winds over the whole square. Each can be traced over its own cells alone.</summary>
public sealed class PrintedWordSnake : PrintedKind
{
    /// <summary>Shorter words turn up by chance, and longer ones leave no room for others.</summary>
    private const int ShortestWord = 4, LongestWord = 11;

    /// <summary>So often a theme is tried before another one comes.</summary>
    private const int Tries = 200;

    private static readonly LetterLines?[] linesOf = new LetterLines?[WordSearchContent.LargestSide + 1];

    public override PuzzleType Type => PuzzleType.WordSearch_Snake;

    public override IReadOnlyList<PrintedSize> Sizes { get; } = [new(0, 6), new(0, 7), new(1, 8), new(1, 9), new(2, 11)];

    public override string Stock => WordStock.ThemesName;

    public override PrintedPuzzle Print(PrintedSize size, PrintDesk desk) => desk.Make(WordStock.ThemeDeck, theme =>
    {
        string[] pool = [.. theme.Words.Where(static word => HiddenWord.LettersOf(word) is { Length: >= ShortestWord and <= LongestWord } text && text.All(char.IsAsciiLetterUpper) && !RudeWords.Contains(text))];
        for (var tries = 0; tries < Tries; tries++)
            if (Choose(pool, size.Side * size.Side, desk.Random) is { } words && Lay(words, pool, size.Side, desk.Random) is var (snake, letters, bends)) return Set(theme, size, snake, letters, bends);
        return null;
    });

    /// <summary>Words with as many letters as there are cells; null when the last one doesn't come out even.</summary>
    private static List<string>? Choose(string[] pool, int cells, SeededRandom random)
    {
        random.Mix<string>(pool);
        var chosen = new List<string>();
        foreach (var word in pool)
        {
            var length = HiddenWord.LettersOf(word).Length;
            if (length != cells && length > cells - ShortestWord) continue;
            chosen.Add(word);
            cells -= length;
            if (cells == 0) return chosen;
        }
        return null;
    }

    /// <param name="pool">All words of the theme. Whoever traces one that isn't part of the snake would be told that it is wrong.</param>
    private static (HiddenWord[] Words, char[] Letters, double Bends)? Lay(List<string> words, string[] pool, int side, SeededRandom random)
    {
        var path = SnakePath.Wander(side, random);
        var (snake, letters, step) = (new List<HiddenWord>(), new char[path.Length], 0);
        foreach (var word in words)
        {
            var text = HiddenWord.LettersOf(word);
            int[] cells = path[step..(step += text.Length)];
            for (var place = 0; place < text.Length; place++) letters[cells[place]] = text[place];
            snake.Add(new(word, cells));
        }
        var search = new TraceSearch(letters, side);
        if (pool.Select(HiddenWord.LettersOf).Any(text => search.FindsElsewhere(text, snake.Find(word => HiddenWord.LettersOf(word.Word).Contains(text))?.Cells ?? []))) return null;
        return (linesOf[side] ??= new(side)).FindRude(letters, snake).Any() ? null : ([.. snake], letters, SnakePath.Bends(path));
    }

    private PrintedPuzzle Set(Theme theme, PrintedSize size, HiddenWord[] words, char[] letters, double bends)
    {
        // Straight stretches are read at once, corners must be felt for.
        var (grid, hardness) = (new string(letters), Math.Clamp((bends - 0.45) / 0.25, 0, 1));
        return new(
        [
            new("Title", theme.Title),
            new("Width", (long)size.Side),
            new("Height", (long)size.Side),
            new("Grid", grid),
            new("Words", WordSearchContent.WriteWords(words)),
            new("Solution", WordSnakeContent.Write(words, letters.Length)),
        ], theme.Title, hardness)
        {
            Describe = () => new()
            {
                ["kind"] = Facts.Sign,
                ["size"] = size.Side,
                ["difficulty"] = Math.Round(hardness, 2),
                ["title"] = theme.Title,
                ["letters"] = grid,
                ["solution"] = new JsonObject(words.Select(static word => KeyValuePair.Create(word.Word, (JsonNode?)string.Join('-', word.Cells)))),
            },
        };
    }
}
