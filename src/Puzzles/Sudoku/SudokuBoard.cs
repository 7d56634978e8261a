using Gridwise.Puzzles.Digits;
using SkiaSharp;

namespace Gridwise.Puzzles.Sudoku;

/// <summary>Paints the grid of Sudoku and Killer Sudoku.</summary>
public sealed class SudokuBoard : DigitBoard<PuzzleData_Sudoku, SudokuCell_hand>
{
    private static readonly Color Block = Color.Bytes(241, 244, 251);

    private readonly CagePictures cages = new();
    private int blockWidth = 3;
    private int blockHeight = 3;
    private bool killer;

    /// <summary>The width of the line around the grid.</summary>
    protected override float Frame => 6;

    protected override (float Written, float Printed, float Marks) Sizes => killer ? (100, 82, 35) : base.Sizes;

    protected override (float X, float Y) Middle => killer ? (cellSize / 2 + 1, cellSize / 2 + 12) : base.Middle;

    protected override float ErrorScale => killer ? 0.82f : 1;

    public override void Lay(SudokuCell_hand[] cells, PuzzleData_Sudoku model)
    {
        (killer, blockWidth, blockHeight) = (model.Killer, model.BlockWidth, model.BlockHeight);
        base.Lay(cells, model);
    }

    /// <summary>In Killer Sudoku, the pencil marks leave space for the cage's sum.</summary>
    protected override (float X, float Y, float Width, float Height) PlaceOf(int mark)
    {
        var across = Columns == 4 ? 2 : 3;
        int column = (mark - 1) % across;
        int row = (mark - 1) / across;
        return (Columns, killer) switch
        {
            (9, false) => (25 + 48 * column, 25 + 48 * row, 40, 42),
            (9, true) => (26 + 46 * column, 55 + 32 * row, 34, 30),
            (_, false) => (25 + 96f / (across - 1) * column, 25 + 96 * row, 40, 42),
            (_, true) => (29 + 88f / (across - 1) * column, 67 + 44 * row, 40, 38),
        };
    }

    protected override void OnPaint(Painter painter, SKSize size)
    {
        if (Cells.Length == 0)
            return;
        var canvas = painter.Canvas;
        var inner = new SKRect(Frame / 2, Frame / 2, size.Width - Frame / 2, size.Height - Frame / 2);
        canvas.Save();
        canvas.ClipRoundRect(inner, 15);
        PaintGround(painter, size);
        EachCell(painter, PaintBackdrop);
        PaintLines(painter, size, false);
        canvas.Restore();
        PaintLines(painter, size, true);
        canvas.DrawRoundRect(inner, 15, 15, painter.Stroke(Theme.Ink, Small ? 14 : Frame));
        if (killer)
            EachCell(painter, PaintCage);
        EachCell(painter, PaintFrame);
        EachCell(painter, PaintDigits);
    }

    /// <summary>Paints the background: every second block is shaded, and the row and column of the selected cell are highlighted.</summary>
    private void PaintGround(Painter painter, SKSize size)
    {
        var cell = CellSide;
        for (var y = 0; y < Rows / blockHeight; y++)
        for (var x = 1 - y % 2; x < Columns / blockWidth; x += 2)
            painter.Canvas.DrawRect(Frame + x * blockWidth * cell, Frame + y * blockHeight * cell, blockWidth * cell, blockHeight * cell, painter.Fill(Block));
        if (Selected < 0)
            return;
        var chosen = AreaOf(Selected);
        painter.Canvas.DrawRect(0, chosen.Top, size.Width, cell, painter.Fill(Bar));
        painter.Canvas.DrawRect(chosen.Left, 0, cell, size.Height, painter.Fill(Bar));
    }

    private void PaintLines(Painter painter, SKSize size, bool ofBlocks)
    {
        var line = ofBlocks ? painter.Stroke(Theme.Ink, Small ? 12 : 5) : painter.Stroke(killer ? Theme.InkFaint.Fade(0.65f) : Theme.InkFaint, Small ? 6 : 2);
        for (var i = 1; i < Columns; i++)
        {
            var at = Frame + i * CellSide;
            if (i % blockWidth == 0 == ofBlocks)
                painter.Canvas.DrawLine(at, Frame / 2, at, size.Height - Frame / 2, line);
            if (i % blockHeight == 0 == ofBlocks)
                painter.Canvas.DrawLine(Frame / 2, at, size.Width - Frame / 2, at, line);
        }
    }

    private void PaintBackdrop(Painter painter, int place)
    {
        var cell = Cells[place];
        if (cell.WaveGlow > 0.01f)
            painter.Canvas.DrawRect(0, 0, cellSize, cellSize, painter.Fill(Theme.Done.Fade(0.5f * cell.WaveGlow)));
        if (cell.EditingAlpha > 0)
            painter.Canvas.DrawRect(0, 0, cellSize, cellSize, painter.Fill(Theme.Paper.Fade(cell.EditingAlpha)));
        if (cell.HighlightAlpha <= 0)
            return;
        var (inset, radius) = killer ? (16, 10) : (9, 20);
        painter.Canvas.DrawRoundRect(inset, inset, cellSize - 2 * inset, cellSize - 2 * inset, radius, radius, painter.Fill(Marker.Fade(cell.HighlightAlpha)));
    }

    private void PaintCage(Painter painter, int place)
    {
        var cell = Cells[place];
        cages.Paint(painter, cell.CageStyle, cell.CageRotation, cell.CageColor, (Small ? 10 : cell.CageLine) * MathF.Sqrt(cellSize / CellSide));
        // On a small tile, the sum would be unreadable beside a digit.
        if (cell.CageNumber.Length == 0 || Small && !cell.IsEmpty && !cell.pencil)
            return;
        var ink = Color.Lerp(cell.CageColor, Color.Black, 0.3f);
        if (Small)
            painter.Write(cell.CageNumber, new SKPoint(21, 56), 46, ink, Face.Figtree700, TextAlign.Left);
        else
            painter.Write(cell.CageNumber, new SKPoint(18, 39), 31, ink, Face.Figtree700, TextAlign.Left);
    }
}
