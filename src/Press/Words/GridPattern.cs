using System.Text;
using Gridwise.Rules.Words;

namespace Gridwise.Press.Words;

/// <summary>The empty grid of a crossword: where letters, blocks and the edge of its shape are.</summary>
public sealed class GridPattern
{
    private const char Letter = '.', Outside = '~';

    public GridPattern(IReadOnlyList<string> rows)
    {
        (Width, Height, Cells) = (rows[0].Length, rows.Count, string.Concat(rows));
    }

    public int Width { get; }

    public int Height { get; }

    /// <summary>Row by row: '.' a letter, '#' a block, '~' outside the shape.</summary>
    public string Cells { get; }

    /// <summary>It isn't square: some of its corners are missing.</summary>
    public bool HasShape => Cells.Contains(Outside);

    public IReadOnlyList<WordRun> Runs => field ??= WordRun.Find(Width, Height, cell => Cells[cell] == Letter);

    /// <summary>Whether a rude word can be read along a diagonal of the filled grid, from either end. What stands across and down are its answers.</summary>
    public bool ShowsRude(string letters)
    {
        var lines = new StringBuilder();
        foreach (var step in (int[])[1, -1])
        {
            for (var first = 1 - Height; first < Width + Height - 1; first++)
            {
                for (var row = 0; row < Height; row++)
                    if (first + step * row is var column && column >= 0 && column < Width) lines.Append(letters[row * Width + column]);
                lines.Append(' ');
            }
        }
        return RudeWords.AreInEither(lines.ToString());
    }

    /// <summary>The cells with these words in their runs.</summary>
    public string Fill(IEnumerable<string> words)
    {
        var cells = Cells.ToCharArray();
        foreach (var (run, word) in Runs.Zip(words))
        {
            for (var place = 0; place < word.Length; place++) cells[run.Cells[place]] = word[place];
        }
        return new(cells);
    }
}
