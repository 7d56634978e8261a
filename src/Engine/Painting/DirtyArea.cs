using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>The parts of a picture that have to be repainted, as a few rectangles that cover everything that was added.</summary>
internal sealed class DirtyArea
{
    private const int Most = 8;

    private readonly List<SKRect> rects = new(Most + 1);

    public bool IsEmpty => rects.Count == 0;

    public void Clear() => rects.Clear();

    public void Add(in SKRect rect)
    {
        if (!rect.Has())
            return;
        var added = rect;
        for (var i = rects.Count - 1; i >= 0; i--)
        {
            var other = rects[i];
            if (other.Holds(added))
                return;
            var around = Plane.Around(other, added);
            // Merge two rectangles that are close together, as painting one is cheaper.
            if (Area(around) > (Area(other) + Area(added)) * 1.1f)
                continue;
            rects.RemoveAt(i);
            added = around;
            i = rects.Count;
        }
        rects.Add(added);
        if (rects.Count > Most)
            JoinNearest();
    }

    /// <summary>Converts the area to whole pixels within these bounds, with a scale and an origin.</summary>
    public void ToPixels(float scale, SKPointI origin, SKRectI bounds, List<SKRectI> into)
    {
        into.Clear();
        foreach (var rect in rects)
        {
            // Add a pixel on each side for smoothed edges.
            var pixels = SKRectI.Intersect(
                bounds,
                new SKRectI(
                    (int)MathF.Floor(rect.Left * scale) + origin.X - 1,
                    (int)MathF.Floor(rect.Top * scale) + origin.Y - 1,
                    (int)MathF.Ceiling(rect.Right * scale) + origin.X + 1,
                    (int)MathF.Ceiling(rect.Bottom * scale) + origin.Y + 1
                )
            );
            if (pixels.Width > 0 && pixels.Height > 0)
                into.Add(pixels);
        }
    }

    private void JoinNearest()
    {
        var least = float.MaxValue;
        int first = 0;
        int second = 1;
        for (var i = 0; i < rects.Count; i++)
        {
            for (var j = i + 1; j < rects.Count; j++)
            {
                var waste = Area(Plane.Around(rects[i], rects[j])) - Area(rects[i]) - Area(rects[j]);
                if (waste >= least)
                    continue;
                least = waste;
                first = i;
                second = j;
            }
        }
        var joined = Plane.Around(rects[first], rects[second]);
        rects.RemoveAt(second);
        rects.RemoveAt(first);
        Add(joined);
    }

    private static float Area(in SKRect rect) => (rect.Right - rect.Left) * (rect.Bottom - rect.Top);
}
