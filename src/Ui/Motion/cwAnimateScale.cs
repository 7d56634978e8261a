/*
 * Blends the object's scale between two values; Vector2.Lerp doesn't clamp, so a curve above 1
 * overshoots endScale.
 */
using System.Numerics;

namespace Gridwise.Ui.Motion;

/// <summary>Animates the object's scale.</summary>
public sealed class cwAnimateScale : cwAnimate
{
    public Vector2 startScale { get; set; }
    public Vector2 endScale { get; set; }

    public override void setDelta(float delta) => Rect.Scale = Vector2.Lerp(startScale, endScale, computeDeltaOffset(delta));
}
