using SkiaSharp;

namespace Gridwise.Puzzles.WordSearch;

/// <summary>The list of words in several columns, with their common theme as a title if the header doesn't show it.</summary>
public sealed class WordList : ClueList
{
    /// <summary>The height of a row relative to the font size.</summary>
    public const float Row = 1.35f;

    private const float Gap = 0.6f;
    private const float WidestGap = 6;
    private const float TitleSize = 1.3f;

    private string title = "";
    private int columns = 1;

    /// <summary>The maximum font size.</summary>
    public float Size { get; set; } = 40;

    /// <summary>The minimum font size in pixels, for a list that can leave out words.
    /// In a small window, it shows fewer words, but they stay readable. 0 to show all words.</summary>
    public float Smallest { get; set; }

    /// <summary>Whether the list is on a separate paper in the column of the wide sheet.</summary>
    public bool IsInColumn
    {
        get;
        set => Set(ref field, value);
    }

    public void Show(string title, IEnumerable<Clueword> words, int columns)
    {
        (this.title, this.columns, Words) = (title, columns, [.. words]);
        Repaint();
    }

    /// <summary>Distributes the words evenly over the columns. The first columns may get one more.</summary>
    public static int[] Split(int words, int columns) =>
        [.. Enumerable.Range(0, columns).Select(column => words / columns + (column < words % columns ? 1 : 0))];

    protected override void OnPaint(Painter painter, SKSize size)
    {
        if (Words.Length == 0)
            return;
        var room = new SKRect(0, 0, size.Width, size.Height);
        if (IsInColumn)
        {
            PaintInColumn(painter, Words, Words.Length, room, static _ => Face.Figtree600);
            return;
        }
        if (title.Length > 0)
            room.Top += painter.WriteLines(title, room, Size * TitleSize, Theme.Ink, Face.Fraunces700) + Size * Gap;

        var least = Smallest / painter.PixelsPerUnit;
        var (words, full) = (Words, Math.Max(Size, least));
        var (counts, widths, letters) = Fit(words, full, room);
        // If some words have to be left out, keep those that haven't been found.
        if (letters < least)
            words = [.. words.OrderBy(static word => word.Found)];
        while (letters < least && words.Length > columns)
        {
            words = words[..^columns];
            (counts, widths, letters) = Fit(words, full, room);
        }
        var between = columns > 1 ? Math.Min(WidestGap * letters, (room.Width - widths.Sum()) / (columns - 1)) : 0;

        var (left, next) = (room.Left, 0);
        for (var column = 0; column < columns; column++)
        {
            for (var row = 0; row < counts[column]; row++)
                PaintEntry(painter, words[next++], left, room.Top + (row + 0.5f) * Row * letters, letters, Face.Figtree600);
            left += widths[column] + between;
        }
    }

    /// <summary>Calculates the number of words in each column, the widths of the columns, and the font size.</summary>
    private (int[] Counts, float[] Widths, float Letters) Fit(Clueword[] words, float size, SKRect room)
    {
        var (counts, widths) = (Split(words.Length, columns), new float[columns]);
        for (var (column, word) = (0, 0); column < columns; word += counts[column++])
            widths[column] = words
                .Skip(word)
                .Take(counts[column])
                .Select(entry => PaintedWords.WidthOf(entry.Word, size, Face.Figtree600))
                .DefaultIfEmpty()
                .Max();
        var shrink = Math.Min(1, Math.Min(room.Width / (widths.Sum() + (columns - 1) * Gap * size), room.Height / (counts[0] * Row * size)));
        return (counts, [.. widths.Select(width => width * shrink)], size * shrink);
    }
}
