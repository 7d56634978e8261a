using Gridwise.Rules.Circuit;
using SkiaSharp;

namespace Gridwise.Puzzles.Circuit;

/// <summary>The soft glow around a path and its bulbs in one colour.
/// It is painted with gradients across the path, as blurring a whole board would be too slow.</summary>
public sealed class PathGlow(Color color)
{
    private const float Half = CircuitBoard.Drawn / 2;
    private const float Reach = 66;
    private const float BulbReach = 99;

    // The brightness from the centre outwards, in equal steps.
    private static readonly float[] path = [0.52f, 0.52f, 0.51f, 0.42f, 0.24f, 0.06f, 0];
    private static readonly float[] bulb = [0.6f, 0.6f, 0.6f, 0.58f, 0.45f, 0.14f, 0];

    /// <summary>The western half of a corner between west and north, up to the diagonal where the northern half starts.</summary>
    private static readonly SKPoint[] arm = [new(-Half, -Reach), new(-Reach, -Reach), new(0, 0), new(0, Reach), new(-Half, Reach)];

    private readonly Gradient down = Gradient.Down(Across(color));
    private readonly Gradient across = Gradient.Across(Across(color));
    private readonly Gradient around = Gradient.Round(Stops(color, path));
    private readonly Gradient aroundBulb = Gradient.Round(Stops(color, bulb));

    /// <summary>Paints the glow of one cell, around its centre.</summary>
    public void Paint(Painter painter, CellData cell, float strength)
    {
        Span<Direction> sides = [cell.InDir, cell.End ? Direction.NotSet : cell.OutDir];
        var (left, right) = (sides.Contains(Direction.West) ? -1 : 0, sides.Contains(Direction.East) ? 1 : 0);
        var (top, bottom) = (sides.Contains(Direction.North) ? -1 : 0, sides.Contains(Direction.South) ? 1 : 0);
        var (x, y) = (left + right, top + bottom);
        if (x != 0 && y != 0)
        {
            using var lying = new SKPathBuilder();
            using var standing = new SKPathBuilder();
            lying.AddPoly(Array.ConvertAll(arm, point => new SKPoint(-x * point.X, -y * point.Y)));
            standing.AddPoly(Array.ConvertAll(arm, point => new SKPoint(-x * point.Y, -y * point.X)));
            Fill(down, Reach, lying);
            Fill(across, Reach, standing);
            FillRect(around, Reach, Math.Min(0, -x) * Reach, Math.Min(0, -y) * Reach, Math.Max(0, -x) * Reach, Math.Max(0, -y) * Reach);
        }
        else if (left != 0 || right != 0)
            FillRect(down, Reach, left * Half, -Reach, right * Half, Reach);
        else if (top != 0 || bottom != 0)
            FillRect(across, Reach, -Reach, top * Half, Reach, bottom * Half);
        if (!cell.StartEnd)
            return;
        using var disc = new SKPathBuilder();
        disc.AddCircle(0, 0, BulbReach);
        Fill(aroundBulb, BulbReach, disc);

        void FillRect(Gradient gradient, float reach, float fromX, float fromY, float toX, float toY)
        {
            using var rect = new SKPathBuilder();
            rect.AddRect(new SKRect(fromX, fromY, toX, toY));
            Fill(gradient, reach, rect);
        }

        // The pieces must neither overlap nor leave gaps, so they end at whole pixels.
        void Fill(Gradient gradient, float reach, SKPathBuilder shape)
        {
            var fill = painter.Fill(gradient, new SKSize(2 * reach, 2 * reach), strength);
            fill.IsAntialias = false;
            painter.Canvas.Save();
            painter.Canvas.Translate(-reach, -reach);
            using var path = shape.Detach();
            path.Offset(reach, reach);
            painter.Canvas.DrawPath(path, fill);
            painter.Canvas.Restore();
        }
    }

    private static (float, Color)[] Across(Color color) =>
        [
            .. Stops(color, path).Reverse().Select(static stop => ((1 - stop.At) / 2, stop.Color)),
            .. Stops(color, path).Skip(1).Select(static stop => ((1 + stop.At) / 2, stop.Color)),
        ];

    private static (float At, Color Color)[] Stops(Color color, float[] strengths) =>
        [.. strengths.Select((strength, i) => (i / (strengths.Length - 1f), color.Fade(strength)))];
}
