using Gridwise.Rules.KillerSudoku;
using SkiaSharp;

namespace Gridwise.Puzzles.Sudoku;

/// <summary>Paints the outlines of cages, cell by cell. There are fourteen pictures, which can be rotated.</summary>
public sealed class CagePictures
{
    private const float Side = SudokuBoard.cellSize;
    private const float Inset = 9;
    private const float Corner = 13;

    /// <summary>The pieces of neighbouring cells overlap by this much, to avoid gaps.</summary>
    private const float Overlap = 1;

    private readonly SKPath?[] pictures = new SKPath?[CageOutline.Styles];

    public void Paint(Painter painter, int style, int rotation, Color color, float thickness)
    {
        var canvas = painter.Canvas;
        canvas.Save();
        canvas.RotateDegrees(-rotation, Side / 2, Side / 2);
        canvas.DrawPath(pictures[style] ??= Draw(CageOutline.CodeOf(style)), painter.Stroke(color, thickness));
        canvas.Restore();
    }

    /// <summary>Draws a cell's part of the outline, corner by corner. Each is an outer corner, an inner corner, or the end of a side.</summary>
    private static SKPath Draw(int code)
    {
        using var path = new SKPathBuilder();
        // Clockwise from the left side, each side with the inner corner after it.
        (int Side, int InnerCorner)[] round =
        [
            (CageOutline.Left, CageOutline.TopLeft),
            (CageOutline.Top, CageOutline.TopRight),
            (CageOutline.Right, CageOutline.BottomRight),
            (CageOutline.Bottom, CageOutline.BottomLeft),
        ];
        for (var turn = 0; turn < 4; turn++)
        {
            bool Has(int part) => (code & part) != 0;
            var (side, inner) = round[turn];
            var (before, after) = (round[(turn + 3) % 4].Side, round[(turn + 1) % 4].Side);
            using var piece = new SKPathBuilder();
            if (Has(side))
            {
                piece.MoveTo(Inset, Has(before) ? Side - Inset - Corner : Side + Overlap);
                piece.LineTo(Inset, Has(after) ? Inset + Corner : -Overlap);
                if (Has(after))
                    piece.QuadTo(Inset, Inset, Inset + Corner, Inset);
            }
            if (Has(inner))
            {
                piece.MoveTo(Inset, -Overlap);
                piece.LineTo(Inset, 0);
                piece.QuadTo(Inset, Inset, 0, Inset);
                piece.LineTo(-Overlap, Inset);
            }
            using var drawn = piece.Detach();
            path.AddPath(drawn, SKMatrix.CreateRotationDegrees(90 * turn, Side / 2, Side / 2));
        }
        return path.Detach();
    }
}
