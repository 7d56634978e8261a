using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>A picture in memory: decoded, written pixel by pixel, or painted into. The graphics that show it are repainted when it changes.</summary>
public sealed class Texture : IDisposable
{
    /// <summary>The maximum width and height, which is more than any screen shows.
    /// Without a limit, a file of a few bytes could contain billions of pixels.</summary>
    private const int LargestSide = 4096;

    private readonly List<Graphic> viewers = [];
    private readonly SKBitmap? bitmap;
    private readonly SKSurface? surface;
    private readonly List<SKImage> halves = [];
    private SKImage? image;

    public Texture(SKImage image)
    {
        this.image = image;
        Width = image.Width;
        Height = image.Height;
    }

    /// <summary>Creates a transparent texture to write or paint into.</summary>
    public Texture(int width, int height)
        : this(width, height, true) { }

    /// <param name="blank">Whether to clear the memory. False if everything is painted over at once: the first access to so much memory is slow,
    /// and the painting threads can share that work.</param>
    internal Texture(int width, int height, bool blank)
    {
        Width = Math.Max(1, width);
        Height = Math.Max(1, height);
        bitmap = new SKBitmap(new SKImageInfo(Width, Height, SKColorType.Bgra8888, SKAlphaType.Premul));
        if (blank)
            bitmap.Erase(SKColors.Transparent);
        surface = SKSurface.Create(bitmap.Info, bitmap.GetPixels(), bitmap.RowBytes);
    }

    public int Width { get; }

    public int Height { get; }

    public bool Disposed { get; private set; }

    /// <summary>Whether it is shown with sharp pixel edges instead of smoothed.</summary>
    public bool Pixelated { get; init; }

    public SKImage Image => image ??= SKImage.FromPixels(bitmap!.Info, bitmap.GetPixels(), bitmap.RowBytes);

    /// <summary>Decodes a PNG or JPEG file. Null if it is invalid, or too large for the memory.</summary>
    public static Texture? FromBytes(byte[] bytes, bool pixelated = false)
    {
        if (bytes.Length == 0 || SKImage.FromEncodedData(bytes) is not { } encoded)
            return null;
        if (encoded.Width > LargestSide || encoded.Height > LargestSide)
        {
            encoded.Dispose();
            return null;
        }
        // Decode it now, as otherwise that would happen at each painting.
        var raster = encoded.ToRasterImage(true);
        if (raster is null)
            return null;
        if (raster != encoded)
            encoded.Dispose();
        return new Texture(raster) { Pixelated = pixelated };
    }

    /// <summary>Decodes a JPEG file at a reduced size that is enough for this width in pixels.</summary>
    public static Texture? FromBytes(byte[] bytes, float width)
    {
        using var data = SKData.CreateCopy(bytes);
        using var codec = SKCodec.Create(data);
        if (codec is not { Info: { Width: <= LargestSide, Height: <= LargestSide } whole })
            return null;
        // Phones store photos as the sensor saw them, with a note on how to turn them, which this reader ignores.
        if (codec.EncodedOrigin != SKEncodedOrigin.TopLeft)
            return FromBytes(bytes);
        var size = codec.GetScaledDimensions(Shrink(width / whole.Width, whole.Width, whole.Height, out _));
        using var bitmap = new SKBitmap(new SKImageInfo(size.Width, size.Height, SKColorType.Bgra8888, SKAlphaType.Premul));
        if (codec.GetPixels(bitmap.Info, bitmap.GetPixels()) != SKCodecResult.Success)
            return null;
        bitmap.SetImmutable();
        return new Texture(SKImage.FromBitmap(bitmap));
    }

    /// <summary>Creates a texture from one colour per pixel, in rows from the top, which is shown with sharp edges.</summary>
    public static Texture FromPixels(int width, int height, ReadOnlySpan<Color> pixels)
    {
        var texture = new Texture(width, height) { Pixelated = true };
        texture.SetPixels(pixels);
        return texture;
    }

    /// <summary>Reads all pixels, in rows from the top.</summary>
    public Color[] GetPixels()
    {
        using var copy = new SKBitmap(new SKImageInfo(Width, Height, SKColorType.Bgra8888, SKAlphaType.Unpremul));
        Image.ReadPixels(copy.Info, copy.GetPixels(), copy.RowBytes, 0, 0);
        var pixels = new Color[Width * Height];
        var source = copy.GetPixelSpan();
        for (var i = 0; i < pixels.Length; i++)
            pixels[i] = Color.Bytes(source[i * 4 + 2], source[i * 4 + 1], source[i * 4], source[i * 4 + 3]);
        return pixels;
    }

    /// <summary>Writes all pixels, in rows from the top.</summary>
    public unsafe void SetPixels(ReadOnlySpan<Color> pixels)
    {
        if (bitmap is null)
            throw new InvalidOperationException("A decoded picture can't be written to.");
        if (pixels.Length != Width * Height)
            throw new ArgumentException($"{Width} x {Height} pixels are needed, not {pixels.Length}.");
        // Writing to freed memory would end the program. An object that is being destroyed may still try to.
        if (Disposed)
            return;
        var target = new Span<uint>((void*)bitmap.GetPixels(), pixels.Length);
        for (var i = 0; i < pixels.Length; i++)
            target[i] = (uint)SKPMColor.PreMultiply(pixels[i].ToSkia());
        bitmap.NotifyPixelsChanged();
        Changed();
    }

    /// <summary>Paints an object and everything below it into the texture, with its current layout, even if it isn't on screen.</summary>
    /// <param name="node">The object. Its top left corner is at that of the texture.</param>
    /// <param name="scale">The texture's pixels per canvas unit.</param>
    /// <param name="ground">The background colour.</param>
    public void Draw(Node node, float scale, Color ground = default)
    {
        var world = World.Current;
        world.LayOut();
        Draw(canvas =>
        {
            canvas.Clear(ground.ToSkia());
            world.Renderer.Paint(canvas, node, scale);
        });
    }

    /// <summary>Paints into the texture with a function, in pixels.</summary>
    public void Draw(Action<SKCanvas> paint)
    {
        var canvas = Surface.Canvas;
        canvas.Save();
        paint(canvas);
        canvas.Restore();
        surface!.Flush();
        Changed();
    }

    /// <summary>Repaints parts of the texture, in pixels.</summary>
    internal void Draw(List<SKRectI> parts, Action<SKCanvas, SKRectI> paint)
    {
        using var pixels = bitmap?.PeekPixels();
        foreach (var part in parts)
            ParallelPainter.Paint(Surface, pixels, part, canvas => paint(canvas, part));
        surface!.Flush();
        Changed();
    }

    /// <summary>The memory of a texture that is painted into, in rows without gaps.</summary>
    internal nint Pixels => bitmap!.GetPixels();

    internal unsafe Span<uint> RowAt(int y) => new((uint*)bitmap!.GetPixels() + (long)y * Width, Width);

    /// <summary>The upper left part in its current state.</summary>
    internal SKImage View(int width, int height) => SKImage.FromPixels(bitmap!.Info.WithSize(width, height), bitmap.GetPixels(), bitmap.RowBytes);

    private SKSurface Surface => surface ?? throw new InvalidOperationException("A decoded picture can't be drawn into.");

    /// <summary>Frees the memory. Graphics that still use the texture show nothing.</summary>
    public void Dispose()
    {
        if (Disposed)
            return;
        Disposed = true;
        foreach (var viewer in viewers)
            viewer.Repaint();
        Forget();
        surface?.Dispose();
        bitmap?.Dispose();
    }

    /// <summary>Has a graphic repainted whenever its new texture changes, and no longer for the old one.</summary>
    internal static void Show(Graphic viewer, Texture? before, Texture? now)
    {
        before?.viewers.Remove(viewer);
        if (viewer is { IsCreated: true, IsEnding: false })
            now?.viewers.Add(viewer);
    }

    /// <summary>The picture, halved as often as possible without losing sharpness at this width in pixels.</summary>
    public SKImage ImageFor(float width) => ShrunkFor(width / Width, out _);

    /// <summary>The picture, halved as often as possible without losing sharpness at this scale. Without that, small views would flicker.</summary>
    internal SKImage ShrunkFor(float scale, out float shrunk)
    {
        shrunk = Shrink(scale, Width, Height, out var halvings);
        while (halves.Count < halvings)
        {
            var larger = halves.Count == 0 ? Image : halves[^1];
            using var half = SKSurface.Create(new SKImageInfo((larger.Width + 1) / 2, (larger.Height + 1) / 2, SKColorType.Bgra8888, SKAlphaType.Premul));
            half.Canvas.Scale(0.5f);
            half.Canvas.DrawImage(larger, 0, 0, new SKSamplingOptions(SKFilterMode.Linear));
            halves.Add(half.Snapshot());
        }
        return halvings == 0 ? Image : halves[halvings - 1];
    }

    /// <summary>The fraction to which a picture can be shrunk by repeated halving, without losing sharpness at this scale.</summary>
    private static float Shrink(float scale, int width, int height, out int halvings)
    {
        var shrunk = 1f;
        for (halvings = 0; scale < shrunk * 0.6f && Math.Min(width, height) * shrunk >= 4; halvings++)
            shrunk /= 2;
        return shrunk;
    }

    private void Forget()
    {
        image?.Dispose();
        image = null;
        foreach (var half in halves)
            half.Dispose();
        halves.Clear();
    }

    private void Changed()
    {
        // The pixel memory is shared, so create a new image. Otherwise Skia would continue to use data derived from the old pixels.
        Forget();
        foreach (var viewer in viewers)
            viewer.Repaint();
    }
}
