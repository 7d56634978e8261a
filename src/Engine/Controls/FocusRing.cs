using System.Numerics;
using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>The ring around the control with the keyboard focus: a white line, and outside it one in the accent colour.</summary>
internal sealed class FocusRing : Graphic
{
    private const float White = 6;
    private const float Outer = 4;

    private float radius;
    private float scale;
    private IOutlined? outlined;

    public FocusRing()
    {
        Color = Color.Bytes(0, 136, 204);
        TakesHits = false;
    }

    protected internal override float Overhang => White + Outer;

    /// <summary>Places the ring around an object, wherever in the tree that is.</summary>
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
            painter.Canvas.DrawRoundRect(
                -outside,
                -outside,
                size.Width + 2 * outside,
                size.Height + 2 * outside,
                corner,
                corner,
                painter.Stroke(color, thickness)
            );
        }
    }

    /// <summary>Draws the ring inside the control's outline, as such controls may touch each other.</summary>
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
