using SkiaSharp;

namespace Gridwise.Puzzles.Digits;

/// <summary>The base class of boards with digits. It paints the digits, pencil marks, errors, and the frame of the selected cell.</summary>
public abstract class DigitBoard<TModel, TCell> : CellBoard<TCell>
    where TModel : DigitPuzzle
    where TCell : DigitSquare
{
    /// <summary>The cell size that all measures are based on. Boards scale it to their own.</summary>
    public const float cellSize = 146;

    protected static readonly Color Bar = Color.Bytes(222, 232, 249);
    protected static readonly Color Marker = Color.Bytes(255, 221, 158);

    private static readonly Color Mark = Color.Bytes(96, 103, 120);
    private static readonly Color SmallMark = Color.Bytes(58, 66, 88);
    private static readonly Color ChosenMark = Color.Bytes(40, 66, 131);

    /// <summary>Pencil marks with fewer pixels than this are painted larger, darker and bolder, as far as there is room.</summary>
    private const float LegibleMark = 20;
    private const float LargestGrowth = 1.2f;

    /// <summary>The height of a handwritten digit relative to the font size, and the fraction of the available height that it may use.</summary>
    private const float DigitHeight = 0.69f;
    private const float ShareOfRoom = 0.88f;

    private int selected = -1;

    /// <summary>Whether it is painted for a small tile: with bolder lines and digits, and without pencil marks.</summary>
    public bool Small { get; set; }

    /// <summary>The selected cell; -1 for none.</summary>
    public int Selected
    {
        get => selected;
        set => Set(ref selected, value);
    }

    /// <summary>The font sizes of handwritten digits, printed digits and pencil marks.</summary>
    protected virtual (float Written, float Printed, float Marks) Sizes => (116, 92, 43);

    /// <summary>The position of a digit's centre, relative to the cell's corner.</summary>
    protected virtual (float X, float Y) Middle => (cellSize / 2, cellSize / 2);

    /// <summary>The scale of error marks.</summary>
    protected virtual float ErrorScale => 1;

    /// <summary>Shows a puzzle with these cells.</summary>
    public virtual void Lay(TCell[] cells, TModel model) => Show(cells, model.Width, model.Height);

    /// <summary>The centre and the size of a pencil mark's area, relative to the cell's corner.</summary>
    protected abstract (float X, float Y, float Width, float Height) PlaceOf(int mark);

    /// <summary>Paints one layer for all cells. The origin is each cell's corner.
    /// Painting in layers ensures that no cell covers a part of its neighbours.</summary>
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

    /// <summary>Paints the orange frame of the selected cell, or the frame of the keyboard cursor.</summary>
    protected void PaintFrame(Painter painter, int place)
    {
        // If the board has few large cells, the frame's lines are enlarged less than the cells.
        var unit = MathF.Sqrt(cellSize / CellSide);
        var editing = Cells[place].EditingAlpha;
        if (editing > 0)
            Around(1, Theme.Chosen.Fade(editing), 10);
        if (place != Cursor || place == Selected)
            return;
        Around(1, Color.White, 10);
        Around(-2, Theme.Action, 4);

        void Around(float inset, Color color, float thickness) =>
            painter.Canvas.DrawRoundRect(
                inset,
                inset,
                cellSize - 2 * inset,
                cellSize - 2 * inset,
                15 - inset,
                15 - inset,
                painter.Stroke(color, thickness * unit)
            );
    }

    protected void PaintDigits(Painter painter, int place)
    {
        var cell = Cells[place];
        if (cell.ErrorAlpha > 0)
            PaintError(painter, cell);
        if (!Small)
            PaintMarks(painter, cell);
        if (!cell.pencil && !cell.IsEmpty)
            PaintDigit(painter, cell);
    }

    /// <summary>The colour of a digit. Those written by the player or solved for coins have the colour of the player's ink.</summary>
    protected virtual Color InkOf(TCell cell) => cell.IsPrinted ? Theme.Ink : GameSaveManager.InkColor;

    /// <summary>Paints a digit. The player's digits look handwritten, all others printed.</summary>
    private void PaintDigit(Painter painter, TCell cell)
    {
        var byHand = !cell.IsFixed();
        var size = (byHand ? Sizes.Written : Sizes.Printed) * (Small ? 1.16f : 1);
        // A new digit is readable from its first frame on.
        var arrived = cell.DigitShown;
        var ink = Color.Lerp(InkOf(cell), Color.White, cell.Whiteness).Fade(Math.Min(1, 0.4f + 2 * arrived));
        var canvas = painter.Canvas;
        canvas.Save();
        canvas.Translate(Middle.X, Middle.Y);
        canvas.Scale(2 - arrived + cell.Swelling);
        painter.Write(
            Numbers.Text(cell.FirstNumber),
            new SKPoint(0, size * (byHand ? 0.335f : 0.355f)),
            size,
            ink,
            byHand ? Face.PatrickHand : Face.Figtree700
        );
        canvas.Restore();
    }

    /// <summary>Paints a red disc that rotates into place. On an empty cell, it has a cross.</summary>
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
        if (cell.MarksAlpha <= 0)
            return;
        var size = Sizes.Marks;
        var growth = LegibleMark / (size * painter.PixelsHere);
        var isSmall = growth > 1;
        if (isSmall)
            size = Math.Min(size * Math.Min(growth, LargestGrowth), PlaceOf(1).Height * ShareOfRoom / DigitHeight);
        for (var mark = 1; mark <= 9; mark++)
        {
            if ((cell.ShownMarks & NumberCell.Digit(mark)) == 0)
                continue;
            var (x, y, width, height) = PlaceOf(mark);
            var chosen = mark == cell.HighlightedMark;
            if (chosen)
                painter.Canvas.DrawRoundRect(x - width / 2, y - height / 2, width, height, 8, 8, painter.Fill(Marker));
            painter.Write(
                Numbers.Text(mark),
                new SKPoint(x, y + size * 0.345f),
                size,
                (
                    chosen ? ChosenMark
                    : isSmall ? SmallMark
                    : Mark
                ).Fade(cell.MarksAlpha),
                Face.PatrickHand,
                bold: isSmall
            );
        }
    }
}
