using SkiaSharp;

namespace Gridwise.Wallet;

/// <summary>The badge for a level of an achievement. The first ten levels differ in metal, rays and stars; all higher ones share a badge with their
/// number.</summary>
public sealed class LevelBadge : Graphic
{
    /// <summary>The highest level that has its own badge.</summary>
    public const int Highest = 10;

    private const int Rays = 16;
    private const int LevelsOfAMetal = 3;
    private const float Beyond = 20;
    private const float Reach = 100;
    private const float Medal = 84;
    private const float SignSide = 88;
    private const float StarRadius = 19;
    private const float StarEdge = 8;
    private const float Arc = 32;

    private static readonly Metal[] Metals =
    [
        Metal.Bronze,
        Metal.Silver,
        Metal.Gold,
        Metal.Stone(Color.Bytes(150, 108, 214), Color.Bytes(92, 52, 164)),
        Metal.Platinum,
    ];
    private static readonly Color[] Ribbons =
    [
        Color.Bytes(52, 132, 92),
        Theme.Action,
        Color.Bytes(200, 58, 74),
        Color.Bytes(122, 74, 192),
        Color.Bytes(122, 74, 192),
    ];
    private static readonly SKPath Ribbon = SKPath.ParseSvgPathData("M-46 30L-64 104L-36 92L-18 112L-4 44ZM46 30L64 104L36 92L18 112L4 44Z");
    private static readonly SKPath Star = DrawStar();
    private static readonly SKPath ShortRays = DrawRays(98);
    private static readonly SKPath LongRays = DrawRays(108);

    /// <summary>Many equal badges are visible at once, so each kind is painted only once.</summary>
    private static readonly WorldLocal<Dictionary<int, CachedDrawing>> Painted = new(static () => []);

    private int level = 1;
    private string sign = "";

    public int Level
    {
        get => level;
        set => Set(ref level, value);
    }

    /// <summary>The icon for what the achievement counts.</summary>
    public string Sign
    {
        get => sign;
        set => Set(ref sign, value);
    }

    /// <summary>The colour of the level's name: from white for the first to gold for the highest.</summary>
    public static Color TintOf(int level) => level > Highest ? Color.White : new Color(1, 1 - 39 / 255f * (level - 1) / Highest, 1 - (level - 1f) / Highest, 1);

    protected override float Overhang => Beyond;

    protected override void OnPaint(Painter painter, SKSize size)
    {
        var canvas = painter.Canvas;
        if (!Painted.Value.TryGetValue(level, out var badge))
        {
            var shown = level;
            Painted.Value[level] = badge = new CachedDrawing(new SKRect(-Reach - Beyond, -Reach - Beyond, Reach + Beyond, Reach + Beyond), still =>
                Paint(still, shown)
            );
        }
        canvas.Save();
        canvas.Translate(size.Width / 2, size.Height / 2);
        canvas.Scale(size.Width / 2 / Reach);
        badge.Draw(painter, alpha: Color.A);
        if (sign.Length > 0)
            World
                .Pictures[sign]
                .Drawing?.Paint(
                    painter,
                    new SKRect(-SignSide / 2, -SignSide / 2, SignSide / 2, SignSide / 2),
                    Metals[MetalOf(level)].Ink.Fade(Color.A),
                    alpha: Color.A
                );
        canvas.Restore();
    }

    private static void Paint(Painter painter, int level)
    {
        var metal = MetalOf(level);
        painter.Canvas.DrawPath(Ribbon, painter.Fill(Ribbons[metal]));
        if (metal > 0)
            painter.Canvas.DrawPath(metal == 1 ? ShortRays : LongRays, painter.Fill(Metals[metal].Line));
        Rosette.Paint(painter, 0, 0, Medal, 1, Metals[metal]);
        if (level >= Highest)
            PaintStar(painter, level, 0, level > Highest ? 1.9f : 1.6f);
        else
        {
            var stars = (level - 1) % LevelsOfAMetal + 1;
            for (var i = 0; i < stars; i++)
                PaintStar(painter, level, Arc * (i - (stars - 1) / 2f), 1);
        }
    }

    private static int MetalOf(int level) => level > Highest ? Metals.Length - 1 : (level - 1) / LevelsOfAMetal;

    /// <summary>Paints a star on the upper edge, at this angle in degrees from its middle.</summary>
    private static void PaintStar(Painter painter, int level, float angle, float scale)
    {
        var canvas = painter.Canvas;
        canvas.Save();
        canvas.RotateDegrees(angle);
        canvas.Translate(0, -Medal + 6);
        canvas.Scale(scale);
        canvas.DrawPath(Star, painter.Stroke(Metals[MetalOf(level)].Ink, StarEdge / scale));
        canvas.DrawPath(Star, painter.Fill(TintOf(level)));
        if (level > Highest)
            painter.Write(
                $"+{level - Highest}",
                new SKRect(-StarRadius, 1 - StarRadius, StarRadius, StarRadius + 1),
                level < Highest + 10 ? 16 : 13,
                Metals[^1].Ink,
                Face.Figtree700
            );
        canvas.Restore();
    }

    private static SKPath DrawStar() => Draw(5, StarRadius, StarRadius * 0.54f);

    private static SKPath DrawRays(float length) => Draw(Rays, length, Medal - 8);

    private static SKPath Draw(int points, float outer, float inner)
    {
        using var shape = new SKPathBuilder();
        for (var i = 0; i < 2 * points; i++)
        {
            var ((sin, cos), radius) = (MathF.SinCos(MathF.PI * i / points), i % 2 == 0 ? outer : inner);
            var corner = new SKPoint(radius * sin, -radius * cos);
            if (i == 0)
                shape.MoveTo(corner);
            else
                shape.LineTo(corner);
        }
        shape.Close();
        return shape.Detach();
    }
}
