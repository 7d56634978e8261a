using Gridwise.Puzzles.Letters;
using SkiaSharp;

namespace Gridwise.Puzzles.WordSearch;

/// <summary>The base class of boards with letters, which have no lines between the cells. What the player draws is painted below the letters.</summary>
public abstract class LetterBoard : CellBoard<WordsearchLetter>
{
    private const float LetterShare = 0.55f;
    private const float LargestLetter = 76;
    private const float MarkSize = 1.35f;
    private const float MarkCorner = 14;
    private const float CursorCorner = 14;

    /// <summary>Whether this is a miniature for a page tile.</summary>
    public bool Miniature { get; init; }

    public override float CellSide => MathF.Floor(base.CellSide);

    /// <summary>The size of a miniature's letters relative to the cells.</summary>
    protected virtual float MiniatureShare => 0.69f;

    private float LetterSize => Miniature ? CellSide * MiniatureShare : Math.Min(LargestLetter, CellSide * LetterShare);

    protected override void OnPaint(Painter painter, SKSize size)
    {
        if (Cells.Length == 0)
            return;
        PaintDrawn(painter);
        var (letterSize, mark) = (LetterSize, MarkSize * LetterSize);
        for (var cell = 0; cell < Count; cell++)
        {
            var (letter, middle) = (Cells[cell], MiddleOf(cell));
            if (letter.Blank)
                continue;
            if (letter.IsStart)
                painter.Canvas.DrawRoundRect(
                    SKRect.Create(middle.X - mark / 2, middle.Y - mark / 2, mark, mark),
                    MarkCorner,
                    MarkCorner,
                    painter.Fill(Theme.Ink)
                );
            if (letter.Swelling < 0.01f)
            {
                LetterPaint.Printed(painter, letter.Letter, new(middle.X, middle.Y), letterSize, letter.Color);
                continue;
            }
            painter.Canvas.Save();
            painter.Canvas.Translate(middle.X, middle.Y);
            painter.Canvas.Scale(1 + letter.Swelling);
            LetterPaint.Printed(painter, letter.Letter, default, letterSize, letter.Color);
            painter.Canvas.Restore();
        }
        if (Cursor >= 0)
            PaintCursor(painter, AreaOf(Cursor), CursorCorner);
    }

    /// <summary>Paints everything below the letters.</summary>
    protected abstract void PaintDrawn(Painter painter);
}
