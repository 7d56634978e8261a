/*
 * Strokes a path through a list of points, with a wider stroke beneath it as the outline. Points
 * are kept relative to the pivot with y upwards, while painting and hit tests use the top left
 * corner with y downwards, so `OnPaint` and `IsHit` convert between the two. The path is built at
 * the first painting after `SetPoints` has changed the points.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>A line through several points, with round joins and ends, and optionally an outline.</summary>
public sealed class Polyline : Graphic
{
    private readonly List<Vector2> points = [];
    private float thickness = 4;
    private float outline;
    private Color outlineColor = Color.Black;
    /// <summary>
    /// Depends on the points alone. Widths and colours come from the paint, so changing them keeps
    /// the path.
    /// </summary>
    private SKPath? path;

    public float Thickness
    {
        get => thickness;
        set => Set(ref thickness, value);
    }

    /// <summary>The width of the outline on either side.</summary>
    public float Outline
    {
        get => outline;
        set => Set(ref outline, value);
    }

    public Color OutlineColor
    {
        get => outlineColor;
        set => Set(ref outlineColor, value);
    }

    /// <summary>Sets the points, relative to the rectangle's pivot, y upwards.</summary>
    public void SetPoints(params ReadOnlySpan<Vector2> values)
    {
        if (values.SequenceEqual(CollectionsMarshal.AsSpan(points)))
            return;
        points.Clear();
        points.AddRange(values);
        path?.Dispose();
        path = null;
        Repaint();
    }

    /// <summary>
    /// Takes the point farthest outside the rectangle, then adds the stroke's half width and the
    /// outline. A point 10 outside with thickness 4 and outline 1 gives 13; with all points inside,
    /// only the 3 remain.
    /// </summary>
    protected internal override float Overhang
    {
        get
        {
            var reach = Vector2.Zero;
            foreach (var point in points)
                reach = Vector2.Max(reach, Vector2.Max(Rect.LocalMin - point, point - Rect.LocalMax));
            return Math.Max(reach.X, reach.Y) + thickness / 2 + outline;
        }
    }

    protected internal override bool IsHit(Vector2 point, SKSize size)
    {
        var at = new Vector2(point.X + Rect.LocalMin.X, Rect.LocalMax.Y - point.Y);
        for (var i = 1; i < points.Count; i++)
        {
            var line = points[i] - points[i - 1];
            // The nearest place on the segment, as a fraction of its length. For a line of (10, 0)
            // and an offset of (4, 3), it is 40 / 100 = 0.4, at a distance of 3. Two equal points
            // would divide zero by zero, so they use 0.
            var share = line == default ? 0 : Math.Clamp(Vector2.Dot(at - points[i - 1], line) / line.LengthSquared(), 0, 1);
            if (Vector2.Distance(at, points[i - 1] + line * share) <= thickness / 2)
                return true;
        }
        return false;
    }

    protected internal override void OnPaint(Painter painter, SKSize size)
    {
        if (points.Count == 0)
            return;
        path ??= MakePath();
        var canvas = painter.Canvas;
        canvas.Save();
        // Moves the origin from the top left corner to the pivot, to which the path's points
        // refer.
        canvas.Translate(-Rect.LocalMin.X, Rect.LocalMax.Y);
        // Has to come first: the line then covers its middle and leaves the outline's width
        // visible on either side.
        if (outline > 0)
            canvas.DrawPath(path, Round(painter.Stroke(outlineColor.Fade(outlineColor.A * Color.A), thickness + outline * 2)));
        canvas.DrawPath(path, Round(painter.Stroke(Color, thickness)));
        canvas.Restore();
    }

    private static SKPaint Round(SKPaint paint)
    {
        paint.StrokeCap = SKStrokeCap.Round;
        paint.StrokeJoin = SKStrokeJoin.Round;
        return paint;
    }

    private SKPath MakePath()
    {
        using var made = new SKPathBuilder();
        made.MoveTo(points[0].X, -points[0].Y);
        // Draw a single point as a dot.
        if (points.Count == 1)
            made.LineTo(points[0].X, -points[0].Y);
        for (var i = 1; i < points.Count; i++)
            made.LineTo(points[i].X, -points[i].Y);
        return made.Detach();
    }
}
