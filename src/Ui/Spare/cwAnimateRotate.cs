namespace Gridwise.Ui.Spare;

/// <summary>Animates the object's rotation, in degrees.</summary>
public sealed class cwAnimateRotate : cwAnimate
{
    public float startRotation { get; set; }
    public float endRotation { get; set; }

    public override void setDelta(float delta) => Rect.Rotation = float.Lerp(startRotation, endRotation, computeDeltaOffset(delta));
}
