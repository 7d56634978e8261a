using System.Numerics;

namespace Gridwise.Ui.Spare;

/// <summary>Animates the object's width and height.</summary>
public sealed class cwAnimateSize : cwAnimate
{
    public Vector2 startSize { get; set; }
    public Vector2 endSize { get; set; }

    public override void setDelta(float delta) => Rect.Size = Vector2.Lerp(startSize, endSize, computeDeltaOffset(delta));
}
