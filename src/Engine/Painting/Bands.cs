using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>Paints a large part of a picture on several threads: it is recorded once, and played back in bands at the same time.</summary>
internal static class Bands
{
    /// <summary>Less takes a thread a few milliseconds, and other programs may keep the other cores busy: a small window needs one.</summary>
    private const int LeastPixels = 1_000_000;

    private const int Most = 12;

    private static readonly ParallelOptions Threads = new() { MaxDegreeOfParallelism = Math.Min(4, Environment.ProcessorCount) };

    private static bool IsWorth(SKRectI area) => Threads.MaxDegreeOfParallelism > 1 && (long)area.Width * area.Height >= LeastPixels;

    /// <summary>Paints a part of a picture. Whatever the painting draws from must stay as it is until this returns.</summary>
    /// <param name="surface">The whole picture.</param>
    /// <param name="pixels">Its memory; without it all is painted in one piece.</param>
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
        // They meet at the same rows in every frame: Skia rounds a smoothed edge differently where it is cut, and would make it flicker.
        var rows = pixels.Height / Most + 1;
        Parallel.For(area.Top / rows, (area.Bottom - 1) / rows + 1, Threads, band =>
        {
            using var part = SKSurface.Create(pixels);
            PaintWithin(part.Canvas, SKRectI.Intersect(area, SKRectI.Create(0, band * rows, pixels.Width, rows)), canvas => canvas.DrawPicture(picture));
        });
    }

    /// <summary>Does something for each row of a picture.</summary>
    public static void EachRow(int width, int height, Action<int> draw)
    {
        if (IsWorth(new SKRectI(0, 0, width, height))) Parallel.For(0, height, Threads, draw);
        else
            for (var y = 0; y < height; y++) draw(y);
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
