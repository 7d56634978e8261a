/*
 * Paints a square grid of signs and translates between points on the board and cell numbers. Show
 * takes the cells and the side and asks for a repaint; OnPaint then goes through the cells and
 * hands each one that isn't a hole to PaintCell, which lays ground, error mark and sign over one
 * another. Cells are numbered y * side + x from the top left. The measures are worked out anew
 * from the width of Rect, so painting, CellAt and MiddleOf agree on where a cell lies.
 */
using System.Numerics;
using SkiaSharp;

namespace Gridwise.Games.NoughtsCrosses;

/// <summary>The grid of noughts and crosses, painted as one.</summary>
public sealed class NoughtXBoard : BoardGraphic<ZeroOrXCell>
{
    private const float Margin = 10;

    private static readonly Color Lit = Color.Bytes(239, 175, 74), PrintedGround = Color.Bytes(222, 229, 243);

    private int side = 6;

    /// <summary>Drawn small for a tile.</summary>
    public bool Miniature { get; init; }

    private float Spacing => Miniature ? 9 : 4;

    /// <summary>The side of a cell.</summary>
    public float CellSide => MathF.Floor((Rect.Width - 2 * Margin - Spacing * (side - 1)) / side + 0.5f);

    /// <summary>How large the signs stand, by the size of the grid.</summary>
    private float LetterScale => side <= 7 ? 1.5f : side <= 10 ? 1 : 0.9f;

    /// <summary>
    /// Centres the grid after CellSide was rounded, so it can differ from Margin. With a width of
    /// 703, a side of 6 and a spacing of 4, cells are 111 wide, the grid 686, and the padding is 8.
    /// </summary>
    private float Padding => MathF.Floor((Rect.Width - ((CellSide + Spacing) * side - Spacing)) / 2);

    /// <summary>
    /// OnPaint reads cellsAside * cellsAside entries, so the array must hold that many unless it is
    /// empty.
    /// </summary>
    public void Show(ZeroOrXCell[] shown, int cellsAside)
    {
        (Parts, side) = (shown, cellsAside);
        Repaint();
    }

    /// <summary>The cell at a point of the board, from its top left corner; -1 beside the grid.</summary>
    public int CellAt(Vector2 point)
    {
        // Dividing by the whole pitch counts the gap right of a cell and below it as part of that
        // cell.
        var pitch = CellSide + Spacing;
        // Floor comes before the cast because a cast alone cuts towards zero: -0.3 would become
        // column 0 instead of -1, and a point beside the grid would hit a cell.
        var (x, y) = ((int)MathF.Floor((point.X - Padding) / pitch), (int)MathF.Floor((point.Y - Padding) / pitch));
        return x >= 0 && x < side && y >= 0 && y < side ? y * side + x : -1;
    }

    /// <summary>The middle of a cell, from the board's top left corner.</summary>
    public Vector2 MiddleOf(int cell) => new Vector2(cell % side, cell / side) * (CellSide + Spacing) + new Vector2(Padding + CellSide / 2);

    protected override void OnPaint(Painter painter, SKSize size)
    {
        if (Parts.Length == 0) return;
        var canvas = painter.Canvas;
        canvas.DrawRoundRect(0, 0, size.Width, size.Height, 24, 24, painter.Fill(Theme.DeepBlue));
        for (var i = 0; i < side * side; i++)
        {
            // A hole is left out, so the board's own ground shows there.
            if (Parts[i].playerX == ZeroOrXCell.Hole) continue;
            var middle = MiddleOf(i);
            canvas.Save();
            // Moves the origin to the cell's middle, around which PaintCell draws; Restore takes
            // this back before the next cell.
            canvas.Translate(middle.X, middle.Y);
            PaintCell(painter, Parts[i]);
            canvas.Restore();
        }
    }

    private void PaintCell(Painter painter, ZeroOrXCell cell)
    {
        var canvas = painter.Canvas;
        var ground = Color.Lerp(cell.fixedCell == ZeroOrXCell.Printed ? PrintedGround : Theme.Paper, Lit, cell.HighlightAlpha);
        if (cell.WaveGlow > 0.01f) ground = Color.Lerp(ground, Theme.Done, cell.WaveGlow);
        var half = CellSide / 2;
        canvas.DrawRoundRect(-half, -half, CellSide, CellSide, CellSide / 9, CellSide / 9, painter.Fill(ground));
        if (cell.ErrorAlpha > 0)
        {
            // The mark grows with its opacity, from 45 % of the cell's side when faint to 90 % at
            // full strength.
            var error = half * 0.9f * (0.5f + 0.5f * cell.ErrorAlpha);
            canvas.DrawRoundRect(-error, -error, 2 * error, 2 * error, error / 2, error / 2, painter.Fill(Theme.Wrong.Fade(cell.ErrorAlpha)));
        }
        if (cell.Symbol is ZeroOrXCell.O or ZeroOrXCell.X) PaintSymbol(painter, cell);
    }

    private void PaintSymbol(Painter painter, ZeroOrXCell cell)
    {
        var byHand = cell.fixedCell == ZeroOrXCell.Players;
        // Printed signs keep their ink; others turn white as the error mark appears behind them.
        var ink = cell.fixedCell == ZeroOrXCell.Printed ? Theme.Ink : Color.Lerp(GameSaveManager.InkColor, Color.White, cell.ErrorAlpha);
        var size = (byHand ? 104 : 74) * LetterScale * (Miniature ? 1.1f : 1);
        // It can be seen from its first frame on.
        size *= (0.75f + 0.25f * cell.Shown) * (1 + 0.2f * cell.WaveGlow);
        // While playerX is blank the sign fades in from nothing; otherwise it starts at half
        // opacity.
        var opacity = cell.playerX == ZeroOrXCell.Blank ? cell.Shown : 0.5f + 0.5f * cell.Shown;
        NoughtXSigns.Paint(painter, cell.Symbol == ZeroOrXCell.X, byHand, size, byHand ? Miniature ? 15 : 12 : 24, ink.Fade(opacity));
    }
}
