using SkiaSharp;

namespace Gridwise.Puzzles.WordSearch;

/// <summary>The words to be found, in columns, and above them what they have in common, where no header tells it.</summary>
public sealed class WordList : ClueList
{
    /// <summary>The height of a row for letters of size 1.</summary>
    public const float Row = 1.35f;

    private const float Gap = 0.6f, WidestGap = 6, TitleSize = 1.3f;

    private string title = "";
    private int columns = 1;

    /// <summary>The size of its letters, where there is room for it.</summary>
    public float Size { get; set; } = 40;

    /// <summary>In pixels, the smallest letters of a list that may leave words out: a small window shows fewer, and they can be read. 0 where all have to stand.</summary>
    public float Smallest { get; set; }

    /// <summary>It stands on paper of its own beside the letters.</summary>
    public bool IsInColumn { get; set => Set(ref field, value); }

    public void Show(string title, IEnumerable<Clueword> words, int columns)
    {
        (this.title, this.columns, Parts) = (title, columns, [.. words]);
        Repaint();
    }

    /// <summary>As many words in each column, and one more in the first ones.</summary>
    public static int[] Split(int words, int columns) => [.. Enumerable.Range(0, columns).Select(column => words / columns + (column < words % columns ? 1 : 0))];

    protected override void OnPaint(Painter painter, SKSize size)
    {
        if (Parts.Length == 0) return;
        var room = new SKRect(0, 0, size.Width, size.Height);
        if (IsInColumn)
        {
            PaintInColumn(painter, Parts, Parts.Length, room, static _ => Face.Figtree600);
            return;
        }
        if (title.Length > 0) room.Top += painter.WriteLines(title, room, Size * TitleSize, Theme.Ink, Face.Fraunces700) + Size * Gap;

        var least = Smallest / painter.PixelsPerUnit;
        var (words, full) = (Parts, Math.Max(Size, least));
        var (counts, widths, letters) = Fit(words, full, room);
        // Those that are still to be found come first.
        if (letters < least) words = [.. words.OrderBy(static word => word.Struck)];
        while (letters < least && words.Length > columns)
        {
            words = words[..^columns];
            (counts, widths, letters) = Fit(words, full, room);
        }
        var between = columns > 1 ? Math.Min(WidestGap * letters, (room.Width - widths.Sum()) / (columns - 1)) : 0;

        var (left, next) = (room.Left, 0);
        for (var column = 0; column < columns; column++)
        {
            for (var row = 0; row < counts[column]; row++) PaintEntry(painter, words[next++], left, room.Top + (row + 0.5f) * Row * letters, letters, Face.Figtree600);
            left += widths[column] + between;
        }
    }

    /// <summary>How many words stand in each column, how wide those are, and how large the letters can be.</summary>
    private (int[] Counts, float[] Widths, float Letters) Fit(Clueword[] words, float size, SKRect room)
    {
        var (counts, widths) = (Split(words.Length, columns), new float[columns]);
        for (var (column, word) = (0, 0); column < columns; word += counts[column++])
            widths[column] = words.Skip(word).Take(counts[column]).Select(entry => PaintedWords.WidthOf(entry.Word, size, Face.Figtree600)).DefaultIfEmpty().Max();
        var shrink = Math.Min(1, Math.Min(room.Width / (widths.Sum() + (columns - 1) * Gap * size), room.Height / (counts[0] * Row * size)));
        return (counts, [.. widths.Select(width => width * shrink)], size * shrink);
    }
}
