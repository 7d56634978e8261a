using System.Numerics;
using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>Where and how an object was last painted. When it changes, this tells which area has to be repainted.</summary>
internal sealed class PaintedState
{
    public Stale Stale = Stale.Look | Stale.Whole | Stale.Below;

    /// <summary>Whether the object itself is visible, regardless of the objects above it.</summary>
    public bool Seen;

    /// <summary>Converts from the object's painting space (origin at the top left corner, y downwards) to its parent's.</summary>
    public Matrix3x2 ToParent;

    public Vector2 Size;

    /// <summary>The area that its own graphics cover, in its painting space. Empty if it has none.</summary>
    public SKRect Own;

    /// <summary>The area that the object and everything below it cover, in its painting space.</summary>
    public SKRect Whole;

    public Graphic[] Graphics = [];
    public GraphicEffect[] Effects = [];
    public Canvas? Canvas;
    public CanvasGroup? Group;
    public Mask? Mask;

    /// <summary>The cached picture of this part of the tree, if it is painted through one.</summary>
    public CachedPicture? Cached;

    /// <summary>The object's rectangle. Empty if margins make its size negative.</summary>
    public SKRect Frame => new(0, 0, Math.Max(0, Size.X), Math.Max(0, Size.Y));

    public float Opacity => Group is { Enabled: true } group ? group.Alpha : 1;

    public void ReadComponents(Node node)
    {
        Canvas = null;
        Group = null;
        Mask = null;
        int graphics = 0;
        int effects = 0;
        var same = true;
        for (var i = 0; i < node.Components.Count; i++)
        {
            switch (node.Components[i])
            {
                case Graphic graphic:
                    same &= graphics < Graphics.Length && Graphics[graphics] == graphic;
                    graphics++;
                    break;
                case GraphicEffect effect:
                    same &= effects < Effects.Length && Effects[effects] == effect;
                    effects++;
                    break;
                case Canvas canvas:
                    Canvas ??= canvas;
                    break;
                case CanvasGroup group:
                    Group ??= group;
                    break;
                case Mask { Enabled: true } mask:
                    Mask ??= mask;
                    break;
            }
        }
        if (same && graphics == Graphics.Length && effects == Effects.Length)
            return;
        Graphics = [.. node.Components.OfType<Graphic>()];
        Effects = [.. node.Components.OfType<GraphicEffect>()];
    }

    public void Measure()
    {
        Own = SKRect.Empty;
        var reach = -1f;
        foreach (var graphic in Graphics)
            if (graphic.Enabled)
                reach = Math.Max(reach, graphic.Overhang);
        if (reach < 0)
            return;
        var around = 0f;
        foreach (var effect in Effects)
            if (effect.Enabled)
                around = Math.Max(around, effect.Reach);
        reach += around;
        Own = SKRect.Inflate(Frame, reach, reach);
    }
}
