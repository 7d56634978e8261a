namespace Gridwise.Ui.Popups;

/// <summary>A yes-or-no question that the player can postpone.</summary>
public class SmallQuestion : PopupHandler
{
    // Set by the scene.
    public Text Sentence { get; set; } = null!;

    public override PopupButton? BackAnswer => PopupButton.Cancel;

    public void YesButtonPressed() => Close(PopupButton.Yes);

    public void NoButtonPressed() => Close(PopupButton.No);

    public void LaterButtonPressed() => Close(PopupButton.Cancel);
}
