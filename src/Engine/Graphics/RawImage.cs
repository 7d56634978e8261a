using System.Numerics;
using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>Shows a texture, or a part of it, stretched over the rectangle.</summary>
public sealed class RawImage : Graphic
{
    private Texture? texture;
    private Vector4 uv = new(0, 0, 1, 1);

    public Texture? Texture
    {
        get => texture;
        set
        {
            if (texture == value)
                return;
            Texture.Show(this, texture, value);
            texture = value;
            Repaint();
        }
    }

    /// <summary>The visible part of the texture: x, y, width and height as fractions, from its lower left corner, y upwards.</summary>
    public Vector4 Uv
    {
        get => uv;
        set => Set(ref uv, value);
    }

    protected internal override void OnPaint(Painter painter, SKSize size)
    {
        if (texture is null)
        {
            painter.Canvas.DrawRect(0, 0, size.Width, size.Height, painter.Fill(Color));
            return;
        }
        var part = SKRect.Create(uv.X * texture.Width, (1 - uv.Y - uv.W) * texture.Height, uv.Z * texture.Width, uv.W * texture.Height);
        painter.DrawTexture(texture, part, new SKRect(0, 0, size.Width, size.Height), Color);
    }

    protected internal override void OnCreated() => Texture.Show(this, null, texture);

    protected internal override void OnDestroyed() => Texture.Show(this, texture, null);
}
