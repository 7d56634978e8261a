/*
 * Draws the blurred shadow of a rounded rectangle from a small picture kept for reuse. `Draw`
 * works out sizes in pixels, asks `Get` for the picture with that key, and places it in up to nine
 * pieces, so that shapes of many sizes can share one. `Get` paints a missing picture and owns it
 * until the store is emptied.
 */
using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>Soft shadows, blurred once for each kind of corner and stretched between the corners.</summary>
internal sealed class ShadowStore
{
    /// <summary>How far a shadow reaches beyond its shape, as a multiple of its blur.</summary>
    public const float Reach = 1.25f;

    private const int Most = 100;

    private readonly Dictionary<Kind, SKImage> images = [];

    public void Draw(SKCanvas canvas, in SKRect shape, float radius, float blur, float pixelsPerUnit, SKPaint paint)
    {
        // Blur 8, radius 10 and 2 pixels per unit give a margin of 20 and a corner of 60. A shape
        // 200 wide is then 440 pixels with its margins, more than 2 * 60, so its picture is only
        // 121 wide: two corners and one pixel to stretch.
        var margin = (int)MathF.Ceiling(blur * Reach * pixelsPerUnit);
        // From the outer edge to where the shadow is even: the part that must not be stretched.
        var corner = 2 * margin + (int)MathF.Ceiling(radius * pixelsPerUnit);
        var width = (int)MathF.Round(shape.Width * pixelsPerUnit) + 2 * margin;
        var height = (int)MathF.Round(shape.Height * pixelsPerUnit) + 2 * margin;
        if (width <= 2 * margin || height <= 2 * margin) return;
        bool wide = width > 2 * corner, high = height > 2 * corner;
        var image = Get(new Kind(wide ? 2 * corner + 1 : width, high ? 2 * corner + 1 : height, margin, radius * pixelsPerUnit, blur * pixelsPerUnit / 2));
        // Smoothed edges would leave visible seams between neighbouring pieces. The setting stays
        // on the caller's paint.
        paint.IsAntialias = false;
        var reach = margin / pixelsPerUnit;
        var whole = new SKRect(shape.Left - reach, shape.Top - reach, shape.Right + reach, shape.Bottom + reach);
        ReadOnlySpan<float> fromX = wide ? [0, corner, corner + 1, image.Width] : [0, image.Width];
        ReadOnlySpan<float> fromY = high ? [0, corner, corner + 1, image.Height] : [0, image.Height];
        var inset = corner / pixelsPerUnit;
        ReadOnlySpan<float> toX = wide ? [whole.Left, whole.Left + inset, whole.Right - inset, whole.Right] : [whole.Left, whole.Right];
        ReadOnlySpan<float> toY = high ? [whole.Top, whole.Top + inset, whole.Bottom - inset, whole.Bottom] : [whole.Top, whole.Bottom];
        var sampling = new SKSamplingOptions(SKFilterMode.Nearest);
        for (var y = 0; y < fromY.Length - 1; y++)
        {
            for (var x = 0; x < fromX.Length - 1; x++)
            {
                // Both indexes reach 1 only if both axes are cut in three. The even middle is then
                // left unpainted.
                if (x == 1 && y == 1) continue;
                canvas.DrawImage(image, new SKRect(fromX[x], fromY[y], fromX[x + 1], fromY[y + 1]), new SKRect(toX[x], toY[y], toX[x + 1], toY[y + 1]), sampling, paint);
            }
        }
    }

    private SKImage Get(in Kind kind)
    {
        if (images.TryGetValue(kind, out var image)) return image;
        // A full store is emptied as a whole, so no picture may be held beyond the `Draw` that
        // asked for it.
        if (images.Count >= Most)
        {
            foreach (var old in images.Values) old.Dispose();
            images.Clear();
        }
        // Only coverage is stored; the colour comes from the paint in `Draw`, so it isn't part of
        // the key.
        using var surface = SKSurface.Create(new SKImageInfo(kind.Width, kind.Height, SKColorType.Alpha8, SKAlphaType.Premul));
        using var paint = new SKPaint { IsAntialias = true };
        using var blur = kind.Sigma > 0.1f ? SKMaskFilter.CreateBlur(SKBlurStyle.Normal, kind.Sigma) : null;
        paint.MaskFilter = blur;
        surface.Canvas.DrawRoundRect(kind.Margin, kind.Margin, kind.Width - 2 * kind.Margin, kind.Height - 2 * kind.Margin, kind.Radius, kind.Radius, paint);
        return images[kind] = surface.Snapshot();
    }

    private readonly record struct Kind(int Width, int Height, int Margin, float Radius, float Sigma);
}
