using SkiaSharp;

namespace Gridwise.Puzzles.NoughtsCrosses;

/// <summary>Paints the grid of noughts and crosses.</summary>
public sealed class NoughtXBoard : CellBoard<ZeroOrXCell>
{
    private static readonly Color Lit = Color.Bytes(239, 175, 74);
    private static readonly Color PrintedGround = Color.Bytes(222, 229, 243);

    /// <summary>Whether this is a miniature for a page tile.</summary>
    public bool Miniature { get; init; }

    protected override float Frame => 10;

    protected override float Gap => Miniature ? 9 : 4;

    /// <summary>The scale of the symbols for this size of the grid.</summary>
    private float LetterScale =>
        Columns <= 7 ? 1.5f
        : Columns <= 10 ? 1
        : 0.9f;

    protected override void OnPaint(Painter painter, SKSize size)
    {
        if (Cells.Length == 0)
            return;
        var canvas = painter.Canvas;
        canvas.DrawRoundRect(0, 0, size.Width, size.Height, 24, 24, painter.Fill(Theme.DeepBlue));
        for (var i = 0; i < Count; i++)
        {
            if (Cells[i].playerX == ZeroOrXCell.Hole)
                continue;
            var middle = MiddleOf(i);
            canvas.Save();
            canvas.Translate(middle.X, middle.Y);
            PaintCell(painter, Cells[i]);
            canvas.Restore();
        }
    }

    private void PaintCell(Painter painter, ZeroOrXCell cell)
    {
        var canvas = painter.Canvas;
        var ground = Color.Lerp(cell.fixedCell == ZeroOrXCell.Printed ? PrintedGround : Theme.Paper, Lit, cell.HighlightAlpha);
        if (cell.WaveGlow > 0.01f)
            ground = Color.Lerp(ground, Theme.Done, cell.WaveGlow);
        var half = CellSide / 2;
        canvas.DrawRoundRect(-half, -half, CellSide, CellSide, CellSide / 9, CellSide / 9, painter.Fill(ground));
        if (cell.ErrorAlpha > 0)
        {
            var error = half * 0.9f * (0.5f + 0.5f * cell.ErrorAlpha);
            canvas.DrawRoundRect(-error, -error, 2 * error, 2 * error, error / 2, error / 2, painter.Fill(Theme.Wrong.Fade(cell.ErrorAlpha)));
        }
        if (cell.Symbol is ZeroOrXCell.O or ZeroOrXCell.X)
            PaintSymbol(painter, cell);
    }

    private void PaintSymbol(Painter painter, ZeroOrXCell cell)
    {
        var byHand = cell.fixedCell == ZeroOrXCell.Players;
        var ink = cell.fixedCell == ZeroOrXCell.Printed ? Theme.Ink : Color.Lerp(GameSaveManager.InkColor, Color.White, cell.ErrorAlpha);
        var size = (byHand ? 104 : 74) * LetterScale * (Miniature ? 1.1f : 1);
        // A new symbol is visible from its first frame on.
        size *= (0.75f + 0.25f * cell.Shown) * (1 + 0.2f * cell.WaveGlow);
        var opacity = cell.playerX == ZeroOrXCell.Blank ? cell.Shown : 0.5f + 0.5f * cell.Shown;
        NoughtXSigns.Paint(
            painter,
            cell.Symbol == ZeroOrXCell.X,
            byHand,
            size,
            byHand
                ? Miniature
                    ? 15
                    : 12
                : 24,
            ink.Fade(opacity)
        );
    }
}
