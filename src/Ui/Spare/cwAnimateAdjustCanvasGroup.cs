namespace Gridwise.Ui.Spare;

/// <summary>Animates the opacity of the object's group, and changes at the end whether it takes input.</summary>
public sealed class cwAnimateAdjustCanvasGroup : cwAnimate
{
    public float startAlpha { get; set; }
    public float endAlpha { get; set; } = 1;
    public bool startInteractable { get; set; }
    public bool endInteractable { get; set; } = true;
    public bool startBlockRaycasts { get; set; }
    public bool endBlockRaycasts { get; set; } = true;

    public override void setDelta(float delta)
    {
        var share = Math.Clamp(computeDeltaOffset(delta), 0, 1);
        var group = GetOrAdd<CanvasGroup>();
        group.Alpha = float.Lerp(startAlpha, endAlpha, share);
        group.Interactable = Holds(startInteractable, endInteractable);
        group.BlocksHits = Holds(startBlockRaycasts, endBlockRaycasts);

        // During the animation, input is blocked, unless it is allowed both at the start and at the end.
        bool Holds(bool atStart, bool atEnd) =>
            share switch
            {
                0 => atStart,
                1 => atEnd,
                _ => atStart && atEnd,
            };
    }
}
