using System.Numerics;

namespace Gridwise.Puzzles.Framework;

/// <summary>Paints the red cross on a white disc that marks a wrong cell, for cells without a digit or letter that could become red.</summary>
public static class ErrorMark
{
    private const float Turn = 60;

    /// <param name="shown">The progress from 0 to 1 with which it appears.</param>
    public static void Paint(Painter painter, Vector2 middle, float cellSide, float shown) =>
        Paint(painter, middle, cellSide * (0.6f + 0.4f * shown), shown, 0);

    /// <summary>Paints a mark that appears by growing and turning upright.</summary>
    public static void PaintTurning(Painter painter, CellBoard board, int cell, float shown) =>
        Paint(painter, board.MiddleOf(cell), board.CellSide * shown, shown, TurnOf(cell, shown));

    /// <summary>The degrees by which a mark still has to turn. It comes from the left or from the right, as if by chance.</summary>
    public static float TurnOf(int cell, float shown) => (int.PopCount(cell) % 2 == 0 ? Turn : -Turn) * (1 - shown);

    private static void Paint(Painter painter, Vector2 middle, float size, float shown, float turned)
    {
        if (shown <= 0)
            return;
        var (canvas, radius) = (painter.Canvas, size * 0.25f);
        var arm = radius * 0.4f;
        canvas.DrawCircle(middle.X, middle.Y, radius, painter.Fill(Color.White.Fade(shown)));
        canvas.DrawCircle(middle.X, middle.Y, radius, painter.Stroke(Theme.Wrong.Fade(shown), radius * 0.16f));
        var stroke = painter.Stroke(Theme.Wrong.Fade(shown), radius * 0.22f);
        stroke.StrokeCap = SkiaSharp.SKStrokeCap.Round;
        canvas.Save();
        canvas.RotateDegrees(turned, middle.X, middle.Y);
        canvas.DrawLine(middle.X - arm, middle.Y - arm, middle.X + arm, middle.Y + arm, stroke);
        canvas.DrawLine(middle.X - arm, middle.Y + arm, middle.X + arm, middle.Y - arm, stroke);
        canvas.Restore();
    }
}
