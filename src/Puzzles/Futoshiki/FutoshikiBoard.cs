using Gridwise.Puzzles.Digits;
using Gridwise.Rules.Futoshiki;
using SkiaSharp;

namespace Gridwise.Puzzles.Futoshiki;

/// <summary>Paints the cells of a Futoshiki, with the inequality signs in the gaps between them.</summary>
public sealed class FutoshikiBoard : DigitBoard<PuzzleData_Futoshiki, FutoshikiCell_hand>
{
    private const float Corner = 20;
    private const float LaneCorner = 32;
    private const float LaneMargin = 14;
    private const float PlateInset = 9;

    private static readonly Color Ground = Color.Bytes(196, 233, 220);
    private static readonly Color Lane = Color.Bytes(158, 214, 195);
    private static readonly Color Given = Color.Bytes(30, 116, 98);
    private static readonly Color Sign = Color.Bytes(16, 98, 82);

    /// <summary>The positions of the pencil marks for each board size, as indices in a grid of three by three.</summary>
    private static readonly int[][] places =
    [
        [0, 2, 6, 8],
        [0, 2, 4, 6, 8],
        [0, 1, 2, 6, 7, 8],
        [0, 1, 2, 4, 6, 7, 8],
    ];

    protected override float Frame =>
        Columns switch
        {
            4 => 33,
            5 => 28,
            6 => 29,
            _ => 23,
        };

    protected override float Gap =>
        Columns switch
        {
            4 => 100,
            5 => 80,
            6 => 64,
            _ => 57,
        };

    /// <summary>The pencil marks have the same size on every board.</summary>
    protected override (float Written, float Printed, float Marks) Sizes => (116, 92, 48 * cellSize / CellSide);

    protected override (float X, float Y, float Width, float Height) PlaceOf(int mark)
    {
        var place = places[Columns - FutoshikiContent.SmallestSide][mark - 1];
        var size = Sizes.Marks;
        return (At(place % 3), At(place / 3), 0.92f * size, 0.96f * size);

        static float At(int third) => cellSize * (0.17f + 0.33f * third);
    }

    protected override void OnPaint(Painter painter, SKSize size)
    {
        if (Cells.Length == 0)
            return;
        painter.Canvas.DrawRoundRect(0, 0, size.Width, size.Height, 18, 18, painter.Fill(Ground));
        if (Selected >= 0)
            PaintLanes(painter, size, AreaOf(Selected));
        for (var cell = 0; cell < Count; cell++)
            PaintSigns(painter, cell);
        EachCell(painter, PaintGround);
        EachCell(painter, PaintFrame);
        EachCell(painter, PaintDigits);
    }

    /// <summary>Highlights the row and the column of the selected cell.</summary>
    private void PaintLanes(Painter painter, SKSize size, SKRect cell)
    {
        var first = Frame - LaneMargin;
        var lane = painter.Fill(Lane);
        painter.Canvas.DrawRoundRect(first, cell.Top - LaneMargin, size.Width - 2 * first, cell.Height + 2 * LaneMargin, LaneCorner, LaneCorner, lane);
        painter.Canvas.DrawRoundRect(cell.Left - LaneMargin, first, cell.Width + 2 * LaneMargin, size.Height - 2 * first, LaneCorner, LaneCorner, lane);
    }

    private void PaintSigns(Painter painter, int cell)
    {
        var signs = Cells[cell].Signs;
        var area = AreaOf(cell);
        if ((signs & (Symbol.LessThan_Right | Symbol.GreaterThan_Right)) != 0)
            Paint(area.Right + Gap / 2, area.MidY, signs.HasFlag(Symbol.LessThan_Right) ? 0 : 180);
        if ((signs & (Symbol.LessThan_Below | Symbol.GreaterThan_Below)) != 0)
            Paint(area.MidX, area.Bottom + Gap / 2, signs.HasFlag(Symbol.LessThan_Below) ? 90 : 270);

        // Its point is on the side of the smaller digit.
        void Paint(float x, float y, float turn)
        {
            var line = painter.Stroke(Sign, Small ? 17 : 13);
            (line.StrokeCap, line.StrokeJoin) = (SKStrokeCap.Round, SKStrokeJoin.Round);
            painter.Canvas.Save();
            painter.Canvas.Translate(x, y);
            painter.Canvas.RotateDegrees(turn);
            using var sign = new SKPathBuilder();
            sign.MoveTo(0.2f * Gap, -0.5f * Gap);
            sign.LineTo(-0.2f * Gap, 0);
            sign.LineTo(0.2f * Gap, 0.5f * Gap);
            painter.Canvas.DrawPath(sign, line);
            painter.Canvas.Restore();
        }
    }

    private void PaintGround(Painter painter, int place)
    {
        var cell = Cells[place];
        var corner = Corner * cellSize / CellSide;
        var ground = cell.IsPrinted ? Given : Theme.Paper;
        painter.Canvas.DrawRoundRect(0, 0, cellSize, cellSize, corner, corner, painter.Fill(Color.Lerp(ground, Theme.Done, 0.5f * cell.WaveGlow)));
        if (cell.HighlightAlpha <= 0)
            return;
        painter.Canvas.DrawRoundRect(
            PlateInset,
            PlateInset,
            cellSize - 2 * PlateInset,
            cellSize - 2 * PlateInset,
            corner - 6,
            corner - 6,
            painter.Fill(Marker.Fade(cell.HighlightAlpha))
        );
    }

    protected override Color InkOf(FutoshikiCell_hand cell) => cell.IsPrinted ? Color.Lerp(Color.White, Theme.Ink, cell.HighlightAlpha) : base.InkOf(cell);
}
