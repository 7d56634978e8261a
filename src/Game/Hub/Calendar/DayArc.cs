using System.Numerics;
using SkiaSharp;

namespace Gridwise.Hub;

/// <summary>Draws one puzzle as an arc of the day's large ring. Its object is centred on the arc, so that pointer and keyboard find it there.</summary>
public sealed class DayArc : Graphic, IOutlined
{
    private const float Share = 0.96f;
    private const float Thickness = 0.19f;
    private const float LineStep = 34 / 32f;
    private const float SmallestLetters = 16;
    private const float WobbleSwell = 0.1f;

    /// <summary>A white arc can't get lighter under the pointer, so it gets darker.</summary>
    public static readonly Tints Shades = Tints.Default with { Highlighted = Color.White.Shade(0.96f) };

    private PuzzleOnAPage? puzzle;
    private bool wobbles;
    private Color notBegun;
    private SKPoint middle;
    private float start;
    private float turn;
    private float ring;

    public float LetterSize { get; set; }

    public PuzzleOnAPage Puzzle => puzzle!;

    protected override float Overhang => LetterSize;

    /// <param name="isWanted">Whether the arc wobbles, as its puzzle was searched for.</param>
    /// <param name="ringWidth">How wide the whole ring is.</param>
    public void Show(PuzzleOnAPage shown, bool isWanted, int place, int count, float ringWidth, Color open)
    {
        (puzzle, wobbles, notBegun, ring) = (shown, isWanted, open, ringWidth);
        (start, turn) = (360f / count * place, 360f / count);
        var radius = ring * (1 - Thickness) / 2;
        var at = PointAt(start + turn / 2, radius);
        var reach = Vector2.Zero;
        for (var step = 0; step <= 8; step++)
            foreach (var edge in (ReadOnlySpan<float>)[ring / 2, ring * (0.5f - Thickness)])
                reach = Vector2.Max(reach, Vector2.Abs(PointAt(start + turn * step / 8, edge) - at));
        // Round to whole units, so that the edges are as sharp as those of one large ring.
        var (left, top) = (MathF.Floor(ring / 2 + at.X - reach.X), MathF.Floor(ring / 2 + at.Y - reach.Y));
        Rect.Place(left, top, MathF.Ceiling(2 * reach.X) + 1, MathF.Ceiling(2 * reach.Y) + 1);
        middle = new(ring / 2 - left, ring / 2 - top);
        Repaint();
    }

    public SKPath Outline()
    {
        var (outer, inner) = (ring / 2, ring * (0.5f - Thickness));
        var (from, sweep) = (-90 + start + turn * (1 - Share) / 2, turn * Share);
        using var arc = new SKPathBuilder();
        arc.ArcTo(new SKRect(-outer, -outer, outer, outer), from, sweep, true);
        arc.ArcTo(new SKRect(-inner, -inner, inner, inner), from + sweep, -sweep, false);
        arc.Close();
        var outline = arc.Detach();
        outline.Offset(middle.X, middle.Y);
        return outline;
    }

    protected override bool IsHit(Vector2 point, SKSize size)
    {
        var way = point - new Vector2(middle.X, middle.Y);
        if (way.Length() < ring * (0.5f - Thickness) || way.Length() > ring / 2)
            return false;
        var angle = MathF.Atan2(way.X, -way.Y) * 180 / MathF.PI;
        return (angle - start + 720) % 360 < turn;
    }

    protected override void OnFrame()
    {
        if (wobbles && HUBDay.WobbleIsDue(World))
            Repaint();
    }

    protected override void OnPaint(Painter painter, SKSize size)
    {
        var canvas = painter.Canvas;
        var thickness = ring * Thickness;
        var radius = (ring - thickness) / 2;
        canvas.Save();
        canvas.Translate(middle);
        var swell = wobbles ? 1 + WobbleSwell * HUBDay.SwellAt(Clock.Now) : 1;
        canvas.DrawArc(
            new SKRect(-radius, -radius, radius, radius),
            -90 + start + turn * (1 - Share) / 2,
            turn * Share,
            false,
            painter.Stroke(HUBDay.ColorOf(Puzzle, notBegun), thickness * swell)
        );

        // Turn the names on the lower half around, so that none is upside down.
        var angle = start + turn / 2;
        canvas.RotateDegrees(angle);
        canvas.Translate(0, -radius);
        if (angle is > 90 and < 270)
            canvas.RotateDegrees(180);
        var name = PuzzleDataManager.GetPuzzleName(Puzzle.Type);
        // Two words go on two lines. Longer names consist of short words, which read better on one line.
        var lines = name.Split(' ') is { Length: 2 } words ? words : [name];
        var length = turn * MathF.PI / 180 * radius;
        for (var line = 0; line < lines.Length; line++)
        {
            var place = new SKRect(-length / 2, -1, length / 2, 1);
            place.Offset(0, (line - (lines.Length - 1) / 2f) * LineStep * LetterSize);
            painter.Write(lines[line], place, LetterSize, Theme.Ink, Face.Figtree600, shrinkTo: SmallestLetters);
        }
        canvas.Restore();
    }

    private static Vector2 PointAt(float angle, float radius)
    {
        var (sin, cos) = MathF.SinCos(angle * MathF.PI / 180);
        return new Vector2(sin, -cos) * radius;
    }
}
