using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>A graphic painted by a function, for anything that no other graphic can show.</summary>
public sealed class Shape : Graphic
{
    private Action<Painter, SKSize>? paint;
    private float reach;

    /// <summary>The function. Its origin is the rectangle's top left corner, and y points downwards.
    /// Call <see cref="Graphic.Repaint"/> when data that it reads has changed.</summary>
    public Action<Painter, SKSize>? Paint
    {
        get => paint;
        set => Set(ref paint, value);
    }

    /// <summary>How far it paints beyond its rectangle.</summary>
    public float Reach
    {
        get => reach;
        set => Set(ref reach, value);
    }

    protected internal override float Overhang => reach;

    protected internal override void OnPaint(Painter painter, SKSize size) => paint?.Invoke(painter, size);
}
