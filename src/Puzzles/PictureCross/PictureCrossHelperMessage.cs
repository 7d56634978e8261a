namespace Gridwise.Puzzles.PictureCross;

/// <summary>A note with one button that slides in beside the board, such as the reason for a hint.</summary>
public sealed class PictureCrossHelperMessage : Component
{
    private Action? actionClicked;

    public required Tween Slide { get; init; }

    public required Text messageText { get; init; }

    public bool IsVisible() => Slide.IsOpen;

    public void SetMessage(string message, Action action)
    {
        messageText.Value = message;
        actionClicked = action;
    }

    public void Show()
    {
        Node.Active = true;
        Slide.Open();
        Layers.Show(LayerKind.Panel, this, IsVisible, Hide);
    }

    public void Hide()
    {
        if (IsVisible()) Slide.Close();
    }

    /// <summary>The note's button.</summary>
    public void performAction() => actionClicked?.Invoke();
}
