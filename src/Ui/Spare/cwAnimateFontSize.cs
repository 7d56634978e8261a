namespace Gridwise.Ui.Spare;

/// <summary>Animates the text's font size, in whole numbers.</summary>
public sealed class cwAnimateFontSize : cwAnimate
{
    public float start { get; set; }
    public float end { get; set; }

    public override void setDelta(float delta)
    {
        if (Get<Text>() is { } text)
            text.Size = MathF.Truncate(float.Lerp(start, end, computeDeltaOffset(delta)));
    }
}
