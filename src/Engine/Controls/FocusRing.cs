using System.Numerics;
using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>Drawn around the control that has the keyboard: white, and the colour of action outside it.</summary>
internal sealed class FocusRing : Graphic
{
    private const float White = 6, Outer = 4;

    private float radius, scale;
    private IOutlined? outlined;

    public FocusRing()
    {
        Color = Color.Bytes(0, 136, 204);
        TakesHits = false;
    }

    protected internal override float Overhang => White + Outer;

    /// <summary>Lies down on an object, wherever that is drawn.</summary>
    public void Surround(Node target)
    {
        var matrix = target.Rect.ToWorld;
        var a = Vector2.Transform(target.Rect.LocalMin, matrix);
        var b = Vector2.Transform(target.Rect.LocalMax, matrix);
        Rect.AnchorMin = Rect.AnchorMax = Rect.Pivot = default;
        Rect.AnchoredPosition = Vector2.Min(a, b);
        Rect.SizeOffset = Vector2.Abs(b - a);
        Set(ref scale, MathF.Abs(matrix.M11));
        Set(ref outlined, target.Get<IOutlined>());
        Set(ref radius, target.Get<Panel>() is { } panel ? panel.Radius * scale : 12);
    }

    protected internal override void OnPaint(Painter painter, SKSize size)
    {
        if (outlined is not null)
        {
            PaintRound(painter, outlined);
            return;
        }
        Line(White / 2, White, Color.White);
        Line(White + Outer / 2, Outer, Color);

        void Line(float outside, float thickness, Color color)
        {
            var corner = Math.Min(radius, Math.Min(size.Width, size.Height) / 2) + outside;
            painter.Canvas.DrawRoundRect(-outside, -outside, size.Width + 2 * outside, size.Height + 2 * outside, corner, corner, painter.Stroke(color, thickness));
        }
    }

    /// <summary>Such controls may lie edge to edge, so the ring lies within this one.</summary>
    private void PaintRound(Painter painter, IOutlined control)
    {
        using var outline = control.Outline();
        outline.Transform(SKMatrix.CreateScale(scale, scale));
        painter.Canvas.Save();
        painter.Canvas.ClipPath(outline, SKClipOperation.Intersect, true);
        painter.Canvas.DrawPath(outline, painter.Stroke(Color, 2 * (White + Outer)));
        painter.Canvas.Restore();
    }
}
