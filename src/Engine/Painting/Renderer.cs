using System.Numerics;
using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>Paints objects and everything below them onto a Skia canvas, and skips what is outside the requested area.</summary>
internal sealed class Renderer(World world) : IDisposable
{
    private readonly Painter painter = new();
    private readonly SKPaint picturePaint = new();
    private readonly SKRoundRect roundRect = new();

    /// <summary>Paints an object and everything below it, even if the world doesn't show it. Its top left corner is at the canvas's origin.</summary>
    public void Paint(SKCanvas canvas, Node node, float pixelsPerUnit)
    {
        world.Tracker.Update(node);
        canvas.Save();
        PaintContent(canvas, node, Matrix3x2.CreateScale(pixelsPerUnit), canvas.DeviceClipBounds, pixelsPerUnit);
        canvas.Restore();
    }

    /// <summary>Paints an object whose footprints are up to date.</summary>
    /// <param name="canvas">Must already be clipped to the clip area.</param>
    /// <param name="node">Always painted at full opacity.</param>
    /// <param name="place">Converts from the object's painting space to pixels.</param>
    /// <param name="clip">The area to paint, in pixels.</param>
    /// <param name="pixelsPerUnit">The resolution of the picture.</param>
    /// <param name="kept">Cached pictures for moving parts. If null, everything is painted directly.</param>
    public void PaintContent(SKCanvas canvas, Node node, in Matrix3x2 place, in SKRect clip, float pixelsPerUnit, PictureCache? kept = null)
    {
        var outerCanvas = painter.Canvas;
        var outerScale = painter.PixelsPerUnit;
        painter.Canvas = canvas;
        painter.PixelsPerUnit = pixelsPerUnit;
        PaintContent(node, place, 1, clip, kept);
        painter.Canvas = outerCanvas;
        painter.PixelsPerUnit = outerScale;
    }

    public void Dispose()
    {
        painter.Dispose();
        picturePaint.Dispose();
        roundRect.Dispose();
    }

    public SKPaint PictureWith(float opacity)
    {
        picturePaint.Color = SKColors.White.WithAlpha((byte)(opacity * 255 + 0.5f));
        return picturePaint;
    }

    private void PaintNode(Node node, in Matrix3x2 above, float opacity, in SKRect clip, PictureCache? kept)
    {
        var print = node.PaintedState;
        if (!print.Seen || !print.Whole.Has())
            return;
        var place = print.ToParent * above;
        if (!place.Map(print.Whole).Meets(clip))
            return;
        opacity *= Math.Min(1, print.Opacity);
        if (print.Canvas is { Kept: true } && kept is not null && kept.Paint(this, painter.Canvas, node, place, above, opacity, clip))
            return;
        if (opacity >= 1 || IsOneLayer(node))
        {
            PaintContent(node, place, opacity, clip, kept);
            return;
        }
        // Fade all layers together, as otherwise the lower ones would show through the upper ones.
        var canvas = painter.Canvas;
        var area = Plane.Common(clip, place.Map(print.Whole));
        canvas.Save();
        canvas.ResetMatrix();
        canvas.SaveLayer(
            new SKRect(MathF.Floor(area.Left) - 1, MathF.Floor(area.Top) - 1, MathF.Ceiling(area.Right) + 1, MathF.Ceiling(area.Bottom) + 1),
            PictureWith(opacity)
        );
        PaintContent(node, place, 1, clip, kept);
        canvas.Restore();
        canvas.Restore();
    }

    /// <summary>Whether an object consists of a single layer, which can simply be painted transparently.
    /// Fading several layers together is slow if they are as large as the window.</summary>
    private static bool IsOneLayer(Node node)
    {
        var print = node.PaintedState;
        if (node.Children.Count == 0)
            return print.Effects.Length == 0 && (print.Graphics.Length == 0 || print.Graphics is [{ HasLayers: false }]);
        foreach (var graphic in print.Graphics)
            if (graphic is not HitArea && graphic.Enabled)
                return false;
        var seen = 0;
        for (var i = 0; i < node.Children.Count; i++)
            if (node.Children[i].PaintedState is { Seen: true } child && child.Whole.Has() && ++seen > 1)
                return false;
        return true;
    }

    private void PaintContent(Node node, in Matrix3x2 place, float opacity, in SKRect clip, PictureCache? kept)
    {
        var print = node.PaintedState;
        var canvas = painter.Canvas;
        if (print.Graphics.Length > 0 && place.Map(print.Own).Meets(clip))
        {
            var size = print.Frame.Size;
            foreach (var graphic in print.Graphics)
            {
                if (!graphic.Enabled)
                    continue;
                painter.Opacity = opacity;
                painter.Tint = graphic.Tint;
                if (print.Effects.Length > 0)
                    PaintEffects(print, graphic, size, place);
                PaintGraphic(graphic, size, place);
            }
        }
        if (node.Children.Count == 0)
            return;
        if (print.Mask is null)
        {
            for (var i = FirstSeen(node, place, opacity, clip); i < node.Children.Count; i++)
                PaintNode(node.Children[i], place, opacity, clip, kept);
            return;
        }
        var window = print.Frame;
        var left = Plane.Common(clip, place.Map(window));
        if (!left.Has())
            return;
        canvas.Save();
        canvas.SetMatrix(place.ToSkia());
        if (print.Mask.Radius > 0)
        {
            roundRect.SetRect(window, print.Mask.Radius, print.Mask.Radius);
            canvas.ClipRoundRect(roundRect, antialias: true);
        }
        else
            canvas.ClipRect(window, antialias: true);
        for (var i = 0; i < node.Children.Count; i++)
            PaintNode(node.Children[i], place, opacity, left, kept);
        canvas.Restore();
    }

    /// <summary>Whether an object's children cover the whole requested area opaquely.</summary>
    public static bool Covers(Node node, in Matrix3x2 place, in SKRect clip)
    {
        foreach (var child in node.Children)
            if (Hides(child, place, clip))
                return true;
        return false;
    }

    /// <summary>The index of the first child that isn't completely hidden by a later one.</summary>
    private static int FirstSeen(Node node, in Matrix3x2 place, float opacity, in SKRect clip)
    {
        if (opacity < 1)
            return 0;
        for (var i = node.Children.Count - 1; i > 0; i--)
            if (Hides(node.Children[i], place, clip))
                return i;
        return 0;
    }

    private static bool Hides(Node node, in Matrix3x2 above, in SKRect clip)
    {
        var print = node.PaintedState;
        if (!print.Seen || print.Opacity < 1)
            return false;
        var place = print.ToParent * above;
        if (place.M12 != 0 || place.M21 != 0 || !place.Map(print.Whole).Holds(clip))
            return false;
        // A moving picture is drawn at whole pixels, so its edge may be off by a fraction of one.
        if (print.Canvas is { Kept: true } && print.Cached is { } picture && (picture.Moving || picture.Place != place))
            return false;
        var holds = place.Map(print.Frame).Holds(clip);
        if (holds)
            foreach (var graphic in print.Graphics)
                if (graphic.Enabled && graphic.IsSolid)
                    return true;
        if (print.Mask is { } mask && (!holds || mask.Radius > 0))
            return false;
        for (var i = node.Children.Count - 1; i >= 0; i--)
            if (Hides(node.Children[i], place, clip))
                return true;
        return false;
    }

    private void PaintEffects(PaintedState print, Graphic graphic, SKSize size, in Matrix3x2 place)
    {
        foreach (var effect in print.Effects)
        {
            if (!effect.Enabled)
                continue;
            painter.Silhouette = effect.Color;
            foreach (var offset in effect.Copies)
                PaintGraphic(graphic, size, Matrix3x2.CreateTranslation(offset.X, -offset.Y) * place);
            painter.Silhouette = null;
        }
    }

    private void PaintGraphic(Graphic graphic, SKSize size, in Matrix3x2 place)
    {
        var canvas = painter.Canvas;
        canvas.SetMatrix(place.ToSkia());
        var depth = canvas.SaveCount;
        try
        {
            graphic.OnPaint(painter, size);
        }
        catch (Exception exception)
        {
            canvas.RestoreToCount(depth);
            // Log only the first error, as it would repeat in each frame.
            if (graphic.HasFailed)
                return;
            graphic.HasFailed = true;
            world.Log.Error($"{graphic}, painting", exception);
        }
    }
}
