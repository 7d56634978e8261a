using SkiaSharp;

namespace Gridwise.Puzzles.WordSearch;

/// <summary>A list of words, which are struck out when they are found. On the wide sheet, the list has two columns.</summary>
public abstract class ClueList : Graphic
{
    /// <summary>The space on the wide sheet's paper above and below the words, at their sides, and between the columns.</summary>
    public const float Above = 40;
    public const float Side = 56;
    public const float Between = 40;

    private const int Columns = 2;

    /// <summary>The row height and font size for up to ten rows, and the smaller ones for more rows.</summary>
    private const float Roomy = 96;
    private const float RoomySize = 52;
    private const float Close = 64;
    private const float CloseSize = 44;

    private const float StrikeWidth = 0.125f;
    private const float StrikeTilt = -1.2f;

    protected Clueword[] Words { get; set; } = [];

    /// <summary>The height of the paper for this many words, up to a maximum height.</summary>
    public static float HeightInColumn(int words, float height) => 2 * Above + RowsFor(words) * StepFor(words, height);

    /// <summary>Paints words in two columns.</summary>
    /// <param name="total">The total number of words that need space.</param>
    protected static void PaintInColumn(Painter painter, IReadOnlyList<Clueword> words, int total, SKRect room, Func<Clueword, Face> faceOf)
    {
        var (rows, step) = (RowsFor(total), room.Height / RowsFor(total));
        var size = step < Close ? step * CloseSize / Close : CloseSize + (RoomySize - CloseSize) * (step - Close) / (Roomy - Close);
        var (first, second) = (Widest(words.Take(rows)), Widest(words.Skip(rows)));
        var shrink = Math.Min(1, room.Width / (first + second + size));
        (size, first, second) = (size * shrink, first * shrink, second * shrink);
        // A long word moves the second column to the right.
        var left = Math.Min(Math.Max(room.MidX + Between / 2, room.Left + first + size), room.Right - second);
        for (var at = 0; at < words.Count; at++)
            PaintEntry(painter, words[at], at < rows ? room.Left : left, room.Top + (at % rows + 0.5f) * step, size, faceOf(words[at]));

        float Widest(IEnumerable<Clueword> some) => some.Select(word => PaintedWords.WidthOf(word.Word, size, faceOf(word))).DefaultIfEmpty().Max();
    }

    private static int RowsFor(int words) => Math.Max(1, (words + Columns - 1) / Columns);

    private static float StepFor(int words, float height) => Math.Min(Roomy, (height - 2 * Above) / RowsFor(words));

    protected static void PaintEntry(Painter painter, Clueword entry, float left, float middle, float size, Face face)
    {
        painter.Write(entry.Word, new SKPoint(left, middle + 0.35f * size), size, entry.Found ? Theme.InkSoft : Theme.Ink, face, TextAlign.Left);
        if (!entry.Found)
            return;
        var width = PaintedWords.WidthOf(entry.Word, size, face) + 0.2f * size;
        painter.Canvas.Save();
        painter.Canvas.Translate(left + width / 2 - 0.1f * size, middle);
        painter.Canvas.RotateDegrees(StrikeTilt);
        var pen = painter.Stroke(GameSaveManager.InkColor, StrikeWidth * size);
        pen.StrokeCap = SKStrokeCap.Round;
        painter.Canvas.DrawLine(-width / 2, 0, width / 2, 0, pen);
        painter.Canvas.Restore();
    }
}
