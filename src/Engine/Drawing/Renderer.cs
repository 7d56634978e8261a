using System.Numerics;
using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>Paints the living tree, or a part of it, onto a Skia canvas.</summary>
public sealed class Renderer(World world)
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
            PaintEffects(node, graphic, size);
            PaintGraphic(graphic, size);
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

    private void PaintEffects(Node node, Graphic graphic, SKSize size)
    {
        foreach (var component in node.Components)
        {
            if (component is not GraphicEffect { Enabled: true } effect) continue;
            painter.Silhouette = effect.Color;
            foreach (var offset in effect.Copies)
            {
                painter.Canvas.Save();
                painter.Canvas.Translate(offset.X, -offset.Y);
                PaintGraphic(graphic, size);
                painter.Canvas.Restore();
            }
            painter.Silhouette = null;
        }
    }

    private void PaintGraphic(Graphic graphic, SKSize size)
    {
        try
        {
            graphic.OnPaint(painter, size);
        }
        catch (Exception exception)
        {
            world.Log.Error($"{graphic}, painting", exception);
        }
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
