using Gridwise.Platform;
using Gridwise.Platform.Server;

namespace Gridwise.Save;

/// <summary>Asks whether the game on this computer belongs to the player who is signing in.
/// Somebody who has a game in the account may be at another person's computer.</summary>
public sealed class WhoseGame : NamedPopup<WhoseGame>
{
    private TaskCompletionSource<PopupButton>? answered;
    private PopupButton answer;

    /// <summary>The game's date, coins and tokens; set by the scene.</summary>
    public Text Details { get; set; } = null!;

    /// <summary>Escape cancels the sign-in. The next one asks again.</summary>
    public override PopupButton? BackAnswer => PopupButton.Cancel;

    /// <summary>Called before a sign-in takes effect. Asks only if the account has a game, but none on this computer, and a puzzle was opened here.</summary>
    public static async Task<bool> Admit(Account player, IDocuments documents, CancellationToken end)
    {
        if (instance is not { } popup || CloudSaveManager.Owners.Accounts.Contains(player.Id) || GameSaveManager.LookAtComputersOwn() is not { } game)
            return true;
        var found = await documents.Read(0, end);
        if (
            found?.Documents.Any(static document =>
                document.Text is not null && document.Path.StartsWith(DocumentKeyValueStore.Folder, StringComparison.Ordinal)
            ) != true
        )
            return true;
        var answer = await popup.Ask(game);
        if (answer == PopupButton.No)
            await Firebase_Auth.Instance!.KeepApart(player);
        return answer is PopupButton.Yes or PopupButton.No;
    }

    /// <summary>Completes when the popup closes, with another button than Yes or No if the player hasn't decided.</summary>
    public Task<PopupButton> Ask((string Date, int Coins, int Tokens) game)
    {
        // Signing in can restart the game, so the popup has to finish closing first.
        (answered, answer) = (new(TaskCreationOptions.RunContinuationsAsynchronously), PopupButton.None);
        Details.Value = CloudDataFailedAutoMerge.Describe(game.Date, game.Coins, game.Tokens);
        PopupController.Instance2!.ShowCustomPopup(this);
        return answered.Task;
    }

    public void YesPressed() => Answer(PopupButton.Yes);

    public void NoPressed() => Answer(PopupButton.No);

    public override void Delete(Popup popup) => answered?.TrySetResult(answer);

    private void Answer(PopupButton button)
    {
        answer = button;
        Close(button);
    }
}
