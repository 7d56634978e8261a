using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>A drawing made by a function, for what no other graphic draws.</summary>
public sealed class Shape : Graphic
{
    private Action<Painter, SKSize>? paint;
    private float reach;

    /// <summary>Paints into a space with its origin at the rectangle's top left corner, y downwards. Call <see cref="Graphic.Repaint"/> when what it reads has changed.</summary>
    public Action<Painter, SKSize>? Paint { get => paint; set => Set(ref paint, value); }

    /// <summary>How far it paints beyond its rectangle.</summary>
    public float Reach { get => reach; set => Set(ref reach, value); }

    protected internal override float Overhang => reach;

    protected internal override void OnPaint(Painter painter, SKSize size) => paint?.Invoke(painter, size);
}
