using System.Numerics;
using Gridwise.Puzzles.Digits;
using Gridwise.Rules.CrossSum;
using SkiaSharp;

namespace Gridwise.Puzzles.CrossSum;

/// <summary>Paints the nine cells of a cross sum, the operators between them, and the totals at the ends of the lines.</summary>
public sealed class CrossSumBoard : DigitBoard<PuzzleData_CrossSum, DigitSquare>
{
    private const float Margin = 40;
    private const float Corner = 22;
    private const float LaneMargin = 16;
    private const float LaneCorner = 32;
    private const float Total = 104;

    private readonly SumColor[] totals = [.. Enumerable.Range(0, 2 * CrossSumContent.Side).Select(static _ => new SumColor())];

    /// <summary>The three rows, followed by the three columns.</summary>
    public IReadOnlyList<SumLine> Lines { get; set; } = [];

    protected override float Gap => 98;

    /// <summary>The area of the cells. It leaves space for the totals on the right and below.</summary>
    protected override SKRect Room => SKRect.Create(Margin, Margin, 910, 910);

    protected override (float Written, float Printed, float Marks) Sizes => (112, 92, 37);

    public override void Lay(DigitSquare[] cells, PuzzleData_CrossSum model)
    {
        Lines = model.Lines;
        base.Lay(cells, model);
    }

    public void ShowTotals(PuzzleData_CrossSum model, bool animate)
    {
        for (var line = 0; line < totals.Length; line++)
            totals[line].Show(model.IsCorrect(Lines[line]), animate);
    }

    protected override IReadOnlyList<IBoardPart> Parts => totals;

    protected override (float X, float Y, float Width, float Height) PlaceOf(int mark) => (31 + 42 * ((mark - 1) % 3), 32 + 40.5f * ((mark - 1) / 3), 34, 36);

    protected override void OnPaint(Painter painter, SKSize size)
    {
        if (Lines.Count == 0)
            return;
        if (Selected >= 0)
            PaintLanes(painter, size, AreaOf(Selected));
        for (var line = 0; line < Lines.Count; line++)
            PaintLine(painter, Lines[line], totals[line], line < Rows);
        EachCell(painter, PaintGround);
        EachCell(painter, PaintFrame);
        EachCell(painter, PaintDigits);
    }

    /// <summary>Highlights the row and the column of the selected cell, including their totals.</summary>
    private static void PaintLanes(Painter painter, SKSize size, SKRect cell)
    {
        const float first = Margin - LaneMargin;
        var lane = painter.Fill(Bar);
        painter.Canvas.DrawRoundRect(first, cell.Top - LaneMargin, size.Width - 2 * first, cell.Height + 2 * LaneMargin, LaneCorner, LaneCorner, lane);
        painter.Canvas.DrawRoundRect(cell.Left - LaneMargin, first, cell.Width + 2 * LaneMargin, size.Height - 2 * first, LaneCorner, LaneCorner, lane);
    }

    private void PaintLine(Painter painter, SumLine line, SumColor total, bool isRow)
    {
        var step = (isRow ? Vector2.UnitX : Vector2.UnitY) * (CellSide + Gap);
        var middle = MiddleOf(line.First);
        PaintSign(painter, middle + step / 2, (int)line.FirstSign);
        PaintSign(painter, middle + 1.5f * step, (int)line.SecondSign);
        PaintSign(painter, middle + 2.5f * step, CrossSumSigns.Gives);

        var canvas = painter.Canvas;
        canvas.Save();
        canvas.Translate(middle.X + 3 * step.X, middle.Y + 3 * step.Y);
        canvas.Scale(1 + total.Swelling);
        canvas.DrawRoundRect(-CellSide / 2, -CellSide / 2, CellSide, CellSide, Corner, Corner, painter.Fill(total.Mix(Theme.DeepBlue)));
        painter.Write(Numbers.Text(line.Total), new SKPoint(0, 0.35f * Total), Total, Color.White, Face.Figtree700);
        canvas.Restore();
    }

    private void PaintSign(Painter painter, Vector2 middle, int sign)
    {
        painter.Canvas.Save();
        painter.Canvas.Translate(middle.X, middle.Y);
        if (Small)
            painter.Canvas.Scale(1.4f);
        CrossSumSigns.Paint(painter, sign);
        painter.Canvas.Restore();
    }

    private void PaintGround(Painter painter, int place)
    {
        var corner = Corner * cellSize / CellSide;
        var line = Small ? 7 : 4;
        var inner = cellSize - line;
        var ground = Color.Lerp(Color.Lerp(Theme.Paper, Marker, Cells[place].HighlightAlpha), Theme.Done, 0.5f * Cells[place].WaveGlow);
        painter.Canvas.DrawRoundRect(line / 2f, line / 2f, inner, inner, corner, corner, painter.Fill(ground));
        painter.Canvas.DrawRoundRect(line / 2f, line / 2f, inner, inner, corner, corner, painter.Stroke(Theme.Ink, line));
    }
}
