using Gridwise.Rules.Words;
using Gridwise.Rules.WordSearch;

namespace Gridwise.Press.Kinds.WordSearch;

/// <summary>Reads a square of letters as an eye does that searches it: along all rows, columns and diagonals, both ways.</summary>
public sealed class LetterLines
{
    private readonly int[][] lines;

    public LetterLines(int side)
    {
        var found = new List<int[]>();
        foreach (var (x, y) in WordSearchContent.Ways)
        {
            for (var start = 0; start < side * side; start++)
            {
                // Where a step back stays on the square, another line has this cell.
                if (IsIn(start % side - x, start / side - y)) continue;
                var line = new List<int>();
                for (var (column, row) = (start % side, start / side); IsIn(column, row); column += x, row += y) line.Add(row * side + column);
                if (line.Count > 1) found.Add([.. line]);
            }
        }
        lines = [.. found];

        bool IsIn(int column, int row) => column >= 0 && row >= 0 && column < side && row < side;
    }

    /// <summary>All places where one of some words can be read, with their cells in reading order.</summary>
    public IEnumerable<(string Word, ArraySegment<int> Cells)> Find(char[] letters, IReadOnlyList<string> words)
    {
        foreach (var line in lines)
        {
            var text = string.Create(line.Length, (line, letters), static (span, of) =>
            {
                for (var i = 0; i < span.Length; i++) span[i] = of.letters[of.line[i]];
            });
            foreach (var word in words)
                for (var at = text.IndexOf(word, StringComparison.Ordinal); at >= 0; at = text.IndexOf(word, at + 1, StringComparison.Ordinal)) yield return (word, new(line, at, word.Length));
        }
    }

    /// <summary>Rude words that no word of the list holds. GRASS may be there, and nobody will mind.</summary>
    public IEnumerable<ArraySegment<int>> FindRude(char[] letters, IReadOnlyList<HiddenWord> words) =>
        Find(letters, RudeWords.All).Select(static rude => rude.Cells).Where(rude => !words.Any(word => word.Holds(rude)));
}
