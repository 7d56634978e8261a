using System.Numerics;
using System.Runtime.Intrinsics;
using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>Draws a picture rotated or scaled, with smoothing. For rotated ones, Skia takes eight times as long.</summary>
internal sealed unsafe class Sampler : IDisposable
{
    /// <summary>The fractional bits of the fixed-point source coordinates.</summary>
    private const int Bits = 16;

    /// <summary>A buffer for each picture of a frame, as the pictures are only shown after the whole frame was recorded. The next frame reuses them.</summary>
    private readonly List<Texture> buffers = [];
    private int used;

    /// <summary>Starts a frame. Buffers that the last one didn't need are freed.</summary>
    public void Begin()
    {
        for (; buffers.Count > used; buffers.RemoveAt(buffers.Count - 1))
            buffers[^1].Dispose();
        used = 0;
    }

    /// <param name="picture">The picture. Its outermost pixels must be transparent.</param>
    /// <param name="place">Converts from the picture's pixels to the canvas's.</param>
    public void Draw(SKCanvas canvas, Texture picture, in Matrix3x2 place, SKPaint paint)
    {
        var bounds = place.Map(new SKRect(0, 0, picture.Width, picture.Height));
        var area = SKRectI.Intersect(canvas.DeviceClipBounds, SKRectI.Ceiling(bounds, true));
        if (area.Width <= 0 || area.Height <= 0 || !Matrix3x2.Invert(place, out var back))
            return;
        var drawn = Buffer(area.Width, area.Height);
        ParallelPainter.EachRow(area.Width, area.Height, y =>
        {
            // Sample at the centres of the pixels.
            var from = Vector2.Transform(new Vector2(area.Left + 0.5f, area.Top + y + 0.5f), back) - new Vector2(0.5f);
            DrawRow(picture, from, new Vector2(back.M11, back.M12), drawn.RowAt(y)[..area.Width]);
        });
        using var image = drawn.View(area.Width, area.Height);
        canvas.ResetMatrix();
        canvas.DrawImage(image, area.Left, area.Top, new SKSamplingOptions(SKFilterMode.Nearest), paint);
    }

    public void Dispose()
    {
        used = 0;
        Begin();
    }

    private Texture Buffer(int width, int height)
    {
        if (used == buffers.Count)
            buffers.Add(new Texture(width, height, false));
        else if (buffers[used] is var small && (small.Width < width || small.Height < height))
        {
            small.Dispose();
            buffers[used] = new Texture(Math.Max(width, small.Width), Math.Max(height, small.Height), false);
        }
        return buffers[used++];
    }

    private static void DrawRow(Texture picture, Vector2 from, Vector2 step, Span<uint> into)
    {
        var (first, last) = (0f, (float)into.Length);
        Narrow(from.X, step.X, picture.Width - 1, ref first, ref last);
        Narrow(from.Y, step.Y, picture.Height - 1, ref first, ref last);
        var (start, end) = ((int)MathF.Ceiling(first), (int)MathF.Ceiling(last));
        var (dx, dy) = (Fixed(step.X), Fixed(step.Y));
        var (x, y) = (Fixed(from.X) + start * dx, Fixed(from.Y) + start * dy);
        // Correct rounding errors at both ends of the row.
        for (; start < end && !IsInside(picture, x, y); start++)
            (x, y) = (x + dx, y + dy);
        while (start < end && !IsInside(picture, x + (end - 1 - start) * dx, y + (end - 1 - start) * dy))
            end--;
        if (start >= end)
        {
            into.Clear();
            return;
        }
        into[..start].Clear();
        into[end..].Clear();
        fixed (uint* pixels = into)
            Sample((uint*)picture.Pixels, picture.Width, pixels + start, pixels + end, x, y, dx, dy);
    }

    /// <summary>Interpolates each pixel between the four nearest ones of the source.</summary>
    private static void Sample(uint* source, int width, uint* into, uint* end, int x, int y, int dx, int dy)
    {
        var half = Vector128.Create((ushort)128);
        for (; into < end; into++)
        {
            var corner = source + (nint)(y >> Bits) * width + (x >> Bits);
            var above = Vector128.WidenLower(Vector128.CreateScalarUnsafe(*(ulong*)corner).AsByte());
            var below = Vector128.WidenLower(Vector128.CreateScalarUnsafe(*(ulong*)(corner + width)).AsByte());
            var left = (above << 8) + (below - above) * Vector128.Create((ushort)(byte)(y >> Bits - 8)) + half >>> 8;
            var right = Vector128.Shuffle(left.AsUInt64(), Vector128.Create(1UL, 1UL)).AsUInt16();
            var mixed = (left << 8) + (right - left) * Vector128.Create((ushort)(byte)(x >> Bits - 8)) + half;
            // Take the upper byte of each result.
            *into = Vector128.Shuffle(mixed.AsByte(), Vector128.Create((byte)1, 3, 5, 7, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0)).AsUInt32().ToScalar();
            x += dx;
            y += dy;
        }
    }

    /// <summary>Limits a range of steps to those whose position is between 0 and the end.</summary>
    private static void Narrow(float from, float step, float end, ref float first, ref float last)
    {
        if (Math.Abs(step) < 1e-6f)
        {
            if (from < 0 || from >= end)
                last = first;
            return;
        }
        var (a, b) = (-from / step, (end - from) / step);
        first = Math.Max(first, Math.Min(a, b));
        last = Math.Max(first, Math.Min(last, Math.Max(a, b)));
    }

    private static bool IsInside(Texture picture, int x, int y) => x >= 0 && y >= 0 && x >> Bits < picture.Width - 1 && y >> Bits < picture.Height - 1;

    private static int Fixed(float value) => (int)MathF.Round(value * (1 << Bits));
}
