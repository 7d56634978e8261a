using System.Numerics;

namespace Gridwise.Engine;

/// <summary>A hard shadow of whatever the object draws.</summary>
public sealed class ShadowEffect : GraphicEffect
{
    private Vector2 distance = new(0, -4);

    /// <summary>How far the shadow falls, y upwards.</summary>
    public Vector2 Distance { get => distance; set => Set(ref distance, value); }

    internal override ReadOnlySpan<Vector2> Copies => new(ref distance);

    internal override float Reach => Math.Max(Math.Abs(distance.X), Math.Abs(distance.Y));
}
