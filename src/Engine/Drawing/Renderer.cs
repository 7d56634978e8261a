using System.Numerics;
using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>Paints the living tree, or a part of it, onto a Skia canvas.</summary>
public sealed class Renderer
{
    private readonly Painter painter = new();

    /// <summary>Paints an object and all below it, its top left corner at the canvas's origin.</summary>
    public void Paint(SKCanvas canvas, Node node, float pixelsPerUnit)
    {
        painter.Canvas = canvas;
        painter.PixelsPerUnit = pixelsPerUnit;
        canvas.Save();
        canvas.Scale(pixelsPerUnit);
        PaintNode(node, 1);
        canvas.Restore();
    }

    private void PaintNode(Node node, float opacity)
    {
        if (node.Get<Canvas>() is { Enabled: false }) return;
        if (node.Get<CanvasGroup>() is { Enabled: true } group) opacity *= group.Alpha;
        if (opacity <= 0) return;
        var size = new SKSize(node.Rect.Size.X, node.Rect.Size.Y);
        foreach (var component in node.Components)
        {
            if (component is not Graphic { Enabled: true } graphic) continue;
            painter.Opacity = opacity;
            painter.Tint = graphic.Tint;
            World.Current.Guard($"{graphic}, painting", () => graphic.OnPaint(painter, size));
        }
        var canvas = painter.Canvas;
        var mask = node.Get<Mask>();
        if (mask is { Enabled: true })
        {
            canvas.Save();
            canvas.ClipRoundRect(new SKRoundRect(new SKRect(0, 0, size.Width, size.Height), mask.Radius), antialias: true);
        }
        foreach (var child in node.Children)
        {
            if (!child.Active) continue;
            canvas.Save();
            canvas.Concat(ToParent(child));
            PaintNode(child, opacity);
            canvas.Restore();
        }
        if (mask is { Enabled: true }) canvas.Restore();
    }

    /// <summary>From an object's painting space (top left, y down) into its parent's.</summary>
    public static SKMatrix ToParent(Node node)
    {
        var rect = node.Rect;
        var local = rect.ToParent;
        var size = rect.Size;
        var parentMin = node.Parent?.Rect.LocalMin ?? Vector2.Zero;
        var parentHeight = node.Parent?.Rect.Size.Y ?? 0;
        // Own top left corner in pivot space, and y turned over on both sides.
        var corner = Vector2.Transform(new Vector2(-rect.Pivot.X * size.X, (1 - rect.Pivot.Y) * size.Y), local) + rect.Shift;
        return new SKMatrix(local.M11, -local.M21, corner.X - parentMin.X, -local.M12, local.M22, parentHeight - (corner.Y - parentMin.Y), 0, 0, 1);
    }
}
