using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>A picture in memory.</summary>
public sealed class Texture(SKImage image)
{
    public SKImage Image { get; } = image;

    public int Width => Image.Width;

    public int Height => Image.Height;

    /// <summary>Decodes a PNG or JPEG; null when it is none.</summary>
    public static Texture? FromBytes(byte[] bytes) => SKImage.FromEncodedData(bytes) is { } image ? new Texture(image) : null;
}
