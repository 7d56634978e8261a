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
}
