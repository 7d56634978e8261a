using System.Numerics;

namespace Gridwise.Puzzles.Framework;

/// <summary>The red cross on a white disc that marks a wrong cell where no digit or letter could turn red.</summary>
public static class ErrorMark
{
    /// <param name="shown">How far it has come up, 0 to 1.</param>
    public static void Paint(Painter painter, Vector2 middle, float cellSide, float shown)
    {
        if (shown <= 0) return;
        var (canvas, radius) = (painter.Canvas, cellSide * 0.25f * (0.6f + 0.4f * shown));
        var arm = radius * 0.4f;
        canvas.DrawCircle(middle.X, middle.Y, radius, painter.Fill(Color.White.Fade(shown)));
        canvas.DrawCircle(middle.X, middle.Y, radius, painter.Stroke(Theme.Wrong.Fade(shown), radius * 0.16f));
        var stroke = painter.Stroke(Theme.Wrong.Fade(shown), radius * 0.22f);
        stroke.StrokeCap = SkiaSharp.SKStrokeCap.Round;
        canvas.DrawLine(middle.X - arm, middle.Y - arm, middle.X + arm, middle.Y + arm, stroke);
        canvas.DrawLine(middle.X - arm, middle.Y + arm, middle.X + arm, middle.Y - arm, stroke);
    }
}
