using SkiaSharp;

namespace Gridwise.Scenes.Pieces;

/// <summary>The picture behind today's puzzles: a sun that rises over the sea.</summary>
public sealed class Morning
{
    private static readonly Gradient Shine = Gradient.Round((0.5f, Color.Bytes(255, 240, 206).Fade(0.85f)), (0.7f, Color.Bytes(206, 236, 246).Fade(0.45f)), (1, Color.Bytes(120, 200, 236).Fade(0)));

    private static readonly Color[] Water = [Color.Bytes(82, 170, 208), Color.Bytes(24, 122, 184), Color.Bytes(8, 92, 154)];

    private SKPath[] waves = [];

    public required SKSize Size { get; init; }
    public required Gradient Sky { get; init; }
    public required SKPoint Sun { get; init; }
    public required float Glow { get; init; }

    /// <summary>How many there are, where they begin, where every other one ends, and how wide they are.</summary>
    public required (int Count, float From, float Even, float Odd, float Width) Rays { get; init; }

    /// <summary>From the horizon to the shore.</summary>
    public required IReadOnlyList<string> Waves { init => waves = [.. value.Select(SKPath.ParseSvgPathData)]; }

    public void Paint(Painter painter, SKSize size)
    {
        var canvas = painter.Canvas;
        canvas.DrawRoundRect(0, 10, Size.Width, Size.Height, Theme.RadiusLarge, Theme.RadiusLarge, painter.Fill(Color.Bytes(3, 50, 90)));
        canvas.Save();
        canvas.ClipRoundRect(SKRect.Create(Size), Theme.RadiusLarge);
        canvas.DrawRect(SKRect.Create(Size), painter.Fill(Sky, Size));
        canvas.Translate(Sun.X - Glow, Sun.Y - Glow);
        canvas.DrawCircle(Glow, Glow, Glow, painter.Fill(Shine, new SKSize(2 * Glow, 2 * Glow)));
        canvas.Translate(Glow - Sun.X, Glow - Sun.Y);
        var ray = painter.Stroke(Color.Bytes(255, 226, 150), Rays.Width);
        ray.StrokeCap = SKStrokeCap.Round;
        for (var i = 0; i < Rays.Count; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * (i + 0.5f) / Rays.Count);
            var far = i % 2 == 1 ? Rays.Odd : Rays.Even;
            canvas.DrawLine(Sun.X + Rays.From * cos, Sun.Y + Rays.From * sin, Sun.X + far * cos, Sun.Y + far * sin, ray);
        }
        for (var i = 0; i < waves.Length; i++) canvas.DrawPath(waves[i], painter.Fill(Water[i]));
        canvas.Restore();
    }
}
