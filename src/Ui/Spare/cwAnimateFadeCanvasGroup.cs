namespace Gridwise.Ui.Spare;

/// <summary>Animates the opacity of the object's group.</summary>
public sealed class cwAnimateFadeCanvasGroup : cwAnimate
{
    public float startAlpha { get; set; }
    public float endAlpha { get; set; } = 1;

    public override void setDelta(float delta) => GetOrAdd<CanvasGroup>().Alpha = Math.Clamp(float.Lerp(startAlpha, endAlpha, computeDeltaOffset(delta)), 0, 1);
}
