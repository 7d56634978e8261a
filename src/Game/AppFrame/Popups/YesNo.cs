namespace Gridwise.AppFrame;

/// <summary>A question with two answers: whether to restart a puzzle, get more coins or tokens, stop sharing the save, or restore the server's copy.</summary>
public sealed class YesNo : PopupHandler
{
    // Set by the scene.
    public Text Title { get; set; } = null!;
    public Text Message { get; set; } = null!;

    /// <summary>Describes the server's copy, if that is the question.</summary>
    public string Copy { get; set; } = "";

    public override PopupButton? BackAnswer => PopupButton.No;

    public override (float Side, float Foot) StaysLight => Tutorial.StaysLight;

    public override void Setup(Popup popup) =>
        (Title.Value, Message.Value) = popup.type switch
        {
            PopupController.WhichPopup.OutOfTokens => (
                Missing(popup.cost - GameSaveManager.Tokens, "pop_more_tokens", "pop_outtokens_title"),
                Price("pop_cost_tokens", popup.cost)
            ),
            PopupController.WhichPopup.OutOfCoins => (
                Missing(popup.cost - GameSaveManager.Coins, "pop_more_coins", "pop_outcoins_title"),
                Price("pop_cost_coins", popup.cost)
            ),
            PopupController.WhichPopup.CloudConfirmSignOut => (StringTable.Get("pop_unshare_title"), StringTable.Get("pop_unshare_message")),
            PopupController.WhichPopup.CloudConfirmRestore => (StringTable.Get("account_restore.sure"), StringTable.Get("account_restore.sure.message", Copy)),
            _ => (StringTable.Get("pop_restart_title"), StringTable.Get("pop_restart_message")),
        };

    public void YesButtonPressed() => Close(PopupButton.Yes);

    public void NoButtonPressed() => Close(PopupButton.No);

    private static string Missing(int amount, string some, string otherwise) => amount <= 0 ? StringTable.Get(otherwise) : StringTable.Count(some, amount);

    private static string Price(string counted, int cost) => $"{StringTable.Count(counted, cost)}\n{StringTable.Get("pop_out_message")}";
}
