using System.Numerics;
using Gridwise.Puzzles.Letters;
using SkiaSharp;

namespace Gridwise.Puzzles.CrossOut;

/// <summary>Paints the grid of cross out.</summary>
public sealed class CrossOutBoard : ShapedBoard<CrossOutUICell>
{
    /// <summary>The slope of the diagonal line in each cell.</summary>
    private const float Slope = 0.6f;

    private const float Inset = 1.5f;

    private static readonly Color Above = Color.Bytes(240, 243, 250);
    private static readonly Color Below = Color.Bytes(214, 221, 237);
    private static readonly Color Out = Color.Bytes(150, 160, 188);
    private static readonly Color OutLetter = Color.Bytes(82, 92, 122);
    private static readonly Color Line = Color.Bytes(160, 170, 196);

    /// <summary>Whether a point is above the diagonal line of its cell.</summary>
    public bool IsAbove(int cell, Vector2 point)
    {
        var (x, y) = (point.X - MiddleOf(cell).X, point.Y - MiddleOf(cell).Y);
        return y < -Slope * x;
    }

    protected override bool IsHole(CrossOutUICell cell) => cell.Data is null;

    protected override void OnPaint(Painter painter, SKSize size)
    {
        if (Cells.Length == 0)
            return;
        PaintPaper(painter);
        for (var cell = 0; cell < Count; cell++)
            if (Cells[cell].Data is not null && !Cells[cell].IsTurning)
                PaintCell(painter, cell);
        // Paint rotating cells last, as they overlap their neighbours.
        for (var cell = 0; cell < Count; cell++)
            if (Cells[cell].IsTurning)
                PaintCell(painter, cell);
        if (Cursor >= 0)
            PaintCursor(painter, AreaOf(Cursor), 14);
    }

    private void PaintCell(Painter painter, int place)
    {
        var (cell, canvas, side) = (Cells[place], painter.Canvas, CellSide);
        var middle = MiddleOf(place);
        canvas.Save();
        canvas.Translate(middle.X, middle.Y);
        if (cell.Solved < 1)
            PaintHalves(painter, cell, side);
        if (cell.Solved > 0)
        {
            canvas.DrawRect(
                SKRect.Create(-side / 2 + Inset, -side / 2 + Inset, side - 2 * Inset, side - 2 * Inset),
                painter.Fill(Color.White.Fade(cell.Solved))
            );
            LetterPaint.Printed(painter, cell.Data!.Solution, default, side * 0.6f, Theme.Ink.Fade(cell.Solved));
        }
        canvas.Restore();
    }

    private static void PaintHalves(Painter painter, CrossOutUICell cell, float side)
    {
        var (canvas, data) = (painter.Canvas, cell.Data!);
        var half = side / 2 - Inset;
        canvas.Save();
        canvas.RotateDegrees(180 * cell.Turn);
        canvas.DrawRect(-half, -half, 2 * half, 2 * half, painter.Fill(Ground(Below, cell.KeptB, cell.KeptA)));
        using (var upper = new SKPathBuilder())
        {
            upper.AddPoly([new(-half, -half), new(half, -half), new(half, -Slope * half), new(-half, Slope * half)]);
            canvas.DrawPath(upper, painter.Fill(Ground(Above, cell.KeptA, cell.KeptB)));
        }
        canvas.DrawLine(
            -half,
            Slope * half,
            half,
            -Slope * half,
            painter.Stroke(Color.Lerp(Line, Color.White, Math.Max(cell.KeptA, cell.KeptB)), 0.02f * side)
        );
        canvas.Restore();
        // The letters stay upright while their cell rotates.
        var (sin, cos) = MathF.SinCos(MathF.PI * cell.Turn);
        var way = new SKPoint(0.2f * side * (cos - sin), 0.2f * side * (sin + cos));
        PaintLetter(painter, data.cA, new(-way.X, -way.Y), side, cell.KeptA, cell.KeptB, cell.LockedShare);
        PaintLetter(painter, data.cB, way, side, cell.KeptB, cell.KeptA, cell.LockedShare);
    }

    private static void PaintLetter(Painter painter, char letter, SKPoint middle, float side, float kept, float dropped, float locked)
    {
        if (locked > 0 && kept > dropped)
        {
            LetterPaint.Printed(painter, letter, middle, side * 0.42f, Theme.Ink.Fade(locked));
            if (locked >= 1)
                return;
        }
        var size = side * (0.46f + 0.06f * kept - 0.1f * dropped);
        LetterPaint.Written(painter, letter, middle, size, Color.Lerp(GameSaveManager.InkColor, OutLetter, dropped).Fade(1 - locked));
        if (dropped <= 0 || locked >= 1)
            return;
        // Draw the line by which the letter is crossed out, with a handwritten look.
        using var stroke = new SKPathBuilder();
        stroke.MoveTo(middle.X - 0.14f * side, middle.Y + 0.04f * side);
        stroke.CubicTo(
            middle.X - 0.05f * side,
            middle.Y - 0.02f * side,
            middle.X + 0.03f * side,
            middle.Y + 0.02f * side,
            middle.X + 0.14f * side,
            middle.Y - 0.06f * side
        );
        var pen = painter.Stroke(GameSaveManager.InkColor.Fade(dropped * (1 - locked)), 0.035f * side);
        pen.StrokeCap = SKStrokeCap.Round;
        painter.Canvas.DrawPath(stroke, pen);
    }

    private static Color Ground(Color open, float kept, float dropped) => Color.Lerp(Color.Lerp(open, Color.White, kept), Out, dropped);
}
