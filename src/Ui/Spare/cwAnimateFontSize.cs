namespace Gridwise.Ui.Spare;

/// <summary>Moves the size of the object's letters, in whole steps.</summary>
public sealed class cwAnimateFontSize : cwAnimate
{
    public float start { get; set; }
    public float end { get; set; }

    public override void setDelta(float delta)
    {
        if (Get<Text>() is { } text) text.Size = MathF.Truncate(float.Lerp(start, end, computeDeltaOffset(delta)));
    }
}
