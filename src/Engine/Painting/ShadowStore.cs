/*
 * Draws blurred shadows of rounded rectangles from images cached by pixel size, blur, radius and
 * colour. Draw converts the shape to pixels, lets Get find or blur the image, and copies only a
 * rim of four strips, leaving out the centre. The images belong to the store, which disposes them
 * when it grows too large or is itself disposed.
 */
using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>Soft shadows, each kind blurred once and copied from then on.</summary>
internal sealed class ShadowStore : IDisposable
{
    /// <summary>How far a shadow reaches beyond its shape, as a multiple of its blur.</summary>
    public const float Reach = 1.25f;

    private const long MostBytes = 32 << 20;

    private readonly Dictionary<Kind, SKImage> images = [];
    private readonly SKPaint fade = new();
    private long bytes;

    public void Draw(SKCanvas canvas, in SKRect shape, float radius, float blur, float pixelsPerUnit, SKColor color)
    {
        // At blur 8 and 2 pixels per unit, the margin is 8 * 1.25 * 2 = 20 pixels on each side,
        // and the sigma is 8.
        var margin = (int)MathF.Ceiling(blur * Reach * pixelsPerUnit);
        var width = (int)MathF.Round(shape.Width * pixelsPerUnit);
        var height = (int)MathF.Round(shape.Height * pixelsPerUnit);
        if (width <= 0 || height <= 0 || color.Alpha == 0) return;
        // The key has an opaque colour, so shadows that differ only in opacity share an image. The
        // paint's alpha fades it when drawn.
        var image = Get(new Kind(width, height, margin, radius * pixelsPerUnit, blur * pixelsPerUnit / 2, color.WithAlpha(255)));
        fade.Color = color;
        // From its outer edge to where it is even, which the thing itself covers.
        var rim = Math.Min(Math.Min(image.Width, image.Height) / 2, 2 * margin + (int)radius);
        var place = canvas.TotalMatrix;
        canvas.Save();
        canvas.Translate(shape.Left - margin / pixelsPerUnit, shape.Top - margin / pixelsPerUnit);
        canvas.Scale(1 / pixelsPerUnit);
        var sampling = new SKSamplingOptions(SKFilterMode.Linear);
        if (place.SkewX == 0 && place.SkewY == 0 && Math.Abs(place.ScaleX - pixelsPerUnit) < 1e-4f && Math.Abs(place.ScaleY - pixelsPerUnit) < 1e-4f)
        {
            // Whole pixels can be copied.
            var corner = canvas.TotalMatrix;
            // The scale is 1 by now, apart from rounding, so only the translation has to be kept.
            // Restore brings back the caller's matrix.
            canvas.SetMatrix(SKMatrix.CreateTranslation(MathF.Round(corner.TransX), MathF.Round(corner.TransY)));
            sampling = new SKSamplingOptions(SKFilterMode.Nearest);
        }
        // The top and bottom strips take the full width and the side strips only what is between
        // them. No pixel is drawn twice, which would darken a translucent shadow.
        Copy(canvas, image, new SKRect(0, 0, image.Width, rim), sampling);
        Copy(canvas, image, new SKRect(0, image.Height - rim, image.Width, image.Height), sampling);
        Copy(canvas, image, new SKRect(0, rim, rim, image.Height - rim), sampling);
        Copy(canvas, image, new SKRect(image.Width - rim, rim, image.Width, image.Height - rim), sampling);
        canvas.Restore();
    }

    public void Dispose()
    {
        Forget();
        fade.Dispose();
    }

    private void Forget()
    {
        foreach (var image in images.Values) image.Dispose();
        images.Clear();
        bytes = 0;
    }

    private void Copy(SKCanvas canvas, SKImage image, SKRect part, SKSamplingOptions sampling)
    {
        if (part.Has()) canvas.DrawImage(image, part, part, sampling, fade);
    }

    private SKImage Get(in Kind kind)
    {
        if (images.TryGetValue(kind, out var image)) return image;
        // The limit is checked before adding, so the newest image may exceed it. Clearing must
        // come before the new image is made, as it disposes all the stored ones.
        if (bytes > MostBytes) Forget();
        var info = new SKImageInfo(kind.Width + 2 * kind.Margin, kind.Height + 2 * kind.Margin, SKColorType.Bgra8888, SKAlphaType.Premul);
        using var surface = SKSurface.Create(info);
        using var paint = new SKPaint { IsAntialias = true, Color = kind.Color };
        // A tiny sigma gets no filter, which leaves a sharp edge.
        using var blur = kind.Sigma > 0.1f ? SKMaskFilter.CreateBlur(SKBlurStyle.Normal, kind.Sigma) : null;
        paint.MaskFilter = blur;
        surface.Canvas.DrawRoundRect(kind.Margin, kind.Margin, kind.Width, kind.Height, kind.Radius, kind.Radius, paint);
        bytes += info.BytesSize64;
        return images[kind] = surface.Snapshot();
    }

    /// <summary>
    /// All sizes are in pixels, and the width and height exclude the margin.
    /// </summary>
    private readonly record struct Kind(int Width, int Height, int Margin, float Radius, float Sigma, SKColor Color);
}
