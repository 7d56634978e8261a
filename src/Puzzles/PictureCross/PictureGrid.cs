using System.Numerics;
using SkiaSharp;

namespace Gridwise.Puzzles.PictureCross;

/// <summary>Paints the grid with all its cells and lines, and finds the cell at a point.</summary>
public sealed class PictureGrid : Graphic
{
    private static readonly Color Hairline = Theme.Ink.Fade(0.22f);

    private readonly List<PictureCrossPixel> moving = [];
    private PictureCrossPixel[,] cells = new PictureCrossPixel[0, 0];
    private Glide lines = new(1);
    private int block = 5;
    private bool shaded;

    /// <summary>Lines and crosses are thicker by this factor. Used on tiles.</summary>
    public float Boldness { get; set; } = 1;

    /// <summary>The number of cells in a row. Boards are square.</summary>
    public int Side => cells.GetLength(1);

    public float CellSize => Rect.Width / Math.Max(1, Side);

    /// <summary>Shows a new board, with a thicker line after each block of cells.</summary>
    public void Show(PictureCrossPixel[,] shown, int blockSide, bool shadedBlocks)
    {
        (cells, block, shaded) = (shown, blockSide, shadedBlocks);
        moving.Clear();
        lines.Set(1);
        Repaint();
    }

    /// <summary>Repaints the grid as long as a cell is animated.</summary>
    public void Follow(PictureCrossPixel cell)
    {
        if (!moving.Contains(cell))
            moving.Add(cell);
        Repaint();
    }

    /// <summary>Shows the lines, or fades them out for the finished picture.</summary>
    public void ShowLines(bool show, float time = 0, float delay = 0) => lines.To(show ? 1 : 0, time, delay);

    /// <summary>Converts a point of the canvas to cells, from the grid's top left corner, y downwards.</summary>
    public Vector2 ToGrid(Vector2 canvasPoint) => Rect.ToDrawing(canvasPoint) / CellSize;

    protected override void OnFrame()
    {
        var changed = lines.Step(Clock.FrameTime);
        for (var i = moving.Count - 1; i >= 0; i--)
        {
            changed |= moving[i].Step(Clock.FrameTime);
            if (!moving[i].Moving)
                moving.RemoveAt(i);
        }
        if (changed)
            Repaint();
    }

    protected override void OnPaint(Painter painter, SKSize size)
    {
        if (Side == 0)
            return;
        var side = size.Width / Side;
        painter.Canvas.DrawRect(0, 0, size.Width, size.Height, painter.Fill(Color.White));
        if (shaded)
            PaintBlocks(painter, side);
        PaintCells(painter, side);
        PaintLines(painter, size, side);
        for (var row = 0; row < Side; row++)
        for (var column = 0; column < Side; column++)
            cells[row, column].PaintError(painter, column * side, row * side, side);
    }

    private void PaintBlocks(Painter painter, float side)
    {
        for (var row = 0; row < Side; row += block)
        {
            for (var column = 0; column < Side; column += block)
            {
                if ((row / block + column / block) % 2 == 0)
                    continue;
                var (width, height) = (Math.Min(block, Side - column), Math.Min(block, Side - row));
                painter.Canvas.DrawRect(column * side, row * side, width * side, height * side, painter.Fill(PictureCrossPixel.color_shaded));
            }
        }
    }

    private void PaintCells(Painter painter, float side)
    {
        var pen = GameSaveManager.InkColor.Fade(0.5f);
        var penWidth = Math.Clamp(side * 0.07f, 3.5f, 7) * Boldness;
        using var crosses = new SKPathBuilder();
        for (var row = 0; row < Side; row++)
        {
            for (var column = 0; column < Side; column++)
            {
                var cell = cells[row, column];
                if (cell.Moving)
                    continue;
                if (cell.IsCrossed())
                    PictureCrossPixel.AddCross(crosses, column * side, row * side, side);
                if (cell.Square is not { } color)
                    continue;
                // Neighbours with the same colour are painted as a single rectangle, without smoothing. That avoids gaps, and is faster.
                var first = column;
                while (column + 1 < Side && !cells[row, column + 1].Moving && cells[row, column + 1].Square == color)
                    column++;
                var fill = painter.Fill(color);
                fill.IsAntialias = false;
                painter.Canvas.DrawRect(first * side, row * side, (column - first + 1) * side, side, fill);
            }
        }
        var stroke = painter.Stroke(pen, penWidth);
        stroke.StrokeCap = SKStrokeCap.Round;
        painter.Canvas.DrawPath(crosses, stroke);
        // Turning cells swell, but not beyond the grid.
        painter.Canvas.Save();
        painter.Canvas.ClipRect(new(0, 0, Side * side, Side * side));
        for (var row = 0; row < Side; row++)
        for (var column = 0; column < Side; column++)
            if (cells[row, column].Moving)
                cells[row, column].PaintMoving(painter, column * side, row * side, side, pen, penWidth);
        painter.Canvas.Restore();
    }

    private void PaintLines(Painter painter, SKSize size, float side)
    {
        var canvas = painter.Canvas;
        if (lines.Value > 0)
        {
            Rule(painter.Stroke(Hairline.Fade(Hairline.A * lines.Value), 2 * Boldness), every: false);
            Rule(painter.Stroke(Theme.Ink.Fade(lines.Value), 4 * Boldness), every: true);
        }
        canvas.DrawRect(0, 0, size.Width, size.Height, painter.Stroke(Theme.Ink, 6 * Boldness));

        void Rule(SKPaint line, bool every)
        {
            for (var i = 1; i < Side; i++)
            {
                if (i % block == 0 != every)
                    continue;
                canvas.DrawLine(i * side, 0, i * side, size.Height, line);
                canvas.DrawLine(0, i * side, size.Width, i * side, line);
            }
        }
    }
}
