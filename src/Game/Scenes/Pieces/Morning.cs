using SkiaSharp;

namespace Gridwise.Scenes.Pieces;

/// <summary>Paints the background of today's puzzles: the sun rising above the sea, or above snowy hills at Christmas.</summary>
public sealed class Morning
{
    private static readonly Gradient Shine = Gradient.Round(
        (0.5f, Color.Bytes(255, 240, 206).Fade(0.85f)),
        (0.7f, Color.Bytes(206, 236, 246).Fade(0.45f)),
        (1, Color.Bytes(120, 200, 236).Fade(0))
    );

    private static readonly Color[] Water = [Color.Bytes(82, 170, 208), Color.Bytes(24, 122, 184), Color.Bytes(8, 92, 154)];

    /// <summary>The shore keeps its dark colour, as there is text on it.</summary>
    private static readonly Color[] Snow = [Color.Bytes(206, 226, 243), Color.Bytes(246, 250, 254), Water[2]];

    /// <summary>The positions of the firs on the middle hill, as shares of its width, and their heights.</summary>
    private static readonly (float At, float Height)[] Firs =
    [
        (0.035f, 0.13f),
        (0.075f, 0.09f),
        (0.57f, 0.08f),
        (0.605f, 0.12f),
        (0.94f, 0.16f),
        (0.975f, 0.1f),
    ];

    private SKPath[] waves = [];

    public required SKSize Size { get; init; }
    public required Gradient Sky { get; init; }
    public required SKPoint Sun { get; init; }
    public required float Glow { get; init; }

    /// <summary>The number of rays, the radius at which they begin, those at which even and odd ones end, and their width.</summary>
    public required (int Count, float From, float Even, float Odd, float Width) Rays { get; init; }

    /// <summary>The areas with text, where no snow falls.</summary>
    public IReadOnlyList<SKRect> Words { get; init; } = [];

    /// <summary>The waves from the horizon to the shore.</summary>
    public required IReadOnlyList<string> Waves
    {
        init => waves = [.. value.Select(SKPath.ParseSvgPathData)];
    }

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
        var isChristmas = GameSaveManager.TimeNow() is { Month: 12, Day: 25 or 26 };
        if (isChristmas)
            DrawFlakes(painter);
        for (var i = 0; i < waves.Length; i++)
        {
            if (isChristmas && i == 1)
                DrawFirs(painter, waves[i]);
            canvas.DrawPath(waves[i], painter.Fill(isChristmas ? Snow[i] : Water[i]));
        }
        canvas.Restore();
    }

    /// <summary>Draws the snowflakes. They are distributed evenly, and stay in place from frame to frame.</summary>
    private void DrawFlakes(Painter painter)
    {
        const int count = 70;
        var flake = painter.Fill(Color.White.Fade(0.85f));
        for (var i = 1; i <= count; i++)
        {
            var (x, y) = (i * 0.618034f % 1 * Size.Width, i * 0.754878f % 1 * Size.Height);
            if (!Words.Any(words => words.Contains(x, y)))
                painter.Canvas.DrawCircle(x, y, 3 + i % 3 * 1.5f, flake);
        }
    }

    private void DrawFirs(Painter painter, SKPath hill)
    {
        const int branches = 3;
        var green = painter.Fill(Color.Bytes(22, 96, 92));
        using var firs = new SKPathBuilder();
        foreach (var (at, share) in Firs)
        {
            var (x, height, ground) = (at * Size.Width, share * Size.Height, 0f);
            while (ground < Size.Height && !hill.Contains(x, ground))
                ground += 2;
            for (var branch = 0; branch < branches; branch++)
            {
                var (top, foot, half) = (
                    ground - height * (branches - branch) / branches * 1.1f,
                    ground - height * (branches - 1 - branch) / branches * 0.9f,
                    height * (0.14f + 0.07f * branch)
                );
                firs.AddPoly([new(x, top), new(x + half, foot), new(x - half, foot)], true);
            }
        }
        using var drawn = firs.Detach();
        painter.Canvas.DrawPath(drawn, green);
    }
}
