using System.Numerics;
using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>A linear or radial colour gradient.</summary>
public sealed class Gradient
{
    private const int MostKept = 8;

    private readonly Color[] colors;
    private readonly float[] stops;
    private readonly Vector2 from;
    private readonly Vector2 to;
    private readonly bool radial;
    private Made[] made = [];

    private Gradient(Vector2 from, Vector2 to, bool radial, (float At, Color Color)[] stops)
    {
        this.from = from;
        this.to = to;
        this.radial = radial;
        colors = Array.ConvertAll(stops, stop => stop.Color);
        this.stops = Array.ConvertAll(stops, stop => stop.At);
    }

    internal bool IsSolid => Array.TrueForAll(colors, color => color.A >= 1);

    /// <summary>A gradient from the top edge to the bottom edge.</summary>
    public static Gradient Down(Color top, Color bottom) => Down((0, top), (1, bottom));

    public static Gradient Down(params (float At, Color Color)[] stops) => new(default, new Vector2(0, 1), false, stops);

    /// <summary>A gradient from the left edge to the right edge.</summary>
    public static Gradient Across(params (float At, Color Color)[] stops) => new(default, new Vector2(1, 0), false, stops);

    /// <summary>A radial gradient around a point of the shape. The radius is a fraction of half its width.</summary>
    public static Gradient Round(Vector2 centre, float radius, params (float At, Color Color)[] stops) => new(centre, new Vector2(radius), true, stops);

    /// <summary>A radial gradient from the centre to the nearer edges.</summary>
    public static Gradient Round(params (float At, Color Color)[] stops) => Round(new Vector2(0.5f), 1, stops);

    /// <summary>The gradient for a shape of this size. It is calculated once per size, as copying pixels is far cheaper than interpolating colours
    /// again.</summary>
    internal SKShader For(SKSize size, float pixelsPerUnit, Color tint)
    {
        foreach (var known in made)
            if (known.Size == size && known.PixelsPerUnit == pixelsPerUnit && known.Tint == tint)
                return known.Shader;
        var shader = Make(size, pixelsPerUnit, tint);
        // Several worlds may share a gradient, so replace the list and never change it.
        made = [new Made(size, pixelsPerUnit, tint, shader), .. made.Take(MostKept - 1)];
        return shader;
    }

    private SKShader Make(SKSize size, float pixelsPerUnit, Color tint)
    {
        // A vertical or horizontal gradient only needs a single line of pixels.
        var width = !radial && from.X == to.X ? 1 : Math.Max(1, (int)MathF.Ceiling(size.Width * pixelsPerUnit));
        var height = !radial && from.Y == to.Y ? 1 : Math.Max(1, (int)MathF.Ceiling(size.Height * pixelsPerUnit));
        using var mixed = Mix(size, Array.ConvertAll(colors, color => (color * tint).ToSkia()));
        using var paint = new SKPaint { Shader = mixed };
        using var surface = SKSurface.Create(new SKImageInfo(width, height, SKColorType.Bgra8888, SKAlphaType.Premul));
        surface.Canvas.Scale(pixelsPerUnit);
        surface.Canvas.DrawPaint(paint);
        using var image = surface.Snapshot();
        return image.ToShader(
            SKShaderTileMode.Clamp,
            SKShaderTileMode.Clamp,
            new SKSamplingOptions(SKFilterMode.Nearest),
            SKMatrix.CreateScale(1 / pixelsPerUnit, 1 / pixelsPerUnit)
        );
    }

    private SKShader Mix(SKSize size, SKColor[] tinted)
    {
        var start = new SKPoint(from.X * size.Width, from.Y * size.Height);
        return radial
            ? SKShader.CreateRadialGradient(start, Math.Max(0.01f, to.X * size.Width / 2), tinted, stops, SKShaderTileMode.Clamp)
            : SKShader.CreateLinearGradient(start, new SKPoint(to.X * size.Width, to.Y * size.Height), tinted, stops, SKShaderTileMode.Clamp);
    }

    private sealed record Made(SKSize Size, float PixelsPerUnit, Color Tint, SKShader Shader);
}
