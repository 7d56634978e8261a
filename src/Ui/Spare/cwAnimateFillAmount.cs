namespace Gridwise.Ui.Spare;

/// <summary>Animates the visible part of a partially filled image.</summary>
public sealed class cwAnimateFillAmount : cwAnimate
{
    public float startFill { get; set; }
    public float endFill { get; set; }

    public override void setDelta(float delta)
    {
        if (Get<Image>() is { } image)
            image.FillTo = float.Lerp(startFill, endFill, computeDeltaOffset(delta));
    }
}
