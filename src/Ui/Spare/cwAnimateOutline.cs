namespace Gridwise.Ui.Spare;

/// <summary>Animates the colour and thickness of the object's outline.</summary>
public sealed class cwAnimateOutline : cwAnimate
{
    public Color startColor { get; set; } = Color.Black;
    public Color endColor { get; set; } = Color.White;
    public float startDistance { get; set; } = 1;
    public float endDistance { get; set; } = 1;

    public override void setDelta(float delta)
    {
        if (Get<OutlineEffect>() is not { } outline)
            return;
        var share = computeDeltaOffset(delta);
        outline.Color = Color.Lerp(startColor, endColor, Math.Clamp(share, 0, 1));
        outline.Thickness = float.Lerp(startDistance, endDistance, share);
    }
}
