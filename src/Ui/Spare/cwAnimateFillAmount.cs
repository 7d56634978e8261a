namespace Gridwise.Ui.Spare;

/// <summary>Moves how much is seen of an image that fills up.</summary>
public sealed class cwAnimateFillAmount : cwAnimate
{
    public float startFill { get; set; }
    public float endFill { get; set; }

    public override void setDelta(float delta)
    {
        if (Get<Image>() is { } image) image.FillTo = float.Lerp(startFill, endFill, computeDeltaOffset(delta));
    }
}
