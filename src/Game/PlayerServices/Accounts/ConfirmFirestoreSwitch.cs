namespace Gridwise.PlayerServices;

/// <summary>Asks before this computer starts or stops sharing its save with the player's other computers.</summary>
public sealed class ConfirmFirestoreSwitch : PopupHandler
{
    // Set by the scene.
    public Text Message { get; set; } = null!;
    public Text Confirm { get; set; } = null!;

    public override PopupButton? BackAnswer => PopupButton.Cancel;

    public Popup ShowEnable() => Show("account_switch.enable", "account_switch.yes");

    public Popup ShowDisable() => Show("account_switch.disable", "account_switch.no");

    public void YesPressed() => Close(PopupButton.Yes);

    public void CancelPressed() => Close(PopupButton.Cancel);

    private Popup Show(string message, string confirm)
    {
        (Message.Value, Confirm.Value) = (StringTable.Get(message), StringTable.Get(confirm));
        return PopupController.Instance2!.ShowCustomPopup(this);
    }
}
