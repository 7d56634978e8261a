using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>Caches soft shadows. Each kind is blurred once, and then copied for shapes of all sizes.</summary>
internal sealed class ShadowCache : IDisposable
{
    /// <summary>How far a shadow extends beyond its shape, as a multiple of its blur.</summary>
    public const float Reach = 1.25f;

    private const long MostBytes = 8 << 20;

    private readonly Dictionary<Kind, SKImage> images = [];
    private readonly SKPaint fade = new();
    private long bytes;

    public void Draw(SKCanvas canvas, in SKRect shape, float radius, float blur, float pixelsPerUnit, SKColor color)
    {
        var margin = (int)MathF.Ceiling(blur * Reach * pixelsPerUnit);
        var width = (int)MathF.Round(shape.Width * pixelsPerUnit);
        var height = (int)MathF.Round(shape.Height * pixelsPerUnit);
        if (width <= 0 || height <= 0 || color.Alpha == 0)
            return;
        // Between its corners, a shadow is the same along the whole edge, so a single pixel of that is enough.
        var longest = 2 * (margin + (int)MathF.Ceiling(radius * pixelsPerUnit)) + 1;
        var image = Get(
            new Kind(Math.Min(width, longest), Math.Min(height, longest), margin, radius * pixelsPerUnit, blur * pixelsPerUnit / 2, color.WithAlpha(255))
        );
        fade.Color = color;
        var place = canvas.TotalMatrix;
        canvas.Save();
        canvas.Translate(shape.Left - margin / pixelsPerUnit, shape.Top - margin / pixelsPerUnit);
        canvas.Scale(1 / pixelsPerUnit);
        var sampling = new SKSamplingOptions(SKFilterMode.Linear);
        if (place.SkewX == 0 && place.SkewY == 0 && Math.Abs(place.ScaleX - pixelsPerUnit) < 1e-4f && Math.Abs(place.ScaleY - pixelsPerUnit) < 1e-4f)
        {
            // Round to whole pixels, which can be copied without resampling.
            var corner = canvas.TotalMatrix;
            canvas.SetMatrix(SKMatrix.CreateTranslation(MathF.Round(corner.TransX), MathF.Round(corner.TransY)));
            sampling = new SKSamplingOptions(SKFilterMode.Nearest);
        }
        DrawRim(canvas, image, width + 2 * margin, height + 2 * margin, sampling);
        canvas.Restore();
    }

    /// <summary>Draws the corners unchanged and the edges stretched. The centre is left out, as the object itself covers it.</summary>
    private void DrawRim(SKCanvas canvas, SKImage image, int width, int height, SKSamplingOptions sampling)
    {
        int left = image.Width / 2;
        int top = image.Height / 2;
        // An image that isn't stretched has no central pixel.
        var right = image.Width < width ? left : image.Width - left;
        var bottom = image.Height < height ? top : image.Height - top;
        ReadOnlySpan<int> fromX = [0, left, image.Width - right, image.Width];
        ReadOnlySpan<int> toX = [0, left, width - right, width];
        ReadOnlySpan<int> fromY = [0, top, image.Height - bottom, image.Height];
        ReadOnlySpan<int> toY = [0, top, height - bottom, height];
        for (var y = 0; y < 3; y++)
        {
            for (var x = 0; x < 3; x++)
            {
                var part = new SKRect(fromX[x], fromY[y], fromX[x + 1], fromY[y + 1]);
                if (part.Has() && (x != 1 || y != 1))
                    canvas.DrawImage(image, part, new SKRect(toX[x], toY[y], toX[x + 1], toY[y + 1]), sampling, fade);
            }
        }
    }

    public void Dispose()
    {
        Forget();
        fade.Dispose();
    }

    private void Forget()
    {
        foreach (var image in images.Values)
            image.Dispose();
        images.Clear();
        bytes = 0;
    }

    private SKImage Get(in Kind kind)
    {
        if (images.TryGetValue(kind, out var image))
            return image;
        if (bytes > MostBytes)
            Forget();
        var info = new SKImageInfo(kind.Width + 2 * kind.Margin, kind.Height + 2 * kind.Margin, SKColorType.Bgra8888, SKAlphaType.Premul);
        using var surface = SKSurface.Create(info);
        using var paint = new SKPaint { IsAntialias = true, Color = kind.Color };
        using var blur = kind.Sigma > 0.1f ? SKMaskFilter.CreateBlur(SKBlurStyle.Normal, kind.Sigma) : null;
        paint.MaskFilter = blur;
        surface.Canvas.DrawRoundRect(kind.Margin, kind.Margin, kind.Width, kind.Height, kind.Radius, kind.Radius, paint);
        bytes += info.BytesSize64;
        return images[kind] = surface.Snapshot();
    }

    private readonly record struct Kind(int Width, int Height, int Margin, float Radius, float Sigma, SKColor Color);
}
