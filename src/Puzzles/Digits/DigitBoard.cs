using SkiaSharp;

namespace Gridwise.Puzzles.Digits;

/// <summary>A board of digits. It paints what all of them share: written and printed digits, pencil marks, errors, and the frame of the selected cell.</summary>
public abstract class DigitBoard<TModel, TCell> : CellBoard<TCell> where TModel : DigitPuzzle where TCell : DigitSquare
{
    /// <summary>The cell all measures are taken for; boards scale it to theirs.</summary>
    public const float cellSize = 146;

    protected static readonly Color Bar = Color.Bytes(222, 232, 249), Marker = Color.Bytes(255, 221, 158);

    private static readonly Color Mark = Color.Bytes(96, 103, 120), SmallMark = Color.Bytes(58, 66, 88), ChosenMark = Color.Bytes(40, 66, 131);

    /// <summary>Pencil marks of fewer pixels are written larger, darker and bolder, as far as there is room.</summary>
    private const float LegibleMark = 20, LargestGrowth = 1.2f;

    /// <summary>How high a handwritten digit is, in font sizes, and how much of its room it may take.</summary>
    private const float DigitHeight = 0.69f, ShareOfRoom = 0.88f;

    private int selected = -1;

    /// <summary>Drawn for a small tile: with bolder lines and digits, and without pencil marks.</summary>
    public bool Small { get; set; }

    /// <summary>The cell that takes the digits; -1 for none.</summary>
    public int Selected { get => selected; set => Set(ref selected, value); }

    /// <summary>The sizes of written digits, of printed ones and of pencil marks.</summary>
    protected virtual (float Written, float Printed, float Marks) Sizes => (116, 92, 43);

    /// <summary>Where a digit's middle stands, from the cell's corner.</summary>
    protected virtual (float X, float Y) Middle => (cellSize / 2, cellSize / 2);

    /// <summary>How large errors are drawn.</summary>
    protected virtual float ErrorScale => 1;

    /// <summary>Shows a puzzle on cells of its own.</summary>
    public virtual void Lay(TCell[] cells, TModel model) => Show(cells, model.Width, model.Height);

    /// <summary>The middle and the room of a pencil mark, from the cell's corner.</summary>
    protected abstract (float X, float Y, float Width, float Height) PlaceOf(int mark);

    /// <summary>Paints one layer of all cells, each from its own corner, so that none covers what its neighbour lets stand out.</summary>
    protected void EachCell(Painter painter, Action<Painter, int> paint)
    {
        var canvas = painter.Canvas;
        for (var cell = 0; cell < Count; cell++)
        {
            var area = AreaOf(cell);
            canvas.Save();
            canvas.Translate(area.Left, area.Top);
            canvas.Scale(area.Width / cellSize);
            paint(painter, cell);
            canvas.Restore();
        }
    }

    /// <summary>The orange frame of the selected cell, or that of the keyboard.</summary>
    protected void PaintFrame(Painter painter, int place)
    {
        // On a board of few large cells, lines grow less than these do.
        var unit = MathF.Sqrt(cellSize / CellSide);
        var editing = Cells[place].EditingAlpha;
        if (editing > 0) Around(1, Theme.Chosen.Fade(editing), 10);
        if (place != Cursor || place == Selected) return;
        Around(1, Color.White, 10);
        Around(-2, Theme.Action, 4);

        void Around(float inset, Color color, float thickness) =>
            painter.Canvas.DrawRoundRect(inset, inset, cellSize - 2 * inset, cellSize - 2 * inset, 15 - inset, 15 - inset, painter.Stroke(color, thickness * unit));
    }

    protected void PaintDigits(Painter painter, int place)
    {
        var cell = Cells[place];
        if (cell.ErrorAlpha > 0) PaintError(painter, cell);
        if (cell.IsEmpty) return;
        if (!cell.pencil) PaintDigit(painter, cell);
        else if (!Small) PaintMarks(painter, cell);
    }

    /// <summary>The player's digits, and those solved for coins, have the color of the player's ink.</summary>
    protected virtual Color InkOf(TCell cell) => cell.IsPrinted ? Theme.Ink : GameSaveManager.InkColor;

    /// <summary>The player's digits are written by hand, all others printed.</summary>
    private void PaintDigit(Painter painter, TCell cell)
    {
        var byHand = !cell.IsFixed();
        var size = (byHand ? Sizes.Written : Sizes.Printed) * (Small ? 1.16f : 1);
        // A new digit can be read from its first frame on.
        var arrived = cell.DigitShown;
        var ink = Color.Lerp(InkOf(cell), Color.White, cell.ErrorAlpha).Fade(Math.Min(1, 0.4f + 2 * arrived));
        var canvas = painter.Canvas;
        canvas.Save();
        canvas.Translate(Middle.X, Middle.Y);
        canvas.Scale(2 - arrived + cell.Swelling);
        painter.Write(Numbers.Text(cell.FirstNumber), new SKPoint(0, size * (byHand ? 0.335f : 0.355f)), size, ink, byHand ? Face.PatrickHand : Face.Figtree700);
        canvas.Restore();
    }

    /// <summary>A red seal that turns into place; on an empty cell it carries a cross.</summary>
    private void PaintError(Painter painter, TCell cell)
    {
        var canvas = painter.Canvas;
        canvas.Save();
        canvas.Translate(cellSize / 2, Middle.Y);
        canvas.RotateDegrees(45 * (cell.ErrorAlpha - 1));
        canvas.Scale((0.5f + 0.5f * cell.ErrorAlpha) * cell.ErrorSize * ErrorScale);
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

    private void PaintMarks(Painter painter, TCell cell)
    {
        var size = Sizes.Marks;
        var growth = LegibleMark / (size * painter.PixelsHere);
        var isSmall = growth > 1;
        if (isSmall) size = Math.Min(size * Math.Min(growth, LargestGrowth), PlaceOf(1).Height * ShareOfRoom / DigitHeight);
        for (var mark = 1; mark <= 9; mark++)
        {
            if (!cell.Contains(mark)) continue;
            var (x, y, width, height) = PlaceOf(mark);
            var chosen = mark == cell.HighlightedMark;
            if (chosen) painter.Canvas.DrawRoundRect(x - width / 2, y - height / 2, width, height, 8, 8, painter.Fill(Marker));
            painter.Write(Numbers.Text(mark), new SKPoint(x, y + size * 0.345f), size, chosen ? ChosenMark : isSmall ? SmallMark : Mark, Face.PatrickHand, bold: isSmall);
        }
    }
}
