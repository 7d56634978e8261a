namespace Gridwise.PlayerServices;

/// <summary>Two questions that a publisher may need in some countries: to accept the privacy policy, and to allow targeted adverts.
/// The game itself never asks them.</summary>
public sealed class PolicyPopup : NamedPopup<PolicyPopup>
{
    // Set by the scene.
    public Action<bool, IReadOnlyList<string>> Print { get; set; } = static (_, _) => { };

    public override PopupButton? BackAnswer => PopupButton.Cancel;

    /// <summary>Shows a text, two links and a button to accept.</summary>
    public void ShowPrivacyPolicyPopup() =>
        Show(
            false,
            PrivacyConfig.Popup.Words(
                PrivacyFlow.Instance?.Config.privacyPolicyPopupConfig,
                StringTable.Get("privacy_title"),
                StringTable.Get("privacy_accept.text"),
                StringTable.Get("privacy_terms"),
                StringTable.Get("privacy_policy"),
                StringTable.Get("privacy_accept")
            )
        );

    /// <summary>Shows a text, a link, and buttons to allow or decline.</summary>
    public void ShowViewPopup() =>
        Show(
            true,
            PrivacyConfig.Popup.Words(
                PrivacyFlow.Instance?.Config.viewPopupConfig,
                StringTable.Get("privacy_AdsThatSuit"),
                StringTable.Get("privacy_AdsThatSuit.on"),
                StringTable.Get("privacy_AdsThatSuit.text"),
                StringTable.Get("privacy_policy"),
                StringTable.Get("privacy_allow"),
                StringTable.Get("privacy_decline")
            )
        );

    public void AcceptPressed()
    {
        PrivacyFlow.Instance?.AcceptPolicy();
        Close(PopupButton.Yes);
    }

    public void ChoicePressed(bool allowed)
    {
        PrivacyFlow.Instance?.Choose(Purpose.AdsThatSuit, allowed);
        Close(allowed ? PopupButton.Yes : PopupButton.No);
    }

    private void Show(bool chooses, IReadOnlyList<string> words)
    {
        Print(chooses, words);
        PopupController.Instance?.ShowCustomPopup(this);
    }
}
