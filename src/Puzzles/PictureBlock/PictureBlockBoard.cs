using Gridwise.Puzzles.Pictures;
using SkiaSharp;

namespace Gridwise.Puzzles.PictureBlock;

/// <summary>Paints the board of picture block: a chequered background, the rectangles, and the numbers.</summary>
public sealed class PictureBlockBoard : CellBoard<GridNumber>
{
    private const float Hand = 12;
    private const float Drawn = 5;
    private const float NumberSize = 0.6f;
    private const float ErrorShift = 0.28f;
    private const float ErrorSize = 0.8f;

    private static readonly Color Checker = Color.Bytes(241, 244, 251);
    private static readonly Color Rule = Color.Bytes(206, 213, 229);

    /// <summary>Whether this is a miniature for a page tile.</summary>
    public bool Miniature { get; init; }

    /// <summary>The rectangles on the board. The one that is being drawn is the last.</summary>
    public List<PlayerBlock> Blocks { get; } = [];

    protected override float Frame => 6;

    protected override IReadOnlyList<IBoardPart> Parts => Blocks;

    protected override void OnPaint(Painter painter, SKSize size)
    {
        if (Cells.Length == 0)
            return;
        PaintPaper(painter);
        foreach (var block in Blocks)
            PaintGround(painter, block);
        foreach (var block in Blocks)
            if (!block.Highlighted && block.BorderAlpha > 0)
                PaintBorder(painter, block, Miniature ? 2 * Drawn : Drawn, Color.Black.Fade(block.BorderAlpha));
        painter.Canvas.DrawRect(Area, painter.Stroke(Theme.Ink, Miniature ? 12 : 6));
        for (var cell = 0; cell < Count; cell++)
            if (Cells[cell].Number > 0)
                PaintNumber(painter, Cells[cell], AreaOf(cell));
        foreach (var block in Blocks)
            if (block.Highlighted)
                PaintBorder(painter, block, Hand, Theme.Chosen);
        if (Cursor >= 0)
            PaintCursor(painter, AreaOf(Cursor), 0);
    }

    private void PaintPaper(Painter painter)
    {
        var canvas = painter.Canvas;
        canvas.DrawRect(Area, painter.Fill(Theme.Paper));
        if (!Miniature)
        {
            var shade = painter.Fill(Checker);
            for (var cell = 0; cell < Count; cell++)
                if ((cell % Columns + cell / Columns) % 2 == 1)
                    canvas.DrawRect(AreaOf(cell), shade);
        }
        var line = painter.Stroke(Rule, Miniature ? 4 : 2);
        for (var i = 1; i < Columns; i++)
        {
            var at = i * CellSide;
            canvas.DrawLine(Area.Left + at, Area.Top, Area.Left + at, Area.Bottom, line);
            canvas.DrawLine(Area.Left, Area.Top + at, Area.Right, Area.Top + at, line);
        }
    }

    private void PaintGround(Painter painter, PlayerBlock block)
    {
        var fill = painter.Fill(Color.Lerp(block.Number.PlayColor, block.Number.Color, block.Number.Turned));
        // Without smoothing, as otherwise gaps would be visible between neighbouring rectangles.
        fill.IsAntialias = block.IsAutoDrawing;
        painter.Canvas.DrawRect(AreaOf(block), fill);
    }

    private void PaintBorder(Painter painter, PlayerBlock block, float thickness, Color color)
    {
        var area = AreaOf(block);
        area.Inflate(-thickness / 4, -thickness / 4);
        var stroke = painter.Stroke(color, thickness);
        stroke.StrokeJoin = SKStrokeJoin.Round;
        painter.Canvas.DrawRect(area, stroke);
    }

    private void PaintNumber(Painter painter, GridNumber cell, SKRect area)
    {
        cell.Beacon.Paint(painter, area);
        if (cell.Shown > 0)
        {
            var scale = cell.Shown * cell.Beacon.Scale * (Miniature ? 0.83f / NumberSize : 1);
            PictureColors.WriteNumber(painter, cell.Number, area, area.Width * NumberSize * scale, cell.TextColor.Fade(cell.Shown), cell.PlayColor);
        }
        // Paint the mark beside the number, as the player still needs that.
        ErrorMark.Paint(painter, new(area.MidX + area.Width * ErrorShift, area.MidY - area.Width * ErrorShift), area.Width * ErrorSize, cell.Wrong);
    }

    private SKRect AreaOf(PlayerBlock block)
    {
        var shown = block.Shown;
        return new(Origin.X + shown.Left * CellSide, Origin.Y + shown.Top * CellSide, Origin.X + shown.Right * CellSide, Origin.Y + shown.Bottom * CellSide);
    }
}
