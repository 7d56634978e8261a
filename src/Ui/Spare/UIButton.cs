namespace Gridwise.Ui.Spare;

/// <summary>A button that pales with all that lies on it while it can't be pressed.</summary>
public sealed class UIButton : Component
{
    // Found on the object and below it, unless the scene sets them.
    public Button button { get => field ??= Get<Button>()!; set; }
    public CanvasGroup canvasGroup { get => field ??= Node.GetBelow<CanvasGroup>() ?? Node.Add<CanvasGroup>(); set; }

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
