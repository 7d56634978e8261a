using Gridwise.Rules;
using Gridwise.Rules.WordSearch;

namespace Gridwise.Press.Kinds.WordSearch;

/// <summary>Hides words in a square of letters, each so that it can be read in only one place.</summary>
public sealed class WordHide
{
    /// <summary>How often the letters between the words are changed before the words are placed again.</summary>
    private const int MostRepairs = 60;

    private const char Free = '\0';

    /// <summary>How hard words are to find in each direction, clockwise from north. The easiest are those to the right, and downwards.</summary>
    private static readonly double[] hides = [0.7, 0.5, 0, 0.3, 0.2, 0.8, 0.7, 1];

    private static readonly LetterLines?[] linesOf = new LetterLines?[WordSearchContent.LargestSide + 1];

    private readonly int side;
    private readonly SeededRandom random;
    private readonly char[] letters;

    /// <summary>The directions of the words through each cell, as bits. Opposite directions count as the same.</summary>
    private readonly byte[] taken;

    private readonly List<HiddenWord> words = [];
    private readonly int[] used = new int[hides.Length];

    private WordHide(int side, SeededRandom random) => (this.side, this.random, letters, taken) = (side, random, new char[side * side], new byte[side * side]);

    public IReadOnlyList<HiddenWord> Words => words;

    public string Letters => new(letters);

    /// <summary>From 0 to 1, by the directions of the words.</summary>
    public double Hardness { get; private set; }

    /// <param name="demand">From 0 to 1. The higher, the more words go backwards, and the more false beginnings of words there are.</param>
    /// <returns>Null if these words can't be combined.</returns>
    public static WordHide? Hide(IReadOnlyList<string> words, int side, double demand, SeededRandom random)
    {
        var hide = new WordHide(side, random);
        return words.OrderByDescending(static word => word.Length).All(word => hide.Place(word, demand)) && hide.Fill(demand) ? hide : null;
    }

    /// <summary>Places a word, preferring rarely used directions and crossings with other words.</summary>
    private bool Place(string word, double demand)
    {
        var text = HiddenWord.LettersOf(word);
        var (best, most, bestWay) = ((int[]?)null, double.MinValue, 0);
        for (var way = 0; way < hides.Length; way++)
        {
            var (x, y) = WordSearchContent.Ways[way];
            var worth = -2 * used[way] * (1 + (1 - demand) * hides[way]);
            for (var start = 0; start < letters.Length; start++)
            {
                var (endX, endY) = (start % side + (text.Length - 1) * x, start / side + (text.Length - 1) * y);
                if (endX < 0 || endY < 0 || endX >= side || endY >= side || Crossings(text, start, x + y * side, way) is not (>= 0 and var crossings))
                    continue;
                var value = worth + 0.6 * Math.Min(crossings, 2) + random.NextDouble();
                if (value <= most)
                    continue;
                (most, bestWay, best) = (value, way, [.. Enumerable.Range(0, text.Length).Select(place => start + place * (x + y * side))]);
            }
        }
        if (best is null)
            return false;
        for (var place = 0; place < best.Length; place++)
        {
            letters[best[place]] = text[place];
            taken[best[place]] |= (byte)(1 << bestWay % 4);
        }
        words.Add(new(word, best));
        used[bestWay]++;
        return true;
    }

    /// <summary>How many letters the word would share with others there; -1 if it doesn't fit, or would overlap another along its direction.</summary>
    private int Crossings(string text, int start, int step, int way)
    {
        var crossings = 0;
        for (var (place, cell) = (0, start); place < text.Length; place++, cell += step)
        {
            if (letters[cell] == Free)
                continue;
            if (letters[cell] != text[place] || (taken[cell] & 1 << way % 4) != 0)
                return -1;
            crossings++;
        }
        return crossings;
    }

    /// <summary>Fills the gaps with letters of the words, to make them harder to find, and changes letters that form a word a second time or a rude
    /// one.</summary>
    private bool Fill(double demand)
    {
        var lines = linesOf[side] ??= new(side);
        string[] texts = [.. words.Select(static word => HiddenWord.LettersOf(word.Word))];
        var bag = string.Concat(texts);
        for (var lures = (int)(demand * texts.Length); lures > 0; lures--)
            Lure(texts[random.Next(texts.Length)]);
        for (var cell = 0; cell < letters.Length; cell++)
            if (letters[cell] == Free)
                letters[cell] = bag[random.Next(bag.Length)];
        Hardness = Math.Clamp((hides.Index().Sum(way => way.Item * used[way.Index]) / words.Count - 0.35) / 0.2, 0, 1);

        for (var repairs = 0; repairs < MostRepairs; repairs++)
        {
            var wrong = lines
                .Find(letters, texts)
                .Where(found => !words[Array.IndexOf(texts, found.Word)].Cells.SequenceEqual(found.Cells))
                .Select(static found => found.Cells)
                .Concat(lines.FindRude(letters, words))
                .FirstOrDefault();
            if (wrong.Array is null)
                return true;
            var open = wrong.Where(cell => taken[cell] == 0).ToArray();
            if (open.Length == 0)
                return false;
            letters[open[random.Next(open.Length)]] = bag[random.Next(bag.Length)];
        }
        return false;
    }

    /// <summary>Adds a false beginning of a word where there is room.</summary>
    private void Lure(string text)
    {
        var length = Math.Max(2, text.Length / 2);
        for (var tries = 0; tries < 10; tries++)
        {
            var (start, (x, y)) = (random.Next(letters.Length), WordSearchContent.Ways[random.Next(hides.Length)]);
            var (endX, endY) = (start % side + (length - 1) * x, start / side + (length - 1) * y);
            if (endX < 0 || endY < 0 || endX >= side || endY >= side)
                continue;
            int[] cells = [.. Enumerable.Range(0, length).Select(place => start + place * (x + y * side))];
            if (cells.Any(cell => letters[cell] != Free))
                continue;
            for (var place = 0; place < length; place++)
                letters[cells[place]] = text[place];
            return;
        }
    }
}
