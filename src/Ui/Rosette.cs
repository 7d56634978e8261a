using SkiaSharp;

namespace Gridwise.Ui;

/// <summary>A medal for something completed, with a scalloped rim. It is golden unless another metal is given.</summary>
public sealed class Rosette : Graphic
{
    private const int Scallops = 20;
    private const float Radius = 100;

    private static readonly SKPath Rim = DrawRim();

    private Metal metal = Metal.Gold;

    public Metal Metal
    {
        get => metal;
        set => Set(ref metal, value);
    }

    /// <summary>Paints a medal around a point.</summary>
    public static void Paint(Painter painter, float x, float y, float radius, float alpha = 1, Metal? metal = null)
    {
        metal ??= Metal.Gold;
        var canvas = painter.Canvas;
        canvas.Save();
        canvas.Translate(x - radius, y - radius);
        canvas.Scale(radius / Radius);
        canvas.DrawPath(Rim, painter.Fill(metal.Rim, new SKSize(2 * Radius, 2 * Radius), alpha));
        canvas.DrawCircle(Radius, Radius, Radius * 0.76f, painter.Fill(metal.Face, new SKSize(2 * Radius, 2 * Radius), alpha));
        canvas.DrawCircle(Radius, Radius, Radius * 0.76f, painter.Stroke(metal.Line.Fade(alpha), 3));
        canvas.Restore();
    }

    protected override void OnPaint(Painter painter, SKSize size) =>
        Paint(painter, size.Width / 2, size.Height / 2, Math.Min(size.Width, size.Height) / 2, Color.A, metal);

    private static SKPath DrawRim()
    {
        using var rim = new SKPathBuilder();
        var bow = new SKPoint(Radius * 0.165f, Radius * 0.165f);
        for (var i = 0; i <= Scallops; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * i / Scallops);
            var at = new SKPoint(Radius + (Radius - 5) * cos, Radius + (Radius - 5) * sin);
            if (i == 0)
                rim.MoveTo(at);
            else
                rim.ArcTo(bow, 0, SKPathArcSize.Small, SKPathDirection.Clockwise, at);
        }
        rim.Close();
        return rim.Detach();
    }
}
