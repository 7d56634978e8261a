using System.Numerics;

namespace Gridwise.Ui.Spare;

/// <summary>Animates the object's position and size.</summary>
public sealed class cwAnimatePosSize : cwAnimatePos
{
    public Vector2 startSize { get; set; }
    public Vector2 endSize { get; set; }

    public override void setDelta(float delta)
    {
        base.setDelta(delta);
        Rect.Size = Vector2.Lerp(startSize, endSize, computeDeltaOffset(delta));
    }
}
