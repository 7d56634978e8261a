using System.Globalization;

namespace Gridwise.AppFrame;

/// <summary>A question with two answers: to start over, or to look for more coins or tokens.</summary>
public sealed class YesNo : PopupHandler
{
    // Set by the scene.
    public Text Title { get; set; } = null!;
    public Text Message { get; set; } = null!;

    public override string BackAnswer => "No";

    public override void Setup(Popup popup) => (Title.Value, Message.Value) = popup.type switch
    {
        PopupController.WhichPopup.OutOfTokens => (Missing(popup.cost - GameSaveManager.Tokens, "token", "Out of tokens"),
            "You do not have enough tokens. Would you like to see where the next ones come from?"),
        PopupController.WhichPopup.OutOfCoins => (Missing(popup.cost - GameSaveManager.Coins, "coin", "Out of coins"),
            "You do not have enough coins. Would you like to see where the next ones come from?"),
        _ => ("Confirm Restart", "Are you sure you want to restart this puzzle?"),
    };

    public void YesButtonPressed() => Close("Yes");

    public void NoButtonPressed() => Close("No");

    private static string Missing(int amount, string money, string otherwise) =>
        amount <= 0 ? otherwise : string.Create(CultureInfo.InvariantCulture, $"{amount} more {money}{(amount == 1 ? "" : "s")} required");
}
