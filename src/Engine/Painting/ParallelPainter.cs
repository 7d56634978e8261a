using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>Paints large areas on several threads: the painting is recorded once, and then played back in horizontal bands at the same time.</summary>
internal static class ParallelPainter
{
    /// <summary>The minimum number of pixels for that. Smaller areas take one thread only a few milliseconds,
    /// and other programs may be using the other cores.</summary>
    private const int LeastPixels = 1_000_000;

    private const int Most = 12;

    private static readonly ParallelOptions Threads = new() { MaxDegreeOfParallelism = Math.Min(4, Environment.ProcessorCount) };

    private static bool IsWorth(SKRectI area) => Threads.MaxDegreeOfParallelism > 1 && (long)area.Width * area.Height >= LeastPixels;

    /// <summary>Paints an area of a picture. The data that the function reads must not change until this returns.</summary>
    /// <param name="surface">The whole picture.</param>
    /// <param name="pixels">The picture's memory. If null, everything is painted on this thread.</param>
    public static void Paint(SKSurface surface, SKPixmap? pixels, SKRectI area, Action<SKCanvas> paint)
    {
        if (pixels is null || !IsWorth(area))
        {
            PaintWithin(surface.Canvas, area, paint);
            return;
        }
        using var recorder = new SKPictureRecorder();
        PaintWithin(recorder.BeginRecording(area, true), area, paint);
        using var picture = recorder.EndRecording();
        // The bands have the same borders in every frame. Skia rounds smoothed edges differently where they are cut, so moving borders would flicker.
        var rows = pixels.Height / Most + 1;
        Parallel.For(area.Top / rows, (area.Bottom - 1) / rows + 1, Threads, band =>
        {
            using var part = SKSurface.Create(pixels);
            PaintWithin(part.Canvas, SKRectI.Intersect(area, SKRectI.Create(0, band * rows, pixels.Width, rows)), canvas => canvas.DrawPicture(picture));
        });
    }

    /// <summary>Calls a function for each row of a picture, on several threads if that is worth it.</summary>
    public static void EachRow(int width, int height, Action<int> draw)
    {
        if (IsWorth(new SKRectI(0, 0, width, height)))
            Parallel.For(0, height, Threads, draw);
        else
            for (var y = 0; y < height; y++)
                draw(y);
    }

    private static void PaintWithin(SKCanvas canvas, SKRectI area, Action<SKCanvas> paint)
    {
        canvas.Save();
        canvas.ResetMatrix();
        canvas.ClipRect(area);
        paint(canvas);
        canvas.Restore();
    }
}
