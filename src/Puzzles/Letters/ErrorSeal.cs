using SkiaSharp;

namespace Gridwise.Puzzles.Letters;

/// <summary>Paints a disc that rotates into place behind a wrong letter.</summary>
public static class ErrorSeal
{
    private const float Inset = 8;
    private const float Corner = 14;

    /// <param name="shown">The progress from 0 to 1 with which it appears.</param>
    public static void Paint(Painter painter, int cell, SKRect area, float shown, Color color)
    {
        if (shown <= 0)
            return;
        var canvas = painter.Canvas;
        canvas.Save();
        canvas.Translate(area.MidX, area.MidY);
        canvas.RotateDegrees(ErrorMark.TurnOf(cell, shown));
        canvas.Scale(shown);
        var (width, height) = (area.Width - 2 * Inset, area.Height - 2 * Inset);
        canvas.DrawRoundRect(-width / 2, -height / 2, width, height, Corner, Corner, painter.Fill(color.Fade(shown)));
        canvas.Restore();
    }
}
