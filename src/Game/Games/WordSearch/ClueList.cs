/*
 * Paints one entry of a word list for the lists derived from it, with a strike that grows along
 * the word as Struck rises from 0 to 1.
 */
using SkiaSharp;

namespace Gridwise.Games.WordSearch;

/// <summary>A list of words that are struck out by hand when they are found.</summary>
public abstract class ClueList : BoardGraphic<Clueword>
{
    private const float StrikeWidth = 0.125f, StrikeTilt = -1.2f;

    protected static void PaintEntry(Painter painter, Clueword entry, float left, float middle, float size, Face face)
    {
        painter.Write(entry.Word, new SKPoint(left, middle + 0.35f * size), size, Color.Lerp(Theme.Ink, Theme.InkSoft, entry.Struck), face, TextAlign.Left);
        if (entry.Struck <= 0) return;
        // The strike overhangs the word by a tenth of the size at each end, so its centre is still
        // the word's.
        var width = PaintedWords.WidthOf(entry.Word, size, face) + 0.2f * size;
        painter.Canvas.Save();
        painter.Canvas.Translate(left + width / 2 - 0.1f * size, middle);
        painter.Canvas.RotateDegrees(StrikeTilt);
        var pen = painter.Stroke(GameSaveManager.InkColor, StrikeWidth * size);
        pen.StrokeCap = SKStrokeCap.Round;
        // Drawn from the left end: at Struck 0.25 it stops at -0.25 of the width, at 1 it reaches
        // +0.5.
        painter.Canvas.DrawLine(-width / 2, 0, width * (entry.Struck - 0.5f), 0, pen);
        painter.Canvas.Restore();
    }
}
