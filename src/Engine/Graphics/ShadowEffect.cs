using System.Numerics;

namespace Gridwise.Engine;

/// <summary>Draws a hard shadow of the object's graphics.</summary>
public sealed class ShadowEffect : GraphicEffect
{
    private Vector2 distance = new(0, -4);

    /// <summary>The shadow's offset, y upwards.</summary>
    public Vector2 Distance
    {
        get => distance;
        set => Set(ref distance, value);
    }

    internal override ReadOnlySpan<Vector2> Copies => new(ref distance);

    internal override float Reach => Math.Max(Math.Abs(distance.X), Math.Abs(distance.Y));
}
