using Gridwise.Platform;

namespace Gridwise.PlayerServices;

/// <summary>Signs the player in and out, and tells what the server has of the game.</summary>
public sealed class AccountSheet : PopupHandler
{
    /// <summary>What the server may say against it that the player can do something about.</summary>
    private static readonly string[] Understood = ["InvalidSignIn", "InvalidEmail", "DuplicateEmail", "DuplicateUserName", "InvalidName", "PasswordTooShort", "TooManyRequests"];

    // Set by the scene.
    public Text Words { get; set; } = null!;
    public Text Answer { get; set; } = null!;
    public Node ForNobody { get; set; } = null!;
    public Node ForPlayer { get; set; } = null!;
    public InputField Email { get; set; } = null!;
    public InputField Password { get; set; } = null!;
    public InputField PlayerName { get; set; } = null!;
    public Text CopyWords { get; set; } = null!;
    public Text CopyButton { get; set; } = null!;
    public SlidingToggle Others { get; set; } = null!;
    public Text OthersWords { get; set; } = null!;
    public Text SignOutWords { get; set; } = null!;

    private static readonly TimeSpan Farewell = TimeSpan.FromSeconds(3);

    private bool asking;
    private Routine? restoring;

    public override void Setup(Popup popup)
    {
        Answer.Value = "";
        Refresh();
    }

    public override void Delete(Popup popup) => Password.Value = "";

    public void ClosePressed() => Close(PopupButton.Continue);

    public void SignInPressed() => Enter(server => server.SignIn(Email.Value.Trim(), Password.Value));

    public void RegisterPressed() => Enter(server => server.Register(Email.Value.Trim(), Password.Value, PlayerName.Value.Trim()));

    public void SignOutPressed()
    {
        Sfx.Play("SelectPuzzle");
        if (!asking) _ = SignOut();
    }

    public void OthersSwitched()
    {
        if (Others.On) Firebase_FireStoreV2.EnableLoading();
        else Firebase_FireStoreV2.DisableLoading();
        Refresh();
    }

    public void CopyPressed()
    {
        Sfx.Play("SelectPuzzle");
        if (asking) return;
        if (Firebase_FireStoreV2.KeepsCopy) _ = DeleteCopy();
        else Firebase_FireStoreV2.KeepCopy();
        Refresh();
    }

    public void RestorePressed()
    {
        Sfx.Play("SelectPuzzle");
        if (GameSaveManager.instance is { } saves && restoring is not { Done: false }) restoring = saves.Run(saves.RestoreFromCloud());
    }

    private void Enter(Func<IAccounts, Task<Account>> way)
    {
        Sfx.Play("SelectPuzzle");
        if (!asking && Firebase_App.Server is { } server && Firebase_Auth.Instance is { } accounts) _ = Enter(() => accounts.SignInWith(() => way(server)));
    }

    private async Task Enter(Func<Task<Account>> way)
    {
        asking = true;
        Answer.Value = StringTable.Get("account_wait");
        try
        {
            await way();
            // Whoever signs in next may be somebody else.
            Answer.Value = Email.Value = Password.Value = PlayerName.Value = "";
            if (CloudSaveManager.IsOfAnother) Close(PopupButton.Continue);
        }
        catch (ServerException problem)
        {
            Answer.Value = problem.OutOfReach ? StringTable.Get("account_away") : Understood.Contains(problem.Reason) ? StringTable.Get($"account_refused.{problem.Reason}") : StringTable.Get("account_refused", problem.Reason);
        }
        finally
        {
            asking = false;
        }
        Refresh();
    }

    private async Task SignOut()
    {
        asking = true;
        Answer.Value = StringTable.Get("account_wait");
        // What doesn't arrive in time stays on this computer, and goes out when the player is back.
        GameSaveManager.instance?.performSaveSettings();
        await Task.WhenAny(Task.WhenAll(CloudSaveManager.Exchange(), CloudSaveManager.LeaveCopy()), Task.Delay(Farewell, World.Outside));
        // Whose save is whose has to be known before the next one opens.
        await World.Preferences.Saving;
        try
        {
            // Signed out by the server, for a new password, or because the account was deleted elsewhere.
            if (Firebase_FireStoreV2.IsRefused && Firebase_FireStoreV2.Player is { Email: { } email } player && (await Firebase_App.Server!.ProvidersOf(email)).Count == 0) CloudSaveManager.Owners.AccountIsGone(player);
        }
        catch (ServerException)
        {
            // Then the game waits for its player.
        }
        asking = false;
        Firebase_Auth.Instance?.SignOut();
        Close(PopupButton.Continue);
    }

    private async Task DeleteCopy()
    {
        asking = true;
        Answer.Value = StringTable.Get("account_wait");
        var isGone = await Firebase_FireStoreV2.DeleteCopy();
        asking = false;
        Answer.Value = isGone ? "" : StringTable.Get("account_away");
        Refresh();
    }

    private void Refresh()
    {
        var player = Firebase_FireStoreV2.Player;
        (ForNobody.Active, ForPlayer.Active) = (player is null, player is not null);
        Words.Value = player is null ? StringTable.Get("account_out") : $"{StringTable.Get("account_hello", Text.Escape(player.Name))}\n{Text.Escape(player.Email ?? "")}";
        CopyWords.Value = StringTable.Get(Firebase_FireStoreV2.KeepsCopy ? "account_copy" : "account_copy.none");
        CopyButton.Value = StringTable.Get(Firebase_FireStoreV2.KeepsCopy ? "account_copy.delete" : "account_copy.keep");
        SignOutWords.Value = StringTable.Get(Firebase_FireStoreV2.IsRefused ? "account_signout.ended" : CloudSaveManager.Owners.ComputerHasPlayed ? "account_signout.back" : "account_signout.new");
        Others.SetQuietly(Firebase_FireStoreV2.Loading_LocallyEnabled);
        OthersWords.Value = StringTable.Get(!Others.On ? "account_others.off" : CloudSaveManager.IsInUse() ? "account_others.on" : Firebase_FireStoreV2.IsRefused ? "account_others.ended" : "account_others.lost");
    }
}
