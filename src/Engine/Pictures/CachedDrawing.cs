using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>A drawing that never changes. It is painted once for each size in which it is shown, and then copied.
/// Drawings with the same origin fit together exactly.</summary>
/// <param name="area">The area that it covers, relative to its origin, y downwards.</param>
/// <param name="paint">Paints it in canvas units, around its origin.</param>
public sealed class CachedDrawing(SKRect area, Action<Painter> paint) : IDisposable
{
    private const int MostSizes = 2;

    private readonly List<(float Scale, SKPointI Corner, SKImage Image)> painted = [];

    /// <summary>Draws it with its origin at this point.</summary>
    /// <param name="painter">The painter, whose canvas is already transformed.</param>
    /// <param name="x">From the left.</param>
    /// <param name="y">From the top.</param>
    /// <param name="passing">Whether it is being scaled or rotated, so that this size doesn't need to be cached.</param>
    /// <param name="alpha">The opacity.</param>
    public void Draw(Painter painter, float x = 0, float y = 0, bool passing = false, float alpha = 1)
    {
        var canvas = painter.Canvas;
        var place = canvas.TotalMatrix;
        passing |= place.SkewX != 0 || place.SkewY != 0 || Math.Abs(place.ScaleX - place.ScaleY) > 1e-4f || place.ScaleX <= 0;
        var (scale, corner, image) = At(passing ? painter.PixelsPerUnit : place.ScaleX);
        canvas.Save();
        if (passing)
        {
            canvas.Translate(x, y);
            canvas.Scale(1 / scale);
            canvas.DrawImage(image, corner.X, corner.Y, new SKSamplingOptions(SKFilterMode.Linear), painter.Picture(Color.White.Fade(alpha)));
        }
        else
        {
            var origin = place.MapPoint(x, y);
            canvas.ResetMatrix();
            canvas.DrawImage(
                image,
                MathF.Round(origin.X) + corner.X,
                MathF.Round(origin.Y) + corner.Y,
                new SKSamplingOptions(SKFilterMode.Nearest),
                painter.Picture(Color.White.Fade(alpha))
            );
        }
        canvas.Restore();
    }

    /// <summary>Frees the cached pictures. They are painted again when needed.</summary>
    public void Dispose()
    {
        foreach (var (_, _, image) in painted)
            image.Dispose();
        painted.Clear();
    }

    private (float Scale, SKPointI Corner, SKImage Image) At(float scale)
    {
        foreach (var known in painted)
            if (Math.Abs(known.Scale - scale) < 1e-4f)
                return known;
        if (painted.Count == MostSizes)
        {
            painted[0].Image.Dispose();
            painted.RemoveAt(0);
        }
        var corner = new SKPointI((int)MathF.Floor(area.Left * scale), (int)MathF.Floor(area.Top * scale));
        var size = new SKImageInfo(
            Math.Max(1, (int)MathF.Ceiling(area.Right * scale) - corner.X),
            Math.Max(1, (int)MathF.Ceiling(area.Bottom * scale) - corner.Y),
            SKColorType.Bgra8888,
            SKAlphaType.Premul
        );
        using var surface = SKSurface.Create(size);
        surface.Canvas.Translate(-corner.X, -corner.Y);
        surface.Canvas.Scale(scale);
        using var painter = new Painter { Canvas = surface.Canvas, PixelsPerUnit = scale };
        paint(painter);
        var added = (scale, corner, surface.Snapshot());
        painted.Add(added);
        return added;
    }
}
