namespace Gridwise.Ui.Spare;

/// <summary>Animates the object's width.</summary>
public sealed class cwAnimateWidth : cwAnimate
{
    public float startWidth { get; set; }
    public float endWidth { get; set; }

    public override void setDelta(float delta) => Rect.Width = float.Lerp(startWidth, endWidth, computeDeltaOffset(delta));
}
