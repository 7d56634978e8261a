using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>What a graphic paints with: the canvas, and one paint set up for the opacity that the groups above it ask for.</summary>
public sealed class Painter
{
    private readonly SKPaint paint = new() { IsAntialias = true };

    public SKCanvas Canvas { get; internal set; } = null!;

    /// <summary>The share of its own opacity that is left by the groups above.</summary>
    public float Opacity { get; internal set; } = 1;

    /// <summary>The tint of the graphic that paints now; <see cref="Fill"/> and <see cref="Stroke"/> hold it already, pictures need it as a filter.</summary>
    public Color Tint { get; internal set; } = Color.White;

    /// <summary>Device pixels to a canvas unit, for what must be sharp.</summary>
    public float PixelsPerUnit { get; internal set; } = 1;

    /// <summary>The paint for a filled shape. It is one object used again and again: don't keep it.</summary>
    public SKPaint Fill(Color color)
    {
        paint.Reset();
        paint.IsAntialias = true;
        paint.Color = (color * Tint).ToSkia(Opacity);
        return paint;
    }

    /// <summary>The paint for a line.</summary>
    public SKPaint Stroke(Color color, float thickness)
    {
        var stroke = Fill(color);
        stroke.Style = SKPaintStyle.Stroke;
        stroke.StrokeWidth = thickness;
        return stroke;
    }
}
