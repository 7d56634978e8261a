using SkiaSharp;

namespace Gridwise.Puzzles.Letters;

/// <summary>Paints the grid of a crossword or codeword.</summary>
public sealed class CrosswordBoard : ShapedBoard<CrosswordLetter>
{
    private const float Line = 2;
    private const float CursorCorner = 14;

    /// <summary>The distance by which the error mark of a selected number is smaller on each side, relative to the cell.</summary>
    private const float ChosenErrorInset = 0.125f;

    /// <summary>In smaller cells, the letters are closer to the clue numbers.</summary>
    private const float RoomyCell = 110;

    /// <summary>The letters of miniatures are larger by this factor, as there are no numbers that need space.</summary>
    private const float MiniatureScale = 1.15f;

    private static readonly Color Rule = Color.Bytes(150, 160, 184);

    /// <summary>Whether this is a codeword. As its numbers are essential, a miniature shows them in cells without a letter.</summary>
    public bool IsCode { get; init; }

    /// <summary>Creates the example board of a help page. Each cell has a number and a letter, with a plus in front if the explained step has written
    /// it.</summary>
    /// <param name="hasBlocks">Whether blocks are painted. Otherwise, the page's background is visible there.</param>
    public static void BuildHelp(Node page, IReadOnlyList<string[]> rows, bool hasBlocks = true)
    {
        const float cellSide = 111;
        const float frame = 6;
        var (columns, width) = (rows[0].Length, rows[0].Length * cellSide + 2 * frame);
        var place = Node.At("Grid", page, 0, 0, width, rows.Count * cellSide + 2 * frame);
        place.Rect.Scale = new(page.Rect.Width / width);
        place.Rect.Attach(new(0, 1), new(0, 1), default, place.Rect.Size);
        place.Add(new CrosswordBoard { HasNumbers = hasBlocks }).ShowGrid([.. rows.SelectMany(static row => row).Select(Read)], columns, rows.Count);

        CrosswordLetter Read(string sign)
        {
            var cell = new CrosswordLetter();
            if (sign == "#")
                cell.MakeBlank(!hasBlocks);
            var number = string.Concat(sign.Where(char.IsAsciiDigit));
            if (number.Length > 0)
                cell.SetNumber(int.Parse(number));
            if (char.IsAsciiLetterUpper(sign[^1]))
                cell.SetPlayerLetterImage(sign[^1], sign[0] == '+' ? LetterForm.Written : LetterForm.Printed);
            cell.Settle(cell.Form == LetterForm.Printed);
            return cell;
        }
    }

    /// <summary>Whether the cells have clue numbers, which the letters leave space for.</summary>
    public bool HasNumbers { get; init; } = true;

    /// <summary>The maximum size of a cell.</summary>
    public float LargestCell { get; init; } = float.MaxValue;

    public override float CellSide => Math.Min(LargestCell, base.CellSide);

    protected override bool IsHole(CrosswordLetter cell) => cell.IsOutside;

    protected override void OnPaint(Painter painter, SKSize size)
    {
        if (Cells.Length == 0)
            return;
        PaintPaper(painter);
        painter.Canvas.Save();
        ClipToGrid(painter.Canvas);
        for (var cell = 0; cell < Count; cell++)
            PaintGround(painter, cell);
        for (var cell = 0; cell < Count; cell++)
            PaintLines(painter, cell);
        painter.Canvas.Restore();
        for (var cell = 0; cell < Count; cell++)
            PaintLetter(painter, cell);
    }

    private void PaintGround(Painter painter, int place)
    {
        var cell = Cells[place];
        if (cell.IsOutside || cell.IsBlock)
            return;
        var area = AreaOf(place);
        var paint = painter.Fill(cell.WaveGlow > 0.01f ? Color.Lerp(cell.Ground, Theme.Done, 0.5f * cell.WaveGlow) : cell.Ground);
        // Without smoothing, as otherwise a gap would be visible between neighbouring cells.
        paint.IsAntialias = false;
        painter.Canvas.DrawRect(area, paint);
    }

    private void PaintLines(Painter painter, int place)
    {
        if (!IsWhite(place))
            return;
        var area = AreaOf(place);
        var line = painter.Stroke(Rule, Miniature ? 2 * Line : Line);
        if (place % Columns < Columns - 1 && IsWhite(place + 1))
            painter.Canvas.DrawLine(area.Right, area.Top, area.Right, area.Bottom, line);
        if (place + Columns < Count && IsWhite(place + Columns))
            painter.Canvas.DrawLine(area.Left, area.Bottom, area.Right, area.Bottom, line);
    }

    private bool IsWhite(int place) => !Cells[place].IsOutside && !Cells[place].IsBlock;

    private void PaintLetter(Painter painter, int place)
    {
        var cell = Cells[place];
        var (area, canvas) = (AreaOf(place), painter.Canvas);
        var middle = new SKPoint(
            area.MidX,
            area.Top
                + area.Height
                    * (
                        Miniature || !HasNumbers ? 0.5f
                        : area.Height < RoomyCell ? 0.62f
                        : 0.56f
                    )
        );
        // In a codeword, the error mark of the selected number is only as large as its letter, so that the selection and the number are visible.
        var chosen = IsCode ? cell.Chosen : 0;
        var (inset, down) = (ChosenErrorInset * area.Width * chosen, (middle.Y - area.MidY) * chosen);
        ErrorSeal.Paint(
            painter,
            place,
            new(area.Left + inset, area.Top + inset + down, area.Right - inset, area.Bottom - inset + down),
            cell.ErrorAlpha,
            Theme.Wrong
        );
        if (cell.Number > 0 && !Miniature)
            painter.Write(
                Numbers.Text(cell.Number),
                new SKPoint(area.Left + 7, area.Top + 27),
                Theme.Caption,
                (cell.IsSettled ? Theme.InkSoft : Theme.Ink).Fade(1 - cell.ErrorAlpha * (1 - chosen)),
                Face.Figtree600,
                TextAlign.Left
            );
        if (place == Cursor)
            PaintCursor(painter, area, CursorCorner);
        if (cell.Opacity <= 0)
        {
            if (IsCode && Miniature && cell.Number > 0)
                painter.Write(Numbers.Text(cell.Number), area, area.Height * 0.53f, Theme.Ink, Face.Figtree600);
            return;
        }
        var ink = Color.Lerp(cell.Form == LetterForm.Printed ? Theme.Ink : GameSaveManager.InkColor, Color.White, cell.Paled).Fade(cell.Opacity);
        canvas.Save();
        canvas.Translate(middle.X, middle.Y);
        canvas.Scale((2 - cell.Arrived + cell.Swelling) * (Miniature ? MiniatureScale : 1));
        if (cell.Form == LetterForm.Written)
            LetterPaint.Written(painter, cell.PaintedLetter, default, area.Height * 0.77f, ink);
        else
            LetterPaint.Printed(painter, cell.PaintedLetter, default, area.Height * 0.58f, ink);
        canvas.Restore();
    }
}
