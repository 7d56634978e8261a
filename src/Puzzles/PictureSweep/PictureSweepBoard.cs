using SkiaSharp;

namespace Gridwise.Puzzles.PictureSweep;

/// <summary>Paints the grid of picture sweep.</summary>
public sealed class PictureSweepBoard : CellBoard<PictureSweepPixel>
{
    /// <summary>The scale of the player's marks until they are confirmed.</summary>
    private const float none_perm_scale = 0.84f;

    private const float CrossArm = 0.22f;
    private const float CornerCross = 0.065f;
    private const float NumberSize = 0.62f;

    private static readonly Color Settled = Color.Bytes(232, 237, 247);
    private static readonly Color Hairline = Theme.Ink.Fade(0.22f);

    /// <summary>Whether this is a miniature for a page tile. Marks then fill their cells, and there are no crosses.</summary>
    public bool Miniature { get; init; }

    protected override float Frame => 6;

    /// <summary>The number of cells between two thick lines.</summary>
    private int Block => Columns is 8 or 12 ? 4 : 5;

    protected override void OnPaint(Painter painter, SKSize size)
    {
        if (Cells.Length == 0)
            return;
        painter.Canvas.DrawRect(Area, painter.Fill(Theme.Paper));
        for (var cell = 0; cell < Count; cell++)
            PaintMark(painter, Cells[cell], AreaOf(cell));
        PaintLines(painter, Area);
        for (var cell = 0; cell < Count; cell++)
        {
            var (shown, area) = (Cells[cell], AreaOf(cell));
            if (shown.Number > 0)
                PaintNumber(painter, shown, area);
            ErrorMark.PaintTurning(painter, this, cell, shown.Wrong);
        }
        if (Cursor >= 0)
            PaintCursor(painter, AreaOf(Cursor), 0);
    }

    private void PaintMark(Painter painter, PictureSweepPixel cell, SKRect area)
    {
        if (cell.Turned >= 1)
        {
            PaintSquare(painter, area, 1, 0, cell.completedColor);
            return;
        }
        if (cell.Crossed > 0)
        {
            if (cell.Firmness > 0 && !Miniature)
                PaintSquare(painter, area, 1, 0, Settled.Fade(cell.Firmness * cell.Crossed));
            if (!Miniature && cell.Turned <= 0)
                PaintCross(painter, cell, area);
        }
        if (cell.Filled > 0)
        {
            var whole = Miniature ? 1 : none_perm_scale + (1 - none_perm_scale) * cell.Firmness;
            PaintSquare(painter, area, whole * (0.5f + 0.5f * cell.Filled), 90 * (1 - cell.Filled), GameSaveManager.InkColor.Fade(cell.FillAlpha));
        }
        if (cell.Turned > 0)
            PaintSquare(painter, area, 0.5f + 0.5f * cell.Turned, 90 * (1 - cell.Turned), cell.completedColor.Fade(0.4f + 0.6f * cell.Turned));
    }

    private static void PaintSquare(Painter painter, SKRect area, float scale, float degrees, Color color)
    {
        var canvas = painter.Canvas;
        var fill = painter.Fill(color);
        if (scale >= 1 && degrees == 0)
        {
            // Without smoothing, as otherwise gaps would be visible between neighbouring cells.
            fill.IsAntialias = false;
            canvas.DrawRect(area, fill);
            return;
        }
        var side = area.Width * scale;
        canvas.Save();
        canvas.Translate(area.MidX, area.MidY);
        canvas.RotateDegrees(degrees);
        canvas.DrawRoundRect(-side / 2, -side / 2, side, side, side / 12, side / 12, fill);
        canvas.Restore();
    }

    /// <summary>In a cell with a number, the cross is small and in the corner.</summary>
    private void PaintCross(Painter painter, PictureSweepPixel cell, SKRect area)
    {
        var side = area.Width;
        var besideNumber = cell.NumberShown > 0.5f && cell.Number > 0;
        var arm = side * (besideNumber ? CornerCross : CrossArm * (none_perm_scale + (1 - none_perm_scale) * cell.Firmness)) * (0.5f + 0.5f * cell.Crossed);
        var (x, y) = besideNumber ? (area.Right - side * 0.16f, area.Top + side * 0.17f) : (area.MidX, area.MidY);
        var line = painter.Stroke(GameSaveManager.InkColor.Fade((besideNumber ? 0.6f : 0.5f) * cell.CrossAlpha), Math.Clamp(side / 16, 4, 8));
        line.StrokeCap = SKStrokeCap.Round;
        // Paint both strokes as a single path, as otherwise the crossing would be darker.
        using var crossing = new SKPathBuilder();
        crossing.MoveTo(x - arm, y - arm);
        crossing.LineTo(x + arm, y + arm);
        crossing.MoveTo(x - arm, y + arm);
        crossing.LineTo(x + arm, y - arm);
        var canvas = painter.Canvas;
        canvas.Save();
        canvas.RotateDegrees(90 * (1 - cell.Crossed), x, y);
        canvas.DrawPath(crossing, line);
        canvas.Restore();
    }

    private void PaintNumber(Painter painter, PictureSweepPixel cell, SKRect area)
    {
        var shown = cell.NumberShown * (1 - cell.Turned);
        if (shown <= 0)
            return;
        var color = Color.Lerp(Theme.Ink, Color.White, cell.NumberWhiteness).Fade(shown);
        painter.Write(Numbers.Text(cell.Number), area, area.Width * (Miniature ? 0.83f : NumberSize), color, Face.Figtree700);
    }

    private void PaintLines(Painter painter, SKRect grid)
    {
        var bold = Miniature ? 2 : 1;
        // The lines fade out for the finished picture.
        var shown = 1 - Cells[Count - 1].Turned;
        if (shown > 0)
        {
            for (var i = 1; i < Columns; i++)
            {
                var line = i % Block == 0 ? painter.Stroke(Theme.Ink.Fade(shown), 4 * bold) : painter.Stroke(Hairline.Fade(Hairline.A * shown), 2 * bold);
                var at = i * CellSide;
                painter.Canvas.DrawLine(grid.Left + at, grid.Top, grid.Left + at, grid.Bottom, line);
                painter.Canvas.DrawLine(grid.Left, grid.Top + at, grid.Right, grid.Top + at, line);
            }
        }
        painter.Canvas.DrawRect(grid, painter.Stroke(Theme.Ink, 6 * bold));
    }
}
