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
