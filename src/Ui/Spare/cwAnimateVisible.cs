namespace Gridwise.Ui.Spare;

/// <summary>Switches the object on or off once it has arrived.</summary>
public sealed class cwAnimateVisible : cwAnimate
{
    public bool startVisibility { get; set; }
    public bool endVisibility { get; set; }

    public override void setDelta(float delta) => Node.Active = computeDeltaOffset(delta) >= 1 ? endVisibility : startVisibility;
}
