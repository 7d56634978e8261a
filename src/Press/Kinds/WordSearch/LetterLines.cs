using Gridwise.Rules.Words;
using Gridwise.Rules.WordSearch;

namespace Gridwise.Press.Kinds.WordSearch;

/// <summary>Reads a square of letters along all rows, columns and diagonals, in both directions.</summary>
public sealed class LetterLines
{
    private const int Break = -1;

    /// <summary>The cells of all lines, one after another and separated by breaks; and the line's number for each entry.</summary>
    private readonly int[] cells;
    private readonly int[] lineOf;

    public LetterLines(int side)
    {
        var found = new List<int[]>();
        foreach (var (x, y) in WordSearchContent.Ways)
        {
            for (var start = 0; start < side * side; start++)
            {
                // If there is a cell before this one, the line doesn't start here.
                if (IsIn(start % side - x, start / side - y))
                    continue;
                var line = new List<int>();
                for (var (column, row) = (start % side, start / side); IsIn(column, row); column += x, row += y)
                    line.Add(row * side + column);
                if (line.Count > 1)
                    found.Add([.. line]);
            }
        }
        cells = [.. found.SelectMany(static line => (int[])[.. line, Break])];
        lineOf = [.. found.SelectMany(static (line, number) => Enumerable.Repeat(number, line.Length + 1))];

        bool IsIn(int column, int row) => column >= 0 && row >= 0 && column < side && row < side;
    }

    /// <summary>Finds all places where any of the words can be read, line by line, with their cells in reading order.</summary>
    public IEnumerable<(string Word, ArraySegment<int> Cells)> Find(char[] letters, IReadOnlyList<string> words) => Find(Read(letters), words);

    /// <summary>Finds rude words, except for those that are part of a word on the list, as in GRASS.</summary>
    public IEnumerable<ArraySegment<int>> FindRude(char[] letters, IReadOnlyList<HiddenWord> words)
    {
        var text = Read(letters);
        return Find(text, RudeWords.AreAmong(text) ? RudeWords.AmongLetters : [])
            .Select(static found => found.Cells)
            .Where(found => !words.Any(word => word.Holds(found)));
    }

    private string Read(char[] letters) => string.Create(cells.Length, (cells, letters), static (text, of) =>
        {
            for (var place = 0; place < text.Length; place++)
                text[place] = of.cells[place] == Break ? ' ' : of.letters[of.cells[place]];
        });

    private IEnumerable<(string Word, ArraySegment<int> Cells)> Find(string text, IReadOnlyList<string> words)
    {
        var found = new List<(int Line, int Word, int At)>();
        for (var word = 0; word < words.Count; word++)
        for (var at = text.IndexOf(words[word], StringComparison.Ordinal); at >= 0; at = text.IndexOf(words[word], at + 1, StringComparison.Ordinal))
            found.Add((lineOf[at], word, at));
        found.Sort();
        return found.Select(place => (words[place.Word], new ArraySegment<int>(cells, place.At, words[place.Word].Length)));
    }
}
