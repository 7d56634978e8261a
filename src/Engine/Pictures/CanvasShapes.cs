using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>Canvas functions for shapes that are used only once.</summary>
public static class CanvasShapes
{
    /// <summary>Draws the shape in a path builder, and clears the builder.</summary>
    public static void DrawPath(this SKCanvas canvas, SKPathBuilder shape, SKPaint paint)
    {
        using var path = shape.Detach();
        canvas.DrawPath(path, paint);
    }

    /// <summary>Clips everything that is painted next to a rounded rectangle.</summary>
    public static void ClipRoundRect(this SKCanvas canvas, SKRect area, float radius)
    {
        using var outline = new SKRoundRect(area, radius);
        canvas.ClipRoundRect(outline, antialias: true);
    }
}
