using System.Numerics;
using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>Arcs in a circle, clockwise from the top. Used for the rings of days and for progress, and for pie charts if as thick as the radius.</summary>
public sealed class Ring : Graphic
{
    private readonly List<RingSegment> segments = [];
    private float thickness = 10;
    private float gap = 0.1f;

    public float Thickness
    {
        get => thickness;
        set => Set(ref thickness, value);
    }

    /// <summary>The fraction of each segment that stays empty, half of it on either side.</summary>
    public float Gap
    {
        get => gap;
        set => Set(ref gap, value);
    }

    public void SetSegments(params ReadOnlySpan<RingSegment> values)
    {
        if (values.SequenceEqual(System.Runtime.InteropServices.CollectionsMarshal.AsSpan(segments)))
            return;
        segments.Clear();
        segments.AddRange(values);
        Repaint();
    }

    public void SetSegment(int index, RingSegment value)
    {
        if (segments[index] == value)
            return;
        segments[index] = value;
        Repaint();
    }

    /// <summary>Shows a progress from 0 to 1 as one segment, with an optional background colour for the rest.</summary>
    public void SetProgress(float part, Color color, Color ground = default)
    {
        gap = 0;
        part = Math.Clamp(part, 0, 1);
        SetSegments(new RingSegment(color, part), new RingSegment(ground, 1 - part));
    }

    protected internal override float Overhang
    {
        get
        {
            var most = 1f;
            foreach (var segment in segments)
                most = Math.Max(most, segment.Swell);
            return (most - 1) * thickness / 2;
        }
    }

    protected internal override bool IsHit(Vector2 point, SKSize size) =>
        (point - new Vector2(size.Width, size.Height) / 2).Length() <= Math.Min(size.Width, size.Height) / 2;

    protected internal override void OnPaint(Painter painter, SKSize size)
    {
        var whole = 0f;
        foreach (var segment in segments)
            whole += segment.Share;
        if (whole <= 0)
            return;
        var radius = (Math.Min(size.Width, size.Height) - thickness) / 2;
        if (radius <= 0)
            return;
        var middle = SKRect.Create(size.Width / 2 - radius, size.Height / 2 - radius, radius * 2, radius * 2);
        var angle = -90f;
        foreach (var segment in segments)
        {
            var turn = segment.Share / whole * 360;
            if (segment.Color.A > 0 && turn > 0)
            {
                var paint = painter.Stroke(segment.Color * Color, thickness * segment.Swell);
                painter.Canvas.DrawArc(middle, angle + turn * gap / 2, turn * (1 - gap), false, paint);
            }
            angle += turn;
        }
    }
}
