using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>Passed to graphics for painting: the canvas, and a paint object that already includes the opacity of the groups above.</summary>
public sealed class Painter : IDisposable
{
    private const int MostFilters = 200;

    private readonly SKPaint paint = new() { IsAntialias = true };
    private readonly Dictionary<Color, SKColorFilter> filters = [];
    private readonly ShadowCache shadows = new();

    public SKCanvas Canvas { get; internal set; } = null!;

    /// <summary>The combined opacity of the groups above the graphic.</summary>
    public float Opacity { get; internal set; } = 1;

    /// <summary>The tint of the current graphic. All paint objects from here already include it.</summary>
    public Color Tint { get; internal set; } = Color.White;

    /// <summary>The pixels per canvas unit of the whole picture.</summary>
    public float PixelsPerUnit { get; internal set; } = 1;

    /// <summary>The pixels per unit at the current place, which may be inside an enlarged object.</summary>
    public float PixelsHere
    {
        get
        {
            var place = Canvas.TotalMatrix;
            return MathF.Sqrt(Math.Abs(place.ScaleX * place.ScaleY - place.SkewX * place.SkewY));
        }
    }

    /// <summary>The colour in which a shadow or an outline effect paints the whole graphic. All paint objects from here already include it.</summary>
    public Color? Silhouette { get; internal set; }

    /// <summary>The paint for a filled shape. The object is reused, so don't store it.</summary>
    public SKPaint Fill(Color color)
    {
        paint.Reset();
        paint.IsAntialias = true;
        paint.Color = Silhouette is { } flat ? flat.ToSkia(color.A * Tint.A * Opacity) : (color * Tint).ToSkia(Opacity);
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

    /// <summary>The paint for filling a shape of this size with a gradient. The shape's top left corner is at the origin.</summary>
    public SKPaint Fill(Gradient gradient, SKSize size, float alpha = 1)
    {
        var fill = Fill(Color.White.Fade(alpha));
        if (Silhouette is not null)
            return fill;
        fill.Color = SKColors.White.WithAlpha(fill.Color.Alpha);
        fill.Shader = gradient.For(size, PixelsPerUnit, Tint.Fade(1));
        return fill;
    }

    /// <summary>The paint for a picture, whose colours are multiplied with the tint.</summary>
    public SKPaint Picture(Color tint)
    {
        var picture = Fill(tint);
        if (Silhouette is { } flat)
        {
            picture.ColorFilter = Filter(flat with { A = 0 });
            return picture;
        }
        var whole = (tint * Tint).Fade(1);
        picture.Color = SKColors.White.WithAlpha(picture.Color.Alpha);
        if (whole != Color.White)
            picture.ColorFilter = Filter(whole);
        return picture;
    }

    /// <summary>Draws a part of a texture into a rectangle, either smoothed or with sharp pixel edges, as the texture specifies.</summary>
    public void DrawTexture(Texture texture, SKRect part, SKRect into, Color tint)
    {
        if (texture.Disposed || part.Width <= 0 || part.Height <= 0 || into.Width <= 0 || into.Height <= 0)
            return;
        if (FitsPixels(part, into, out var from, out var to))
        {
            // The size is the same, so copy the pixels. Sampling would blur them.
            Canvas.Save();
            Canvas.ResetMatrix();
            Canvas.DrawImage(texture.Image, from, to, new SKSamplingOptions(SKFilterMode.Nearest), Picture(tint));
            Canvas.Restore();
            return;
        }
        var picture = Picture(tint);
        if (texture.Pixelated)
        {
            // Without smoothing, as otherwise the background would show through between adjacent pictures.
            picture.IsAntialias = false;
            Canvas.DrawImage(texture.Image, part, into, new SKSamplingOptions(SKFilterMode.Nearest), picture);
            return;
        }
        var image = texture.ShrunkFor(into.Width * PixelsHere / part.Width, out var shrunk);
        Canvas.DrawImage(
            image,
            new SKRect(part.Left * shrunk, part.Top * shrunk, part.Right * shrunk, part.Bottom * shrunk),
            into,
            new SKSamplingOptions(SKFilterMode.Linear),
            picture
        );
    }

    /// <summary>Draws the soft shadow of a rounded rectangle. The inner area is left out, as the object itself covers it.</summary>
    public void DrawShadow(SKRect shape, float radius, float blur, Color color) => shadows.Draw(Canvas, shape, radius, blur, PixelsPerUnit, Fill(color).Color);

    public void Dispose()
    {
        shadows.Dispose();
        ForgetFilters();
        paint.Dispose();
    }

    /// <summary>Whether a part of a picture has exactly as many pixels as its target. If so, returns both in whole pixels.</summary>
    private bool FitsPixels(SKRect part, SKRect into, out SKRect from, out SKRect to)
    {
        var place = Canvas.TotalMatrix;
        from = SKRect.Create(MathF.Round(part.Left), MathF.Round(part.Top), MathF.Round(part.Width), MathF.Round(part.Height));
        var corner = place.MapPoint(into.Location);
        to = SKRect.Create(MathF.Round(corner.X), MathF.Round(corner.Y), from.Width, from.Height);
        return place is { SkewX: 0, SkewY: 0 }
            && Math.Abs(into.Width * place.ScaleX - part.Width) < 0.75f
            && Math.Abs(into.Height * place.ScaleY - part.Height) < 0.75f;
    }

    /// <summary>A filter that multiplies with a colour, which may brighten. A colour with alpha 0 replaces all colours and keeps the shape.</summary>
    private SKColorFilter Filter(Color color)
    {
        if (filters.TryGetValue(color, out var filter))
            return filter;
        if (filters.Count == MostFilters)
            ForgetFilters();
        if (color.A == 0)
            filter = SKColorFilter.CreateBlendMode(color.Fade(1).ToSkia(), SKBlendMode.SrcIn);
        else if (color is { R: <= 1, G: <= 1, B: <= 1 })
            filter = SKColorFilter.CreateBlendMode(color.ToSkia(), SKBlendMode.Modulate);
        // Only a colour matrix can brighten, but it is many times slower.
        else
            filter = SKColorFilter.CreateColorMatrix([color.R, 0, 0, 0, 0, 0, color.G, 0, 0, 0, 0, 0, color.B, 0, 0, 0, 0, 0, 1, 0]);
        return filters[color] = filter;
    }

    private void ForgetFilters()
    {
        foreach (var old in filters.Values)
            old.Dispose();
        filters.Clear();
    }
}
