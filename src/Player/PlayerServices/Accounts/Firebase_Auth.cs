using System.Globalization;
using System.Text.Json;
using Gridwise.Platform;

namespace Gridwise.Player.PlayerServices;

/// <summary>Who plays, as the server knows it. Each computer has an account of its own, which nobody is asked about; a player can sign in with another.</summary>
public sealed class Firebase_Auth : Component
{
    private const string SilentKey = "ServerSilentSince";

    private static readonly LiveComponent<Firebase_Auth> Live = new();

    /// <summary>How long signing out waits for what was played last to be sent, and signing in to learn which accounts were deleted.</summary>
    private static readonly TimeSpan Farewell = TimeSpan.FromSeconds(3);

    /// <summary>A server that can't be reached for so long counts as gone, until it answers again.</summary>
    private static readonly TimeSpan LongestSilence = TimeSpan.FromDays(30);

    private bool signingIn;

    /// <summary>Raised after each sign-in, also when the computer's own account opens.</summary>
    public event Action<Account>? handler_SignedIn;

    /// <summary>The account can still be written to, unless it was deleted.</summary>
    public event Action<Account>? handler_AboutToSignOut;

    public event Action<Account>? handler_SignedOut;

    public static Firebase_Auth? Instance => Live.Value;

    public static bool SignedIn => Instance?.User is not null;

    public static bool SignedOut => !SignedIn && !SigningIn;

    public static bool SigningIn => Instance?.signingIn == true;

    /// <summary>The computer plays by itself: nobody has signed in.</summary>
    public static bool AnonymousAccount => Instance?.User?.Provider == Account.Device;

    /// <summary>Who has signed in, known from the start on and without a network too; null while the computer plays by itself.</summary>
    public static Account? Player => Firebase_AutoSetup.HasAccounts && Firebase_App.Server?.Current is { Provider: not Account.Device } player ? player : null;

    /// <summary>There is a server with accounts, as far as this computer can tell. Without one, no game here needs an account.</summary>
    public static bool CanSignIn => Firebase_AutoSetup.HasAccounts
        && !(DateTime.TryParse(World.Current.Preferences.GetString(SilentKey), CultureInfo.InvariantCulture, out var since) && World.Current.Clock.Date - since > LongestSilence);

    public static string PlayerName => Instance?.User?.Name is { Length: > 0 } name ? name : StringTable.Get("account_player");

    public static string? EmailAddress => AnonymousAccount ? null : Instance?.User?.Email;

    public static string Provider => Instance?.User?.Provider ?? "Unknown";

    public static bool Verified => Instance?.User is { Verified: true };

    public Account? User { get; private set; }

    /// <summary>Takes up whoever was signed in before, which needs no network, or else opens the computer's own account; false without a server.</summary>
    public bool SignIn()
    {
        if (Firebase_App.Server is not { } server) return false;
        if (server.Current is { } known)
        {
            if (User != known) AuthStateChanged(known);
        }
        else if (!signingIn) SignIn(server.SignInDevice).Unattended();
        return true;
    }

    /// <summary>Signs in, and tells all listeners. If the server refuses, the caller gets the exception.</summary>
    public async Task<Account> SignInWith(Func<Task<Account>> way)
    {
        signingIn = true;
        try
        {
            // First find out which accounts have ended, and save that: their games can then go along into the new account, even if the game is killed now.
            await Task.WhenAny(LookForEnded(), Task.Delay(Farewell, World.Outside));
            await KeepOwners();
            var account = await way();
            // Signing in switches sharing on. A player who only confirms who he is keeps his own choice.
            if (account.Provider != Account.Device && account.Id != User?.Id) Firebase_FireStoreV2.Loading_LocallyEnabled = true;
            AuthStateChanged(account);
            return account;
        }
        finally
        {
            signingIn = false;
        }
    }

    /// <summary>Hands on what was played, and signs the player out. What doesn't arrive in time stays on this computer, and goes out when he is back.</summary>
    public async Task Leave()
    {
        if (Player is not { } player) return;
        await Task.WhenAny(Task.WhenAll(CloudSaveManager.SayFarewell(), LookForEnded()), Task.Delay(Farewell, World.Outside));
        CloudSaveManager.Owners.Leave();
        await KeepOwners();
        SignOut(player);
    }

    /// <summary>Ends the player's account and all that the server has of him. His game goes on as the computer's own.</summary>
    public async Task DeleteAccount(string? password)
    {
        if (Firebase_App.Server is not { } server || Player is not { } player) return;
        await server.Delete(password);
        CloudSaveManager.Owners.Note(player.Id, hasEnded: true);
        await KeepOwners();
        SignOut(player);
    }

    /// <summary>Finds out which games on this computer no account leads to any more: it was deleted, or the server has lost it. Without an answer all stays as it is, and it is asked again when somebody opens the account page, signs in or signs out.</summary>
    public static async Task LookForEnded()
    {
        var (owners, kept) = (CloudSaveManager.Owners, World.Current.Preferences);
        if (!Firebase_AutoSetup.HasAccounts || owners.Accounts is not { Count: > 0 } accounts) return;
        try
        {
            var ended = await Firebase_App.Server!.Ended(accounts);
            foreach (var account in accounts) owners.Note(account, ended.Contains(account));
            kept.Delete(SilentKey);
        }
        catch (ServerException problem)
        {
            if (problem.OutOfReach && !kept.Has(SilentKey)) kept.SetString(SilentKey, World.Current.Clock.Date.ToString("O", CultureInfo.InvariantCulture));
        }
    }

    /// <summary>Learns whether the player has confirmed his address.</summary>
    public async Task LookUp()
    {
        if (Firebase_App.Server is not { } server || Player is null) return;
        var account = await server.LookUp();
        if (User?.Id == account.Id) User = account;
    }

    /// <summary>Signs this player out, unless another one has signed in meanwhile. The computer's own account opens again soon after.</summary>
    private void SignOut(Account user)
    {
        if (Firebase_App.Server is not { } server || server.Current?.Id != user.Id) return;
        World.Guard("Readying the account for signing out", () => handler_AboutToSignOut?.Invoke(user));
        server.SignOut();
        AuthStateChanged(null);
    }

    /// <summary>This computer's data folder is a copy of another's. A player who has signed in stays so.</summary>
    public void BecomeNewDevice()
    {
        Firebase_App.Server?.BecomeNewDevice();
        if (AnonymousAccount) AuthStateChanged(null);
    }

    /// <summary>Brings what the game knows of the player up to date.</summary>
    public void AuthStateChanged(Account? account)
    {
        var before = User;
        User = account;
        World.Guard("Following the player", () => GameSaveManager.instance?.FollowPlayer());
        if (account is null)
        {
            if (before is not null) World.Guard("Signing out", () => handler_SignedOut?.Invoke(before));
            return;
        }
        // The publisher asks for this number when there is a gift to be sent.
        Firebase_Crashlytics.SetCustomKey("FB_AUTH_ID", account.Id);
        Firebase_Crashlytics.SetCustomKey("FB_PROV_ID_0", account.Provider);
        Firebase_Crashlytics.SetCustomKey("FB_SAVE_ID", CloudSaveManager.currentPlayerIdentifier);
        if (account.Name.Length > 0) Firebase_Crashlytics.SetCustomKey("FB_PROV_NAME_0", account.Name);
        Analytics.Record_LoggedIn(account.Id);
        World.Guard("Signing in", () => handler_SignedIn?.Invoke(account));
        TakeDeviceAlong(account);
    }

    protected override void OnCreated() => Live.Value = this;

    /// <summary>Letters, answers and gifts that the server keeps for this computer go where its save has gone, and the computer's account ends with its safety copy. What fails is tried again at the next start.</summary>
    private static void TakeDeviceAlong(Account account)
    {
        var owners = CloudSaveManager.Owners;
        // The computer plays by itself again, and needs its account.
        if (account.Provider == Account.Device) owners.PlayAlone();
        else if (owners.DeviceJoins(account)) Firebase_Functions.Call("ConvertAnonymousSaveToSignedIn", Firebase_App.Server!.DeviceKey, null, (_, _, reply) =>
        {
            if (reply?.GetValueOrDefault("success").ValueKind == JsonValueKind.True) owners.DeviceHasJoined();
        }, null);
    }

    /// <summary>Waits until the disk knows which save belongs to whom. Only then may the next one open.</summary>
    private Task KeepOwners()
    {
        World.Preferences.Save();
        return World.Preferences.Saving;
    }

    private async Task SignIn(Func<Task<Account>> way)
    {
        try
        {
            var isLeft = CloudSaveManager.Owners.OpenIsOfAccount;
            await SignInWith(way);
            if (isLeft) GameSaveManager.Message.Tell((StringTable.Get("account_again"), StringTable.Get("account_again.text")));
        }
        catch (ServerException problem)
        {
            World.Log.WarnOnce($"This computer has no account now; it is tried again. {problem.Message}");
        }
    }
}
