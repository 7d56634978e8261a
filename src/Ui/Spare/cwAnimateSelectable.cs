namespace Gridwise.Ui.Spare;

/// <summary>Changes whether the object's control reacts at the end of the animation.</summary>
public sealed class cwAnimateSelectable : cwAnimate
{
    public bool startSelectable { get; set; }
    public bool endSelectable { get; set; }

    public override void setDelta(float delta)
    {
        var takes = computeDeltaOffset(delta) >= 1 ? endSelectable : startSelectable;
        if (Get<CanvasGroup>() is { } group)
            group.BlocksHits = takes;
        if (Get<Graphic>() is { } graphic)
            graphic.TakesHits = takes;
        if (Get<Selectable>() is { } control)
            control.Interactable = takes;
    }
}
