namespace Gridwise.Ui.Spare;

/// <summary>Animates the colour of the object's graphic.</summary>
public sealed class cwAnimateFadeColor : cwAnimate
{
    public Color startColor { get; set; } = Color.Black;
    public Color endColor { get; set; } = Color.White;

    public void SetColors(Color start, Color end) => (startColor, endColor) = (start, end);

    public override void setDelta(float delta)
    {
        if (Get<Graphic>() is { } graphic)
            graphic.Color = Color.Lerp(startColor, endColor, Math.Clamp(computeDeltaOffset(delta), 0, 1));
    }
}
