namespace Gridwise.Puzzles.PictureCross;

/// <summary>A message with one button that slides in beside the board, for example to explain a hint.</summary>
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
        if (IsVisible())
            Slide.Close();
    }

    /// <summary>Called when the message's button is pressed.</summary>
    public void performAction() => actionClicked?.Invoke();
}
