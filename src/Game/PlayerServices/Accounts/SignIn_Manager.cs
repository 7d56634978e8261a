using Gridwise.Platform;

namespace Gridwise.PlayerServices;

/// <summary>What the account page shows.</summary>
public enum AccountView
{
    /// <summary>The game knows no server, or one that has no accounts for players.</summary>
    Alone,

    /// <summary>Nobody is signed in: asks for an address, which tells what comes next.</summary>
    Address,
    Password,
    Registration,
    Reset,

    /// <summary>Follows somebody who is signing in.</summary>
    Status,

    Player,
    Deletion,

    /// <summary>The same, with the password.</summary>
    DeletionPassword,
}

/// <summary>The account page: who plays, what is kept where, and the ways in and out. Each view is printed anew; what was typed is kept here until the page closes.</summary>
public sealed partial class SignIn_Manager : PopupHandler
{
    private const string AutoSignUp = "auto-signup", Google = "google", Facebook = "facebook";

    private string mode = "";
    private bool wasSignedIn;

    // Set by the scene.
    public Action Print { get; set; } = static () => { };
    public ConfirmFirestoreSwitch ConfirmSwitch { get; set; } = null!;

    public AccountView View { get; private set; }

    /// <summary>What the server can do for an account, as far as it has told.</summary>
    public Offers Offers { get; private set; } = new([], false);

    /// <summary>The player is signing out, and waits for that.</summary>
    public bool IsLeaving { get; private set; }

    /// <summary>An account would have something for the player: what the server keeps, or a game on this computer.</summary>
    public static bool Offered => Firebase_AutoSetup.HasAccounts && (Firebase_FireStoreV2.Available || CloudSaveManager.Owners.Accounts.Count > 0);

    /// <summary>As a publisher names another service, so players read it.</summary>
    public static string NameOf(string provider) => provider == Account.Mail ? StringTable.Get("account_Email") : provider.Length == 0 ? "" : char.ToUpperInvariant(provider[0]) + provider[1..];

    /// <param name="wanted">"auto-signup" signs in with Google at once, and closes the page when that is done.</param>
    public void Show(string wanted = "")
    {
        mode = wanted;
        PopupController.Instance?.ShowPage(this);
    }

    public override void Setup(Popup popup)
    {
        (EmailAddress, Password, PlayerName, ShowsPassword) = ("", "", "", false);
        wasSignedIn = Firebase_Auth.Player is not null;
        if (wasSignedIn) Firebase_Auth.Instance?.SignIn();
        LookForGames().Unattended();
        configureScreen();
        if (View != AccountView.Alone && Firebase_App.Server is { } server) LookAround(server).Unattended();
    }

    public override void TotallyVisible()
    {
        if (View == AccountView.Address && World.Focus.Current is null) WriteIn(Email);
    }

    public override void Delete(Popup popup)
    {
        question++;
        (Password, mode) = ("", "");
        if (View == AccountView.Status) Cancel();
    }

    public override void GoBack()
    {
        switch (View)
        {
            case AccountView.Status: DonePressed(); break;
            case AccountView.Password or AccountView.Registration or AccountView.Reset: BackPressed(); break;
            case AccountView.Deletion or AccountView.DeletionPassword: AbortPressed(); break;
            default: ClosePressed(); break;
        }
    }

    public void ClosePressed() => Close(PopupButton.Continue);

    public void HelpPressed()
    {
        Sfx.Play("SelectPuzzle");
        Help.Show("#sign-in");
    }

    public void PrivacyPressed()
    {
        Sfx.Play("SelectPuzzle");
        PrivacyFlow.Instance?.ShowPrivacyPolicy();
    }

    /// <summary>Shows how things stand: whoever has come in or gone since the page was opened.</summary>
    private void configureScreen()
    {
        var player = Firebase_Auth.Player;
        Open(player is not null ? AccountView.Player : Offered ? AccountView.Address : AccountView.Alone);
        if (player is null || wasSignedIn) return;
        wasSignedIn = true;
        SignInRequest.PlayerHasSignedIn();
    }

    private void Open(AccountView view)
    {
        question++;
        (View, asking, addressNote) = (view, false, default);
        Refresh();
    }

    /// <summary>Prints the view anew. Whoever is writing goes on where he was.</summary>
    private void Refresh()
    {
        var (writing, caret) = World.Focus.Current?.Get<InputField>() is { } field && field.Node.Parent == Node ? (field.Node.Name, field.Caret) : ("", 0);
        if (writing.Length > 0) World.Focus.Current = null;
        (Email, Secret, NameEntry, Submit) = (null, null, null, null);
        Print();
        Email?.Tell(addressNote.Words ?? "", addressNote.Wrong);
        Validate();
        if (writing.Length == 0 || Node.Children.FirstOrDefault(child => child.Name == writing)?.Get<EntryFrame>() is not { } entry) return;
        WriteIn(entry);
        entry.Field.Caret = caret;
    }

    private void WriteIn(EntryFrame? entry)
    {
        if (entry is not null) World.Focus.Current = entry.Node;
    }

    /// <summary>An account that has ended may have left a game here.</summary>
    private async Task LookForGames()
    {
        var before = (OtherGame, CloudSaveManager.Owners.OpenIsOfAccount);
        await Firebase_Auth.LookForEnded();
        if (before != (OtherGame, CloudSaveManager.Owners.OpenIsOfAccount) && popup.IsOpen && View is AccountView.Address or AccountView.Alone) Refresh();
    }

    /// <summary>The page is there at once; what the server has to say of itself comes when it does.</summary>
    private async Task LookAround(IAccounts server)
    {
        try
        {
            var offers = await server.Offers();
            if (Settings.NoFacebook.Value) offers = offers with { Providers = [.. offers.Providers.Where(static provider => provider != Facebook)] };
            var isNew = offers.Mail != Offers.Mail || !offers.Providers.SequenceEqual(Offers.Providers);
            Offers = offers;
            if (isNew && popup.IsOpen && View is AccountView.Address or AccountView.Password or AccountView.Player) Refresh();
            if (mode == AutoSignUp && View == AccountView.Address && offers.Providers.Contains(Google)) ProviderPressed(Google);
            if (Firebase_Auth.Player is not { Verified: false } || !offers.Mail || Firebase_Auth.Instance is not { } accounts) return;
            await accounts.LookUp();
            if (Firebase_Auth.Player is { Verified: true } && popup.IsOpen && View == AccountView.Player) Refresh();
        }
        catch (ServerException)
        {
            // The page does without.
        }
    }

    /// <summary>What the player reads when the server says no, or nothing.</summary>
    private static string Explain(ServerException problem) =>
        problem.OutOfReach ? StringTable.Get("account_away") : StringTable.FindString($"account_refused.{problem.Reason}") ?? StringTable.Get("account_refused", problem.Reason);
}
