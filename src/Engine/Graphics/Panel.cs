using System.Numerics;
using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>A rounded rectangle with a plain or gradient fill, and optionally a border, a soft shadow and a solid lower edge.</summary>
public sealed class Panel : Graphic, IRaised
{
    private float radius;
    private float borderWidth;
    private float shadowBlur;
    private float edge;
    private float sunk;
    private Vector2 shadowOffset;
    private Gradient? gradient;
    private Color border = Color.Black;
    private Color shadow = Color.Clear;
    private Color edgeColor = Color.Black.Fade(0.16f);

    /// <summary>The corner radius. With half the height or more, the ends are round.</summary>
    public float Radius
    {
        get => radius;
        set => Set(ref radius, value);
    }

    /// <summary>The gradient that replaces the colour. The colour's alpha still applies.</summary>
    public Gradient? Gradient
    {
        get => gradient;
        set => Set(ref gradient, value);
    }

    public Color Border
    {
        get => border;
        set => Set(ref border, value);
    }

    /// <summary>The width of the border, which is inside the rectangle.</summary>
    public float BorderWidth
    {
        get => borderWidth;
        set => Set(ref borderWidth, value);
    }

    /// <summary>The colour of the soft shadow. Clear for no shadow.</summary>
    public Color Shadow
    {
        get => shadow;
        set => Set(ref shadow, value);
    }

    /// <summary>How far the shadow's blur extends.</summary>
    public float ShadowBlur
    {
        get => shadowBlur;
        set => Set(ref shadowBlur, value);
    }

    /// <summary>The shadow's offset, y upwards.</summary>
    public Vector2 ShadowOffset
    {
        get => shadowOffset;
        set => Set(ref shadowOffset, value);
    }

    /// <summary>The height of the solid edge below the rectangle.</summary>
    public float Edge
    {
        get => edge;
        set => Set(ref edge, value);
    }

    public Color EdgeColor
    {
        get => edgeColor;
        set => Set(ref edgeColor, value);
    }

    public float Sunk
    {
        get => sunk;
        set => Set(ref sunk, value);
    }

    protected internal override float Overhang =>
        Math.Max(edge - sunk, shadow.A > 0 ? shadowBlur * ShadowCache.Reach + Math.Max(Math.Abs(shadowOffset.X), Math.Abs(shadowOffset.Y)) : 0);

    protected internal override bool IsSolid => radius <= 0 && Color.A * Tint.A >= 1 && (gradient is null || gradient.IsSolid);

    protected internal override bool HasLayers => shadow.A > 0 || edge > sunk || borderWidth > 0;

    protected internal override void OnPaint(Painter painter, SKSize size)
    {
        var canvas = painter.Canvas;
        var corner = Math.Min(radius, Math.Min(size.Width, size.Height) / 2);
        if (shadow.A > 0)
        {
            var shape = SKRect.Create(shadowOffset.X, -shadowOffset.Y, size.Width, size.Height);
            painter.DrawShadow(shape, corner, shadowBlur, shadow.Fade(shadow.A * Color.A));
        }
        if (edge - sunk > 0)
            canvas.DrawRoundRect(0, edge - sunk, size.Width, size.Height, corner, corner, painter.Fill(edgeColor.Fade(edgeColor.A * Color.A)));
        canvas.DrawRoundRect(0, 0, size.Width, size.Height, corner, corner, gradient is null ? painter.Fill(Color) : painter.Fill(gradient, size, Color.A));
        if (borderWidth <= 0)
            return;
        var half = borderWidth / 2;
        var inner = Math.Max(0, corner - half);
        canvas.DrawRoundRect(
            half,
            half,
            size.Width - borderWidth,
            size.Height - borderWidth,
            inner,
            inner,
            painter.Stroke(border.Fade(border.A * Color.A), borderWidth)
        );
    }
}
