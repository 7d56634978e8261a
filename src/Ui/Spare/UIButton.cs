namespace Gridwise.Ui.Spare;

/// <summary>A button that fades together with everything on it while it is disabled.</summary>
public sealed class UIButton : Component
{
    // By default, the components on this object or below it.
    public Button button
    {
        get => field ??= Get<Button>()!;
        set;
    }
    public CanvasGroup canvasGroup
    {
        get => field ??= Node.GetBelow<CanvasGroup>() ?? Node.Add<CanvasGroup>();
        set;
    }

    public float nonInteractableAlpha { get; set; } = 0.5f;

    public bool Interactable
    {
        get => button.Interactable;
        set
        {
            button.Interactable = value;
            RefreshCanvasGroup();
        }
    }

    public void RefreshCanvasGroup() => canvasGroup.Alpha = button.Interactable ? 1 : nonInteractableAlpha;

    protected override void OnStarted() => RefreshCanvasGroup();
}
