using System.Numerics;
using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>Colours that run into each other across a shape.</summary>
public sealed class Gradient
{
    private readonly SKColor[] colors;
    private readonly float[] stops;
    private readonly Vector2 from, to;
    private readonly bool radial;
    private Made? made;

    private Gradient(Vector2 from, Vector2 to, bool radial, (float At, Color Color)[] stops)
    {
        this.from = from;
        this.to = to;
        this.radial = radial;
        colors = Array.ConvertAll(stops, stop => stop.Color.ToSkia());
        this.stops = Array.ConvertAll(stops, stop => stop.At);
    }

    /// <summary>From the top edge to the bottom edge.</summary>
    public static Gradient Down(Color top, Color bottom) => Down((0, top), (1, bottom));

    public static Gradient Down(params (float At, Color Color)[] stops) => new(default, new Vector2(0, 1), false, stops);

    /// <summary>From the left edge to the right edge.</summary>
    public static Gradient Across(params (float At, Color Color)[] stops) => new(default, new Vector2(1, 0), false, stops);

    /// <summary>From one point of the shape to another, both 0 to 1, y downwards.</summary>
    public static Gradient Between(Vector2 from, Vector2 to, params (float At, Color Color)[] stops) => new(from, to, false, stops);

    /// <summary>Outwards from a point of the shape; the radius is a share of half its width.</summary>
    public static Gradient Round(Vector2 centre, float radius, params (float At, Color Color)[] stops) => new(centre, new Vector2(radius), true, stops);

    /// <summary>Outwards from the middle to the nearer edges.</summary>
    public static Gradient Round(params (float At, Color Color)[] stops) => Round(new Vector2(0.5f), 1, stops);

    internal SKShader For(SKSize size)
    {
        if (made is { } last && last.Size == size) return last.Shader;
        var start = new SKPoint(from.X * size.Width, from.Y * size.Height);
        var shader = radial
            ? SKShader.CreateRadialGradient(start, Math.Max(0.01f, to.X * size.Width / 2), colors, stops, SKShaderTileMode.Clamp)
            : SKShader.CreateLinearGradient(start, new SKPoint(to.X * size.Width, to.Y * size.Height), colors, stops, SKShaderTileMode.Clamp);
        made = new Made(size, shader);
        return shader;
    }

    private sealed record Made(SKSize Size, SKShader Shader);
}
