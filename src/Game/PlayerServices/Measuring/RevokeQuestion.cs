namespace Gridwise.PlayerServices;

/// <summary>Asks for confirmation before a consent is withdrawn.</summary>
public sealed class RevokeQuestion : PopupHandler
{
    // Set by the scene.
    public Text Title { get; set; } = null!;
    public Text Message { get; set; } = null!;
    public Text Keep { get; set; } = null!;
    public Text Revoke { get; set; } = null!;

    public override PopupButton? BackAnswer => PopupButton.Cancel;

    public Popup Show(Purpose purpose)
    {
        var words = PrivacyConfig.Popup.Words(
            purpose == Purpose.AdsThatSuit ? PrivacyFlow.Instance?.Config.revokePopupConfig : null,
            StringTable.Get($"privacy_{purpose}.end"),
            StringTable.Get($"privacy_{purpose}.end.text"),
            StringTable.Get("privacy_keep"),
            StringTable.Get("privacy_end")
        );
        Title.Value = words[0];
        Message.Value = words[1];
        Keep.Value = words[2];
        Revoke.Value = words[3];
        return PopupController.Instance2!.ShowCustomPopup(this);
    }

    public void KeepPressed() => Close(PopupButton.Cancel);

    public void RevokePressed() => Close(PopupButton.Yes);
}
