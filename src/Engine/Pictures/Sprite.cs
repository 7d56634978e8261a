using System.Numerics;
using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>A picture for an <see cref="Image"/>: a texture, a part of one, or a vector drawing.</summary>
public sealed class Sprite
{
    public Sprite(Texture texture, SKRect? part = null, Vector4 border = default, string name = "")
    {
        Texture = texture;
        Part = part ?? new SKRect(0, 0, texture.Width, texture.Height);
        Border = border;
        Name = name;
    }

    public Sprite(VectorDrawing drawing, string name = "")
    {
        Drawing = drawing;
        Part = drawing.ViewBox;
        Name = name;
    }

    public string Name { get; }

    public Texture? Texture { get; }

    public VectorDrawing? Drawing { get; }

    /// <summary>The visible part, in pixels from the top left corner.</summary>
    public SKRect Part { get; }

    /// <summary>The left, top, right and bottom borders, which keep their size when the picture is stretched.</summary>
    public Vector4 Border { get; }

    public float Width => Part.Width;

    public float Height => Part.Height;
}
