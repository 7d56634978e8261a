using System.Text;
using Gridwise.Rules.Words;

namespace Gridwise.Press.Words;

/// <summary>The empty grid of a crossword, with its letters, blocks, and cells outside its shape.</summary>
public sealed class GridPattern
{
    private const char Letter = '.';
    private const char Outside = '~';

    public GridPattern(IReadOnlyList<string> rows)
    {
        (Width, Height, Cells) = (rows[0].Length, rows.Count, string.Concat(rows));
    }

    public int Width { get; }

    public int Height { get; }

    /// <summary>The cells row by row: '.' for a letter, '#' for a block, '~' for a cell outside the shape.</summary>
    public string Cells { get; }

    /// <summary>Whether it isn't square, as some corners are missing.</summary>
    public bool HasShape => Cells.Contains(Outside);

    public IReadOnlyList<WordRun> Runs => field ??= WordRun.Find(Width, Height, cell => Cells[cell] == Letter);

    /// <summary>Whether a rude word can be read diagonally in the filled grid, in any direction. The rows and columns only contain answers.</summary>
    public bool ShowsRude(string letters)
    {
        var lines = new StringBuilder();
        foreach (var step in (int[])[1, -1])
        {
            for (var first = 1 - Height; first < Width + Height - 1; first++)
            {
                for (var row = 0; row < Height; row++)
                    if (first + step * row is var column && column >= 0 && column < Width)
                        lines.Append(letters[row * Width + column]);
                lines.Append(' ');
            }
        }
        return RudeWords.AreInEither(lines.ToString());
    }

    /// <summary>Returns the cells with these words filled in.</summary>
    public string Fill(IEnumerable<string> words)
    {
        var cells = Cells.ToCharArray();
        foreach (var (run, word) in Runs.Zip(words))
        {
            for (var place = 0; place < word.Length; place++)
                cells[run.Cells[place]] = word[place];
        }
        return new(cells);
    }
}
