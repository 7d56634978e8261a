namespace Gridwise.Ui.Popups;

/// <summary>Says something, and is closed with one button.</summary>
public class MessagePopup : PopupHandler
{
    // Set by the scene.
    public Text Title { get; set; } = null!;
    public Text Message { get; set; } = null!;

    public void SetMessage(string title, string message) => (Title.Value, Message.Value) = (title, message);

    public virtual void ContinueButtonPressed() => Close(PopupButton.Continue);
}
