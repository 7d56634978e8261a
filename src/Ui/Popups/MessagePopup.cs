namespace Gridwise.Ui.Popups;

/// <summary>A popup with a message and a single button.</summary>
public class MessagePopup : PopupHandler
{
    // Set by the scene.
    public Text Title { get; set; } = null!;
    public Text Message { get; set; } = null!;

    public void SetMessage(string title, string message) => (Title.Value, Message.Value) = (title, message);

    public virtual void ContinueButtonPressed() => Close(PopupButton.Continue);
}
