using Gridwise.Puzzles.Letters;
using SkiaSharp;

namespace Gridwise.Puzzles.LinkWords;

/// <summary>Paints the cells of linked words.</summary>
public sealed class LinkWordsBoard : CellBoard<LinkWordsCell>
{
    private const float LargestSquare = 140;
    private const float Corner = 20;
    private const float Rim = 4;
    private const float Depth = 6;
    private const float ShadowBlur = 24;
    private const float ShadowDrop = 10;

    private static readonly Color Open = Color.Bytes(255, 239, 215);
    private static readonly Color Waiting = Color.Bytes(255, 225, 176);
    private static readonly Color SquareRim = Color.Bytes(222, 192, 146);
    private static readonly Color ChosenRim = Color.Bytes(214, 134, 16);
    private static readonly Color Correct = Color.Bytes(157, 215, 101);
    private static readonly Color CorrectRim = Color.Bytes(85, 146, 30);

    /// <summary>Whether this is a miniature for a page tile.</summary>
    public bool Miniature { get; init; }

    public override float CellSide => MathF.Floor(Math.Min(LargestSquare, base.CellSide));

    protected override float Gap => 10;

    protected override float Overhang => Miniature ? 0 : ShadowBlur + ShadowDrop;

    public LinkWordsCell Square(int cell) => Cells[cell];

    public void Lay(PuzzleData_LinkWords model) =>
        Show([.. Enumerable.Range(0, model.Width * model.Height).Select(static _ => new LinkWordsCell())], model.Width, model.Height);

    /// <summary>Updates all cells from the puzzle.</summary>
    public void ShowLetters(PuzzleData_LinkWords model, bool animate)
    {
        for (var cell = 0; cell < Count; cell++)
        {
            var form =
                model.IsPrinted(cell) ? LetterForm.Printed
                : model.IsLocked(cell) ? LetterForm.Revealed
                : LetterForm.Written;
            Cells[cell].SetLetter(char.ToUpperInvariant(model.GetCell(cell)), form, animate);
            Cells[cell].LockCorrect(model.IsInCorrectWord(cell), animate);
        }
        Repaint();
    }

    protected override void OnPaint(Painter painter, SKSize size)
    {
        if (Cells.Length == 0)
            return;
        if (!Miniature)
            PaintShadows(painter);
        for (var cell = 0; cell < Count; cell++)
            if (Cells[cell].Letter != 0)
                PaintSquare(painter, cell);
        if (Cursor >= 0)
            PaintCursor(painter, AreaOf(Cursor), Corner);
    }

    private void PaintShadows(Painter painter)
    {
        for (var cell = 0; cell < Count; cell++)
        {
            if (Cells[cell].Letter == 0)
                continue;
            var area = AreaOf(cell);
            painter.DrawShadow(SKRect.Create(area.Left, area.Top + ShadowDrop, area.Width, area.Height), Corner, ShadowBlur, Theme.PaperShadow);
            painter.Canvas.DrawRoundRect(area.Left, area.Top + Depth, area.Width, area.Height, Corner, Corner, painter.Fill(Theme.PaperEdge));
        }
    }

    private void PaintSquare(Painter painter, int place)
    {
        var (cell, canvas, side) = (Cells[place], painter.Canvas, CellSide);
        var middle = MiddleOf(place);
        canvas.Save();
        canvas.Translate(middle.X, middle.Y);
        canvas.RotateDegrees(-360 * cell.Turn);
        canvas.Scale(cell.Scale);
        var area = SKRect.Create(-side / 2, -side / 2, side, side);
        canvas.DrawRoundRect(area, Corner, Corner, painter.Fill(Blend(cell, SquareRim, ChosenRim, CorrectRim)));
        canvas.DrawRoundRect(
            SKRect.Inflate(area, -Rim, -Rim),
            Corner - Rim,
            Corner - Rim,
            painter.Fill(Blend(cell, cell.Waits ? Waiting : Open, Theme.Chosen, Correct))
        );
        ErrorSeal.Paint(painter, place, area, cell.Error, Theme.Wrong);
        PaintLetter(painter, cell, side);
        canvas.Restore();
    }

    private static void PaintLetter(Painter painter, LinkWordsCell cell, float side)
    {
        if (cell.Letter == PuzzleData_LinkWords.Open || cell.Arrived <= 0)
            return;
        var own = cell.Form == LetterForm.Printed ? Theme.Ink : GameSaveManager.InkColor;
        var ink = Color.Lerp(Color.Lerp(own, Theme.Ink, cell.Correct), Color.White, cell.Error).Fade(cell.Arrived);
        if (cell.Form == LetterForm.Written)
            LetterPaint.Written(painter, cell.Letter, default, side * 0.82f * cell.LetterScale, ink);
        else
            LetterPaint.Printed(painter, cell.Letter, default, side * 0.62f * cell.LetterScale, ink);
    }

    private static Color Blend(LinkWordsCell cell, Color open, Color chosen, Color correct) =>
        Color.Lerp(Color.Lerp(open, chosen, cell.Selected), correct, cell.Correct);
}
