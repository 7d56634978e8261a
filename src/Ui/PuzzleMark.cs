using SkiaSharp;

namespace Gridwise.Ui;

/// <summary>Paints the round mark of a puzzle: with a tick if it is solved, and a dash if it has been started.</summary>
public static class PuzzleMark
{
    /// <param name="notBegun">The colour for a puzzle that hasn't been started.</param>
    public static void Paint(Painter painter, float x, float y, float radius, bool completed, bool inProgress, Color notBegun)
    {
        painter.Canvas.DrawCircle(
            x,
            y,
            radius,
            painter.Fill(
                completed ? Theme.Done
                : inProgress ? Theme.Going
                : notBegun
            )
        );
        var line = painter.Stroke(Theme.Ink, radius / 4);
        line.StrokeCap = SKStrokeCap.Round;
        var unit = radius / 16;
        if (completed)
        {
            painter.Canvas.DrawLine(x - 7 * unit, y + 0.5f * unit, x - 2 * unit, y + 5.5f * unit, line);
            painter.Canvas.DrawLine(x - 2 * unit, y + 5.5f * unit, x + 7 * unit, y - 4.5f * unit, line);
        }
        else if (inProgress)
            painter.Canvas.DrawLine(x - 6 * unit, y, x + 6 * unit, y, line);
    }
}
