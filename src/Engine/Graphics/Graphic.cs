using System.Numerics;
using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>A component that paints within its object's rectangle.</summary>
public abstract class Graphic : Component
{
    private Color color = Color.White;
    private Color tint = Color.White;

    /// <summary>The colour in which it is painted, or by which its picture is multiplied.</summary>
    public Color Color
    {
        get => color;
        set
        {
            if (color == value)
                return;
            color = value;
            Repaint();
        }
    }

    /// <summary>The colour by which a control shows its state. It is multiplied with everything that is painted, and can also brighten.</summary>
    public Color Tint
    {
        get => tint;
        set
        {
            if (tint == value)
                return;
            tint = value;
            Repaint();
        }
    }

    public float Alpha
    {
        get => color.A;
        set => Color = color with { A = value };
    }

    /// <summary>Whether it receives pointer events. Turn it off for decoration.</summary>
    public bool TakesHits { get; set; } = true;

    /// <summary>Whether painting has thrown an exception before. Only the first one is logged.</summary>
    internal bool HasFailed { get; set; }

    /// <summary>Paints the graphic. The origin is the rectangle's top left corner, and y points downwards.</summary>
    protected internal abstract void OnPaint(Painter painter, SKSize size);

    /// <summary>How far it paints beyond its rectangle, for example for a shadow.</summary>
    protected internal virtual float Overhang => 0;

    /// <summary>Whether it covers its whole rectangle opaquely, so that nothing behind is visible.</summary>
    protected internal virtual bool IsSolid => false;

    /// <summary>Whether it paints several layers on top of each other. They have to fade together, as otherwise the lower ones would show through.</summary>
    protected internal virtual bool HasLayers => false;

    /// <summary>Whether a point hits the graphic, in the coordinates of <see cref="OnPaint"/>. By default, the whole rectangle counts.</summary>
    protected internal virtual bool IsHit(Vector2 point, SKSize size) => true;

    /// <summary>Has the graphic painted again. Its own properties do that themselves; call it when other data that it reads has changed.</summary>
    public void Repaint() => Node?.Touch(NodeChange.Look);

    private protected override void OnSwitched() => Repaint();

    /// <summary>Stores a new value, and repaints the graphic. The layout then also asks for its preferred size again.</summary>
    protected void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        Repaint();
        if (this is IPreferredSize)
            LayoutSystem.Changed(Node);
    }
}
