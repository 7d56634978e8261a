using Gridwise.Platform;

namespace Gridwise.PlayerServices;

/// <summary>The views of the account page.</summary>
public enum AccountView
{
    /// <summary>There is no server, or it has no accounts for players.</summary>
    Alone,

    /// <summary>Nobody is signed in. Asks for an email address, which decides what comes next.</summary>
    Address,
    Password,
    Registration,
    Reset,

    /// <summary>Shows the progress of a sign-in.</summary>
    Status,

    Player,
    Deletion,

    /// <summary>Asks for the password before the account is deleted.</summary>
    DeletionPassword,
}

/// <summary>The account page: who is signed in, where data is stored, and how to sign in and out.
/// Each view is built from scratch; what the player has typed is kept here until the page closes.</summary>
public sealed partial class SignIn_Manager : PopupHandler
{
    private const string AutoSignUp = "auto-signup";
    private const string Google = "google";
    private const string Facebook = "facebook";

    private string mode = "";
    private bool wasSignedIn;
    private bool isClosing;

    // Set by the scene.
    public Action Print { get; set; } = static () => { };
    public ConfirmFirestoreSwitch ConfirmSwitch { get; set; } = null!;

    public AccountView View { get; private set; }

    /// <summary>Which ways of signing in the server supports; empty until it has answered.</summary>
    public Offers Offers { get; private set; } = new([], false);

    /// <summary>Whether the player is being signed out.</summary>
    public bool IsLeaving { get; private set; }

    /// <summary>Whether an account would be of use to the player: the server stores saves, or this computer has one that belongs to an account.</summary>
    public static bool Offered => Firebase_AutoSetup.HasAccounts && (Firebase_FireStoreV2.Available || CloudSaveManager.Owners.Accounts.Count > 0);

    /// <summary>The name of a service as players read it.</summary>
    public static string NameOf(string provider) =>
        provider == Account.Mail ? StringTable.Get("account_Email")
        : provider.Length == 0 ? ""
        : char.ToUpperInvariant(provider[0]) + provider[1..];

    /// <param name="wanted">"auto-signup" signs in with Google at once, and then closes the page.</param>
    public void Show(string wanted = "")
    {
        mode = wanted;
        PopupController.Instance?.ShowPage(this);
    }

    public override void Setup(Popup popup)
    {
        EmailAddress = "";
        Password = "";
        PlayerName = "";
        ShowsPassword = false;
        (wasSignedIn, isClosing) = (Firebase_Auth.Player is not null, false);
        if (wasSignedIn)
            Firebase_Auth.Instance?.SignIn();
        LookForGames().Unattended();
        configureScreen();
        if (View != AccountView.Alone && Firebase_App.Server is { } server)
            LookAround(server).Unattended();
    }

    public override void TotallyVisible()
    {
        if (View == AccountView.Address && World.Focus.Current is null)
            WriteIn(Email);
    }

    public override void Delete(Popup popup)
    {
        question++;
        (Password, mode, isClosing) = ("", "", true);
        if (View == AccountView.Status)
            Cancel();
        else
            StopDeletion();
    }

    public override void GoBack()
    {
        switch (View)
        {
            case AccountView.Status:
                DonePressed();
                break;
            case AccountView.Password or AccountView.Registration or AccountView.Reset:
                BackPressed();
                break;
            case AccountView.Deletion or AccountView.DeletionPassword:
                AbortPressed();
                break;
            default:
                ClosePressed();
                break;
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

    /// <summary>Shows the view for the current account, and notices a sign-in since the page was opened.</summary>
    private void configureScreen()
    {
        var player = Firebase_Auth.Player;
        Open(
            player is not null ? AccountView.Player
            : Offered ? AccountView.Address
            : AccountView.Alone
        );
        if (player is null || wasSignedIn)
            return;
        wasSignedIn = true;
        SignInRequest.PlayerHasSignedIn();
    }

    private void Open(AccountView view)
    {
        question++;
        (View, asking, addressNote) = (view, false, default);
        Refresh();
    }

    /// <summary>Builds the view again, and returns the text cursor to where it was.</summary>
    private void Refresh()
    {
        var (writing, caret) = World.Focus.Current?.Get<InputField>() is { } field && field.Node.Parent == Node ? (field.Node.Name, field.Caret) : ("", 0);
        if (writing.Length > 0)
            World.Focus.Current = null;
        Email = null;
        Secret = null;
        NameEntry = null;
        Submit = null;
        Turning = null;
        Print();
        Email?.ShowNote(addressNote.Words ?? "", addressNote.Wrong);
        Validate();
        if (writing.Length == 0 || Node.Children.FirstOrDefault(child => child.Name == writing)?.Get<EntryFrame>() is not { } entry)
            return;
        WriteIn(entry);
        entry.Field.Caret = caret;
    }

    private void WriteIn(EntryFrame? entry)
    {
        if (entry is not null)
            World.Focus.Current = entry.Node;
    }

    /// <summary>Looks for a save on this computer whose account was deleted.</summary>
    private async Task LookForGames()
    {
        var before = (OtherGame, CloudSaveManager.Owners.OpenIsOfAccount);
        await Firebase_Auth.LookForEnded();
        if (before != (OtherGame, CloudSaveManager.Owners.OpenIsOfAccount) && popup.IsOpen && View is AccountView.Address or AccountView.Alone)
            Refresh();
    }

    /// <summary>Updates the page when the server has answered which ways of signing in it supports.</summary>
    private async Task LookAround(IAccounts server)
    {
        try
        {
            var offers = await server.Offers();
            if (Settings.NoFacebook.Value)
                offers = offers with { Providers = [.. offers.Providers.Where(static provider => provider != Facebook)] };
            var isNew = offers.Mail != Offers.Mail || !offers.Providers.SequenceEqual(Offers.Providers);
            Offers = offers;
            if (
                isNew
                && popup.IsOpen
                && (View is AccountView.Address or AccountView.Password || View == AccountView.Player && Firebase_Auth.Player is not null)
            )
                Refresh();
            if (mode == AutoSignUp && View == AccountView.Address && offers.Providers.Contains(Google))
                ProviderPressed(Google);
            if (Firebase_Auth.Player is not { Verified: false } || !offers.Mail || Firebase_Auth.Instance is not { } accounts)
                return;
            await accounts.LookUp();
            if (Firebase_Auth.Player is { Verified: true } && popup.IsOpen && View == AccountView.Player)
                Refresh();
        }
        catch (ServerException)
        {
            // The page works without the answer.
        }
    }

    /// <summary>The error message for a server that refuses or can't be reached.</summary>
    private static string Explain(ServerException problem) =>
        problem.OutOfReach
            ? StringTable.Get("account_away")
            : StringTable.FindString($"account_refused.{problem.Reason}") ?? StringTable.Get("account_refused", problem.Reason);
}
