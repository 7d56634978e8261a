using Gridwise.Rules.WordSearch;

namespace Gridwise.Press.Kinds.WordSearch;

/// <summary>Places words along a path until they fill it. A word is removed again if any of them could then be traced in a second way,
/// or if a rude word appears.</summary>
/// <param name="pool">All words of the theme. They are all checked, as a player who finds another one by chance would be told that it is wrong.</param>
public sealed class SnakeWords(string[] pool, int[] path, int side)
{
    private readonly string[] texts = [.. pool.Select(HiddenWord.LettersOf)];
    private readonly List<HiddenWord> laid = [];
    private TraceSearch? search;
    private RudeTraces? rude;
    private int tries;

    public char[] Letters { get; } = Enumerable.Repeat(WordSnakeContent.Blank, side * side).ToArray();

    /// <summary>Returns the words in their order along the path; null if it wasn't filled within this many tries.</summary>
    public HiddenWord[]? Fill(int most)
    {
        tries = most;
        return Fill(0, texts.Sum(static text => text.Length)) ? [.. laid] : null;
    }

    /// <param name="left">The total length of the words that aren't placed yet.</param>
    private bool Fill(int step, int left)
    {
        var room = path.Length - step;
        if (room == 0)
            return true;
        for (var place = 0; place < pool.Length && left >= room; place++)
        {
            var text = texts[place];
            if (text.Length != room && text.Length > room - PrintedWordSnake.ShortestWord || laid.Exists(word => word.Word == pool[place]))
                continue;
            if (tries-- <= 0)
                return false;
            int[] cells = path[step..(step + text.Length)];
            Write(cells, text);
            laid.Add(new(pool[place], cells));
            if (!(rude ??= new(Letters, side)).AreAt(cells, laid) && HasOneWayEach() && Fill(step + text.Length, left - text.Length))
                return true;
            laid.RemoveAt(laid.Count - 1);
            foreach (var cell in cells)
                Letters[cell] = WordSnakeContent.Blank;
        }
        return false;
    }

    private void Write(int[] cells, string text)
    {
        for (var place = 0; place < text.Length; place++)
            Letters[cells[place]] = text[place];
    }

    private bool HasOneWayEach()
    {
        search ??= new(Letters, side);
        return !Array.Exists(texts, text =>
            search.FindsElsewhere(text, []) && search.FindsElsewhere(text, laid.Find(word => HiddenWord.LettersOf(word.Word).Contains(text))?.Cells ?? [])
        );
    }
}
