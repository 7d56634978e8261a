using Gridwise.Rules.Circuit;
using SkiaSharp;

namespace Gridwise.Games.Circuit;

/// <summary>The soft light around a path and its bulbs, in one color. It is a gradient across the path: to blur a whole board would take too long.</summary>
public sealed class PathGlow(Color color) : IDisposable
{
    private const float Half = CircuitBoard.Drawn / 2, Reach = 66, BulbReach = 99;

    // How bright it is from the middle outwards, in equal steps.
    private static readonly float[] path = [0.52f, 0.52f, 0.51f, 0.42f, 0.24f, 0.06f, 0], bulb = [0.6f, 0.6f, 0.6f, 0.58f, 0.45f, 0.14f, 0];

    // The half of a corner that leads to the west, up to where the half that leads to the north is nearer.
    private static readonly SKPath Arm = SKPath.ParseSvgPathData($"M-{Half} -{Reach}H-{Reach}L0 0V{Reach}H-{Half}z");

    private readonly SKShader across = SKShader.CreateLinearGradient(new(0, -Reach), new(0, Reach), [.. Stops(color, path).Reverse(), .. Stops(color, path).Skip(1)], null, SKShaderTileMode.Clamp);
    private readonly SKShader around = SKShader.CreateRadialGradient(default, Reach, [.. Stops(color, path)], null, SKShaderTileMode.Clamp);
    private readonly SKShader aroundBulb = SKShader.CreateRadialGradient(default, BulbReach, [.. Stops(color, bulb)], null, SKShaderTileMode.Clamp);

    public void Dispose()
    {
        across.Dispose();
        around.Dispose();
        aroundBulb.Dispose();
    }

    /// <summary>Paints what belongs to a cell, about its middle.</summary>
    public void Paint(Painter painter, CellData cell, float strength)
    {
        var canvas = painter.Canvas;
        var (first, second) = (cell.InDir, cell.End ? Direction.NotSet : cell.OutDir);
        if (first == Direction.NotSet || first == Next(second)) (first, second) = (second, first);
        canvas.Save();
        // From here on the piece leads to the west, and on to the east, to the north or nowhere.
        canvas.RotateDegrees((int)first % 4 * 90);
        if (second != Next(first)) canvas.DrawRect(new SKRect(-Half, -Reach, second == Direction.NotSet ? 0 : Half, Reach), Fill(across));
        else
        {
            canvas.DrawPath(Arm, Fill(across));
            canvas.DrawRect(new SKRect(0, 0, Reach, Reach), Fill(around));
            canvas.RotateDegrees(90);
            canvas.Scale(1, -1);
            canvas.DrawPath(Arm, Fill(across));
        }
        canvas.Restore();
        if (cell.StartEnd) canvas.DrawCircle(0, 0, BulbReach, Fill(aroundBulb));

        // Pieces must neither overlap nor leave a seam, so they end on whole pixels.
        SKPaint Fill(SKShader shader)
        {
            var fill = painter.Fill(Color.White.Fade(strength));
            (fill.Shader, fill.IsAntialias) = (shader, false);
            return fill;
        }

        // Clockwise.
        static Direction Next(Direction side) => side == Direction.NotSet ? side : (Direction)((int)side % 4 + 1);
    }

    private static IEnumerable<SKColor> Stops(Color color, float[] strengths) => strengths.Select(strength => color.Fade(strength).ToSkia());
}
