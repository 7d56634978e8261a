/*
 * Paints the whole board in one go from the cells that Show hands over; without cells OnPaint
 * draws nothing. It works from the ground up: shading and bars, cell backdrops, thin lines, block
 * lines and the outline, then cages, frames and digits. The layers of cells run through EachCell,
 * which moves and scales the canvas so that their painters can work in a square of 146 units
 * whatever the real size. TryFindCell goes the other way, from a point to a cell.
 */
using System.Numerics;
using SkiaSharp;

namespace Gridwise.Games.Sudoku;

/// <summary>The printed grid of Sudoku and Killer Sudoku with all its cells, painted as one.</summary>
public sealed class SudokuBoard : BoardGraphic<SudokuCell_hand>
{
    /// <summary>The cell all measures are taken for; a board of fewer cells shows them larger.</summary>
    public const float cellSize = 146;

    /// <summary>The line around the grid.</summary>
    public const float Frame = 6;

    private static readonly Color Block = Color.Bytes(241, 244, 251), Bar = Color.Bytes(222, 232, 249), Marker = Color.Bytes(255, 221, 158);
    private static readonly Color Mark = Color.Bytes(96, 103, 120), ChosenMark = Color.Bytes(40, 66, 131);

    private readonly CagePictures cages = new();
    private int side = 9, blockWidth = 3, blockHeight = 3, row = -1, column = -1, cursor = -1;
    private bool killer;

    /// <summary>Drawn for a small tile: with bolder lines and digits, and without pencil marks.</summary>
    public bool Small { get; set; }

    /// <summary>The row and column of the selected cell; -1 for none.</summary>
    public (int Row, int Column) Selected
    {
        set
        {
            if ((row, column) == value) return;
            (row, column) = value;
            Repaint();
        }
    }

    /// <summary>The cell that the arrow keys have reached, where no frame shows it; -1 for none.</summary>
    public int Cursor { set => Set(ref cursor, value); }

    private float CellSide => (Rect.Width - 2 * Frame) / side;

    public void Show(SudokuCell_hand[] shown, PuzzleData_Sudoku model)
    {
        (Parts, side, killer) = (shown, model.Width, model.Killer);
        (blockWidth, blockHeight) = (model.BlockWidth, model.BlockHeight);
        Repaint();
    }

    /// <summary>The column and row at a point of the board, from its top left corner; false beside the grid.</summary>
    public bool TryFindCell(Vector2 point, out int x, out int y)
    {
        (x, y) = ((int)MathF.Floor((point.X - Frame) / CellSide), (int)MathF.Floor((point.Y - Frame) / CellSide));
        // Because the division is rounded down and not just cut, a point 3 units left of the grid
        // gives column -1 instead of 0 and is turned away here. On false, x and y keep such values
        // and must not be used as an index.
        return x >= 0 && x < side && y >= 0 && y < side;
    }

    protected override void OnPaint(Painter painter, SKSize size)
    {
        if (Parts.Length == 0) return;
        var canvas = painter.Canvas;
        var cell = (size.Width - 2 * Frame) / side;
        var inner = new SKRect(Frame / 2, Frame / 2, size.Width - Frame / 2, size.Height - Frame / 2);
        // The clip keeps the ground, the backdrops and the thin lines inside the rounded corners.
        // It is lifted before the outline, whose stroke is centred on the same path and would lose
        // its outer half.
        canvas.Save();
        using (var outline = new SKRoundRect(inner, 15)) canvas.ClipRoundRect(outline, antialias: true);
        PaintGround(painter, size, cell);
        EachCell(painter, cell, Layer.Backdrop);
        PaintLines(painter, size, cell, false);
        canvas.Restore();
        PaintLines(painter, size, cell, true);
        canvas.DrawRoundRect(inner, 15, 15, painter.Stroke(Theme.Ink, Small ? 14 : Frame));
        if (killer) EachCell(painter, cell, Layer.Cage);
        EachCell(painter, cell, Layer.Frame);
        EachCell(painter, cell, Layer.Digits);
    }

    /// <summary>Paints one layer of all cells, so that none covers what its neighbour lets stand out.</summary>
    private void EachCell(Painter painter, float cell, Layer layer)
    {
        var canvas = painter.Canvas;
        // On a board of few large cells, lines grow less than these do.
        var unit = MathF.Sqrt(cellSize / cell);
        for (var i = 0; i < side * side; i++)
        {
            canvas.Save();
            canvas.Translate(Frame + i % side * cell, Frame + i / side * cell);
            canvas.Scale(cell / cellSize);
            switch (layer)
            {
                case Layer.Backdrop: PaintBackdrop(painter, Parts[i]); break;
                case Layer.Cage: PaintCage(painter, Parts[i], unit); break;
                case Layer.Frame: PaintFrame(painter, Parts[i], i == cursor, unit); break;
                default: PaintDigits(painter, Parts[i]); break;
            }
            canvas.Restore();
        }
    }

    /// <summary>Every other block is shaded; bars lead the eye to the selected cell.</summary>
    private void PaintGround(Painter painter, SKSize size, float cell)
    {
        // An even row of blocks starts shading at its second block, an odd one at its first: with
        // 3 by 3 blocks, four of the nine are shaded.
        for (var y = 0; y < side / blockHeight; y++)
            for (var x = 1 - y % 2; x < side / blockWidth; x += 2)
                painter.Canvas.DrawRect(Frame + x * blockWidth * cell, Frame + y * blockHeight * cell, blockWidth * cell, blockHeight * cell, painter.Fill(Block));
        if (row >= 0) painter.Canvas.DrawRect(0, Frame + row * cell, size.Width, cell, painter.Fill(Bar));
        if (column >= 0) painter.Canvas.DrawRect(Frame + column * cell, 0, cell, size.Height, painter.Fill(Bar));
    }

    private void PaintLines(Painter painter, SKSize size, float cell, bool ofBlocks)
    {
        var line = ofBlocks ? painter.Stroke(Theme.Ink, Small ? 12 : 5) : painter.Stroke(killer ? Theme.InkFaint.Fade(0.65f) : Theme.InkFaint, Small ? 6 : 2);
        for (var i = 1; i < side; i++)
        {
            var at = Frame + i * cell;
            if (i % blockWidth == 0 == ofBlocks) painter.Canvas.DrawLine(at, Frame / 2, at, size.Height - Frame / 2, line);
            if (i % blockHeight == 0 == ofBlocks) painter.Canvas.DrawLine(Frame / 2, at, size.Width - Frame / 2, at, line);
        }
    }

    private void PaintBackdrop(Painter painter, SudokuCell_hand cell)
    {
        if (cell.WaveGlow > 0.01f) painter.Canvas.DrawRect(0, 0, cellSize, cellSize, painter.Fill(Theme.Done.Fade(0.5f * cell.WaveGlow)));
        if (cell.EditingAlpha > 0) painter.Canvas.DrawRect(0, 0, cellSize, cellSize, painter.Fill(Theme.Paper.Fade(cell.EditingAlpha)));
        if (cell.HighlightAlpha <= 0) return;
        var (inset, radius) = killer ? (16, 10) : (9, 20);
        painter.Canvas.DrawRoundRect(inset, inset, cellSize - 2 * inset, cellSize - 2 * inset, radius, radius, painter.Fill(Marker.Fade(cell.HighlightAlpha)));
    }

    private void PaintCage(Painter painter, SudokuCell_hand cell, float unit)
    {
        if (cell.CageStyle < 0) return;
        // On 4 cells a side in a board 1326 wide, a cell is scaled by 2.25 and unit is about 0.67,
        // so a line of 4 comes out 6 wide instead of 9.
        cages.Paint(painter, cell.CageStyle, cell.CageRotation, cell.CageColor, (Small ? 10 : 4) * unit);
        // Small and below a digit, nobody could read it.
        if (cell.CageNumber.Length == 0 || Small && cell.numbers.Count > 0 && !cell.pencil) return;
        var ink = Color.Lerp(cell.CageColor, Color.Black, 0.3f);
        if (Small) painter.Write(cell.CageNumber, new SKPoint(21, 56), 46, ink, Face.Figtree700, TextAlign.Left);
        else painter.Write(cell.CageNumber, new SKPoint(18, 39), 31, ink, Face.Figtree700, TextAlign.Left);
    }

    private static void PaintFrame(Painter painter, SudokuCell_hand cell, bool underCursor, float unit)
    {
        if (cell.EditingAlpha > 0) Around(1, Theme.Chosen.Fade(cell.EditingAlpha), 10);
        if (!underCursor) return;
        // At unit 1 the white stroke reaches from 4 units outside the cell's edge to 6 inside, and
        // the second covers the outer 4 again, which leaves a white rim within. Both spill over
        // the neighbours, so they need a layer that comes after the backdrops.
        Around(1, Color.White, 10);
        Around(-2, Theme.Action, 4);

        void Around(float inset, Color color, float thickness) =>
            painter.Canvas.DrawRoundRect(inset, inset, cellSize - 2 * inset, cellSize - 2 * inset, 15 - inset, 15 - inset, painter.Stroke(color, thickness * unit));
    }

    private void PaintDigits(Painter painter, SudokuCell_hand cell)
    {
        // The seal comes before the test for numbers because an empty cell can carry one too, and
        // before the digit so that the digit stands on it.
        if (cell.ErrorAlpha > 0) PaintError(painter, cell);
        if (cell.numbers.Count == 0) return;
        if (cell.pencil)
        {
            if (!Small) PaintMarks(painter, cell);
            return;
        }
        var byHand = !cell.IsFixed();
        // The ink turns white as the seal appears, to stand out from it. A cell that is fixed but
        // not Printed gets this ink as well, though byHand gives it the printed face.
        var ink = cell.fixedCell == SudokuCell.Printed ? Theme.Ink : Color.Lerp(GameSaveManager.InkColor, Color.White, cell.ErrorAlpha);
        var size = (byHand ? killer ? 100 : 116 : killer ? 82 : 92) * (Small ? 1.16f : 1);
        // In Killer Sudoku the digit sits 12 lower, and the seal with it, as the cage's sum takes
        // the top left corner.
        var (x, y) = killer ? (cellSize / 2 + 1, cellSize / 2 + 12) : (cellSize / 2, cellSize / 2);
        // A new digit can be read from its first frame on.
        var arrived = cell.DigitShown;
        var canvas = painter.Canvas;
        canvas.Save();
        canvas.Translate(x, y);
        // A digit starts at twice its size and shrinks to 1 as DigitShown goes from 0 to 1. Its
        // ink is full at 0.3 already, when the scale is still 1.7.
        canvas.Scale(2 - arrived + cell.Swelling);
        painter.Write(Numbers.Text(cell.numbers[0]), new SKPoint(0, size * (byHand ? 0.335f : 0.355f)), size, ink.Fade(Math.Min(1, 0.4f + 2 * arrived)), byHand ? Face.PatrickHand : Face.Figtree700);
        canvas.Restore();
    }

    /// <summary>A red seal that turns into place; on an empty cell it carries a cross.</summary>
    private void PaintError(Painter painter, SudokuCell_hand cell)
    {
        var canvas = painter.Canvas;
        var down = killer ? 12 : 0;
        canvas.Save();
        canvas.Translate(cellSize / 2, cellSize / 2 + down);
        // As ErrorAlpha goes from 0 to 1, the seal turns from -45 degrees to upright and grows
        // from half to full ErrorSize.
        canvas.RotateDegrees(45 * (cell.ErrorAlpha - 1));
        canvas.Scale((0.5f + 0.5f * cell.ErrorAlpha) * cell.ErrorSize * (killer ? 0.82f : 1));
        canvas.DrawRoundRect(-59, -59, 118, 118, 30, 30, painter.Fill(Theme.Wrong.Fade(cell.ErrorAlpha)));
        if (!cell.IsPenned())
        {
            var cross = painter.Stroke(Color.White.Fade(cell.ErrorAlpha), 14);
            cross.StrokeCap = SKStrokeCap.Round;
            canvas.DrawLine(-24, -24, 24, 24, cross);
            canvas.DrawLine(24, -24, -24, 24, cross);
        }
        canvas.Restore();
    }

    private void PaintMarks(Painter painter, SudokuCell_hand cell)
    {
        var size = killer ? 35 : 43;
        foreach (var mark in cell.numbers)
        {
            // Place gives the middle of a mark, not its corner: mark 5 of a plain 9 by 9 board
            // stands at 73, 73, the centre of the cell, and its marker box starts at 53, 52.
            var (x, y, width, height) = PencilMarks.Place(side, killer, mark);
            var chosen = mark == cell.HighlightedMark;
            if (chosen) painter.Canvas.DrawRoundRect(x - width / 2, y - height / 2, width, height, 8, 8, painter.Fill(Marker));
            painter.Write(Numbers.Text(mark), new SKPoint(x, y + size * 0.345f), size, chosen ? ChosenMark : Mark, Face.PatrickHand);
        }
    }

    private enum Layer { Backdrop, Cage, Frame, Digits }
}
