/*
 * Forms an outline from eight copies of the graphics, shifted by the thickness in steps of 45
 * degrees.
 */
using System.Numerics;

namespace Gridwise.Engine;

/// <summary>Draws an outline in one colour around the object's graphics.</summary>
public sealed class OutlineEffect : GraphicEffect
{
    private readonly Vector2[] copies = new Vector2[8];
    private float thickness;

    /// <summary>
    /// Goes through the property, as setting the field alone would leave all offsets at zero.
    /// </summary>
    public OutlineEffect() => Thickness = 2;

    public float Thickness
    {
        get => thickness;
        set
        {
            if (thickness == value)
                return;
            // Thickness 2 puts copy 1 at about (1.41, 1.41).
            for (var i = 0; i < copies.Length; i++)
                copies[i] = new Vector2(MathF.Cos(i * MathF.PI / 4), MathF.Sin(i * MathF.PI / 4)) * value;
            Set(ref thickness, value);
        }
    }

    internal override ReadOnlySpan<Vector2> Copies => copies;

    internal override float Reach => thickness;
}
