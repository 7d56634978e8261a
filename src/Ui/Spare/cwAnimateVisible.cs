namespace Gridwise.Ui.Spare;

/// <summary>Activates or deactivates the object at the end of the animation.</summary>
public sealed class cwAnimateVisible : cwAnimate
{
    public bool startVisibility { get; set; }
    public bool endVisibility { get; set; }

    public override void setDelta(float delta) => Node.Active = computeDeltaOffset(delta) >= 1 ? endVisibility : startVisibility;
}
