/*
 * Rasterises a drawing at ten pixels per cell and gives each cell the colour that covers it best.
 * Reduce tries twelve placements on the board; for each, Paint renders the pixels and Squares
 * turns them into cells, together with a measure of how unmixed they are. That measure plus a
 * bonus for symmetry and minus a small penalty for shrinking decides which placement wins. In the
 * cells, 0 is empty and n stands for colour n - 1 of the list.
 */
using SkiaSharp;

namespace Gridwise.Pictures;

/// <summary>Converts a drawing to a board of cells in a few clear colours.</summary>
public static class Reduction
{
    private const int Fine = 10;

    /// <summary>The weight of empty pixels. It is below 1, so that thin parts such as legs and stems don't disappear.</summary>
    private const double EmptyWeight = 0.85;

    public static Board Reduce(FlatDrawing drawing, int side)
    {
        var bounds = drawing.Bounds;
        // Stretch drawings that are nearly square to fill the board.
        double wide = bounds.Width;
        double high = bounds.Height;
        double longer = Math.Max(wide, high);
        // The longer side fills the board, and the shorter one is stretched by up to 15 percent.
        // With side 15, a 20 by 18 drawing gets 15 by 15, as 13.5 * 1.15 is cut off at 15, and a
        // 20 by 10 drawing gets 15 by 8.625.
        var columns = Math.Min(side, side * wide / longer * 1.15);
        var rows = Math.Min(side, side * high / longer * 1.15);
        if (columns > side - 0.8)
            columns = side;
        if (rows > side - 0.8)
            rows = side;

        Board? best = null;
        var bestScore = double.MinValue;
        // Try several positions and sizes, and use the one with the clearest cells, as the drawing's own grid is usually different.
        foreach (var shrink in (double[])[0, 0.5, 1])
        {
            foreach (var across in (double[])[0, 0.5])
            {
                foreach (var down in (double[])[0, 0.5])
                {
                    double width = columns - shrink;
                    double height = rows - shrink;
                    // The half-cell shift needs free room, so a drawing that fills the board at
                    // full size is not shifted.
                    double left = Math.Floor((side - width) / 2) + (shrink > 0 || columns < side ? across : 0);
                    double top = Math.Floor((side - height) / 2) + (shrink > 0 || rows < side ? down : 0);
                    if (left + width > side + 0.01)
                        left = side - width;
                    if (top + height > side + 0.01)
                        top = side - height;
                    var pixels = Paint(
                        drawing,
                        side,
                        SKMatrix
                            .CreateTranslation(-bounds.Left, -bounds.Top)
                            .PostConcat(SKMatrix.CreateScale((float)(width / wide), (float)(height / high)))
                            .PostConcat(SKMatrix.CreateTranslation((float)left, (float)top))
                    );
                    var board = Squares(pixels, side, out var clean);
                    var score = clean + Symmetry.Of(board.Cells) * 0.08 - shrink * 0.015;
                    // On a tie the earlier placement stays, which favours the larger size and the
                    // smaller shift.
                    if (score <= bestScore)
                        continue;
                    (best, bestScore) = (board, score);
                }
            }
        }
        return best!;
    }

    private static SKColor[,] Paint(FlatDrawing drawing, int side, SKMatrix matrix)
    {
        var size = side * Fine;
        using var bitmap = new SKBitmap(size, size, SKColorType.Rgba8888, SKAlphaType.Premul);
        using var canvas = new SKCanvas(bitmap);
        canvas.Clear(SKColors.Transparent);
        canvas.Scale(Fine);
        canvas.Concat(matrix);
        drawing.Draw(canvas);
        canvas.Flush();
        var pixels = new SKColor[size, size];
        var all = bitmap.Pixels;
        // The bitmap lists its pixels row by row: with size 150, index 307 is row 2, column 7.
        for (var i = 0; i < all.Length; i++)
            pixels[i / size, i % size] = all[i];
        return pixels;
    }

    private static Board Squares(SKColor[,] pixels, int side, out double clean)
    {
        var groups = ColorGroups.Of(
            pixels,
            side <= 10 ? 4
                : side <= 15 ? 5
                : 6,
            Fine * Fine
        );
        var cells = new byte[side, side];
        var weights = new double[groups.Colors.Count + 1];
        clean = 0;
        for (var row = 0; row < side; row++)
        {
            for (var column = 0; column < side; column++)
            {
                Array.Clear(weights);
                for (var y = 0; y < Fine; y++)
                {
                    for (var x = 0; x < Fine; x++)
                    {
                        var color = pixels[row * Fine + y, column * Fine + x];
                        if (color.Alpha < 128)
                            weights[0] += EmptyWeight;
                        else
                            weights[groups.Of(color)] += groups.Weight(color);
                    }
                }
                // First decide whether the cell is filled, and then choose its colour.
                var drawn = weights.Sum() - weights[0];
                // If the colours have weight 1, 46 drawn pixels beat 54 empty ones, as 54 * 0.85
                // is 45.9. A tie leaves the cell empty.
                if (drawn > weights[0])
                {
                    // Empty may still outweigh each single colour, for example 34 against 30 and
                    // 30, so it is cleared before the maximum is sought.
                    weights[0] = 0;
                    cells[row, column] = (byte)Array.IndexOf(weights, weights.Max());
                }
                // Adds the winner's share of the cell: 80 pixels of weight 1 give 0.8, and a
                // completely empty cell gives 0.85.
                clean += (drawn > weights[0] ? weights.Max() : weights[0]) / (Fine * Fine);
            }
        }
        clean /= side * side;
        return new Board(cells, groups.Colors).WithoutUnusedColors();
    }
}
