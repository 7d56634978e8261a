using System.Numerics;
using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>A component that paints within its object's rectangle.</summary>
public abstract class Graphic : Component
{
    private Color color = Color.White, tint = Color.White;

    /// <summary>The colour it is drawn or tinted in.</summary>
    public Color Color
    {
        get => color;
        set
        {
            if (color == value) return;
            color = value;
            Repaint();
        }
    }

    /// <summary>What a control lays over the graphic's own colours to show its state: multiplied with all that it paints, may brighten.</summary>
    public Color Tint { get => tint; set { if (tint == value) return; tint = value; Repaint(); } }

    public float Alpha { get => color.A; set => Color = color with { A = value }; }

    /// <summary>Whether a pointer above it touches it. Off for what only decorates.</summary>
    public bool TakesHits { get; set; } = true;

    /// <summary>Its painting threw once and was logged.</summary>
    internal bool HasFailed { get; set; }

    /// <summary>Paints into a space with its origin at the rectangle's top left corner, y downwards.</summary>
    protected internal abstract void OnPaint(Painter painter, SKSize size);

    /// <summary>How far it paints beyond its rectangle, such as for a shadow.</summary>
    protected internal virtual float Overhang => 0;

    /// <summary>Whether it hides all that lies behind its rectangle, up to the edges.</summary>
    protected internal virtual bool IsSolid => false;

    /// <summary>Whether it lays one thing over another, which would show through if each faded by itself.</summary>
    protected internal virtual bool HasLayers => false;

    /// <summary>Whether a point, measured as in <see cref="OnPaint"/>, touches it. The rectangle by default.</summary>
    protected internal virtual bool IsHit(Vector2 point, SKSize size) => true;

    /// <summary>Says that it looks different. Its own setters do; call it when something else that it reads has changed.</summary>
    public void Repaint() => Node?.Touch(NodeChange.Look);

    private protected override void OnSwitched() => Repaint();

    /// <summary>Stores a value and repaints if it is new; what the layout asks for its size is asked again.</summary>
    protected void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        Repaint();
        if (this is IPreferredSize) LayoutSystem.Changed(Node);
    }
}
