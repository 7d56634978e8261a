using System.Numerics;

namespace Gridwise.Ui.Spare;

/// <summary>Animates the offset of the object's hard shadow.</summary>
public sealed class cwAnimateShadowPos : cwAnimate
{
    public Vector2 startPos { get; set; }
    public Vector2 endPos { get; set; }

    public override void setDelta(float delta)
    {
        if (Get<ShadowEffect>() is { } shadow)
            shadow.Distance = Vector2.Lerp(startPos, endPos, computeDeltaOffset(delta));
    }
}
