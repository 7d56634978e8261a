using Gridwise.Puzzles.Pictures;
using SkiaSharp;

namespace Gridwise.Puzzles.PicturePath;

/// <summary>Paints the board of picture path: the numbers at the ends of paths, unfinished lines, and finished paths as wide bands.</summary>
public sealed class PicturePathBoard : CellBoard<PicturePath_Cell>
{
    private const float Disc = 0.4f;
    private const float NumberSize = 0.5f;
    private const float BandNumberSize = 0.48f;
    private const float Line = 0.36f;
    private const float Badge = 0.46f;
    private const float Inset = 0.04f;

    private static readonly Color Ground = Color.Bytes(206, 213, 229);

    /// <summary>Whether this is a miniature for a page tile. Numbers are then dots, and unfinished lines are left out.</summary>
    public bool Miniature { get; init; }

    /// <summary>The unfinished lines. The one that is being drawn is the last.</summary>
    public List<IncompletePath> Lines { get; } = [];

    protected override float Frame => 6;

    /// <summary>The gap between a path and its neighbours.</summary>
    private float Between => CellSide * Inset;

    protected override void OnPaint(Painter painter, SKSize size)
    {
        if (Cells.Length == 0)
            return;
        PaintPaper(painter);
        for (var cell = 0; cell < Count; cell++)
            PaintCell(painter, Cells[cell], AreaOf(cell));
        painter.Canvas.DrawRect(Area, painter.Stroke(Theme.Ink, Miniature ? 12 : 6));
        if (!Miniature)
            foreach (var line in Lines.Where(static line => line.UserPath.Count > 1))
                PaintPath(painter, line.UserPath, line.Color, CellSide * Line);
        for (var cell = 0; cell < Count; cell++)
        {
            if (Cells[cell].Number > 0)
                PaintNumber(painter, Cells[cell], AreaOf(cell));
            ErrorMark.PaintTurning(painter, this, cell, Cells[cell].Wrong);
        }
        if (!Miniature)
            foreach (var line in Lines)
                PaintBadge(painter, line);
        if (Cursor >= 0)
            PaintCursor(painter, AreaOf(Cursor), 0);
    }

    private void PaintPaper(Painter painter)
    {
        painter.Canvas.DrawRect(Area, painter.Fill(Theme.Paper));
        var line = painter.Stroke(Ground, Between);
        for (var i = 1; i < Columns; i++)
            painter.Canvas.DrawLine(Area.Left + i * CellSide, Area.Top, Area.Left + i * CellSide, Area.Bottom, line);
        for (var i = 1; i < Rows; i++)
            painter.Canvas.DrawLine(Area.Left, Area.Top + i * CellSide, Area.Right, Area.Top + i * CellSide, line);
    }

    private void PaintCell(Painter painter, PicturePath_Cell cell, SKRect area)
    {
        if (cell.Fill is not { } fill)
            return;
        var canvas = painter.Canvas;
        var shown = Color.Lerp(fill, cell.FillColor, cell.Turned);
        var gap = (Miniature ? 0 : Between) * (1 - cell.Merged);
        // Paint the gap between two bands.
        if (gap > 0 && cell.Spun >= 1)
        {
            var between = painter.Fill(Ground);
            between.IsAntialias = false;
            canvas.DrawRect(area, between);
        }
        var (left, top, right, bottom) = cell.Joined;
        var band = new SKRect(area.Left + (left ? 0 : gap), area.Top + (top ? 0 : gap), area.Right - (right ? 0 : gap), area.Bottom - (bottom ? 0 : gap));
        if (cell.Spun >= 1)
        {
            // Without smoothing, as otherwise gaps would be visible between the cells of a band.
            var paint = painter.Fill(shown);
            paint.IsAntialias = false;
            canvas.DrawRect(band, paint);
            return;
        }
        canvas.Save();
        canvas.Translate(area.MidX, area.MidY);
        canvas.RotateDegrees(180 * (1 - cell.Spun));
        canvas.Scale(cell.Spun);
        canvas.Translate(-area.MidX, -area.MidY);
        canvas.DrawRect(band, painter.Fill(Color.Lerp(Color.White, shown, cell.Spun)));
        canvas.Restore();
    }

    private void PaintNumber(Painter painter, PicturePath_Cell cell, SKRect area)
    {
        if (cell.Fill is null)
        {
            painter.Canvas.DrawCircle(area.MidX, area.MidY, area.Width * Disc, painter.Fill(cell.PlayColor));
            if (!Miniature)
                PictureColors.WriteNumber(painter, cell.Number, area, area.Width * NumberSize * cell.Beacon.Scale, cell.TextColor, cell.PlayColor);
            cell.Beacon.Paint(painter, area);
        }
        else if (cell.Merged < 1 && !Miniature)
        {
            // The number swells while its cell turns into place.
            var swell = 1 + MathF.Sin(MathF.PI * cell.Spun);
            var color = Color.Lerp(Color.White, cell.TextColor, cell.Spun);
            PictureColors.WriteNumber(painter, cell.Number, area, area.Width * BandNumberSize * swell, color.Fade(1 - cell.Merged), cell.PlayColor);
        }
    }

    /// <summary>Paints the length of an unfinished line at its end. A number there stays readable, with only a ring while the line is drawn.</summary>
    private void PaintBadge(Painter painter, IncompletePath line)
    {
        var head = line.UserPath[^1];
        var (area, canvas, isNumber) = (AreaOf(head), painter.Canvas, Cells[head].Number > 0);
        if (isNumber && !line.InHand)
            return;
        if (!isNumber)
            canvas.DrawCircle(area.MidX, area.MidY, area.Width * Badge, painter.Fill(Theme.Paper));
        canvas.DrawCircle(area.MidX, area.MidY, area.Width * Badge, painter.Stroke(line.InHand ? Theme.Chosen : line.Color, area.Width * 0.07f));
        if (!isNumber)
            painter.Write(Numbers.Text(line.UserPath.Count), area, area.Width * NumberSize, Theme.Ink, Face.Figtree700);
    }
}
