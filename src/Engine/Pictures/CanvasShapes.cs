using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>What a canvas needs for shapes that are used only once.</summary>
public static class CanvasShapes
{
    /// <summary>Draws a shape that is built for this one time, and leaves the builder empty.</summary>
    public static void DrawPath(this SKCanvas canvas, SKPathBuilder shape, SKPaint paint)
    {
        using var path = shape.Detach();
        canvas.DrawPath(path, paint);
    }

    /// <summary>Keeps what is painted next within a rectangle with round corners.</summary>
    public static void ClipRoundRect(this SKCanvas canvas, SKRect area, float radius)
    {
        using var outline = new SKRoundRect(area, radius);
        canvas.ClipRoundRect(outline, antialias: true);
    }
}
