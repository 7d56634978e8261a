using System.Globalization;
using System.Text.Json;
using Gridwise.Platform;

namespace Gridwise.Player.PlayerServices;

/// <summary>The account that is signed in on the server. Each computer gets an anonymous account automatically,
/// and a player can sign in with an account of their own.</summary>
public sealed class Firebase_Auth : Component
{
    private const string SilentKey = "ServerSilentSince";

    private static readonly LiveComponent<Firebase_Auth> Live = new();

    /// <summary>How long signing out waits for the last progress to be sent, and signing in for the list of deleted accounts.</summary>
    private static readonly TimeSpan SignOutTimeout = TimeSpan.FromSeconds(3);

    /// <summary>After this time without an answer, the server counts as gone until it answers again.</summary>
    private static readonly TimeSpan LongestSilence = TimeSpan.FromDays(30);

    private bool signingIn;

    /// <summary>Raised after each sign-in, including the anonymous one.</summary>
    public event Action<Account>? handler_SignedIn;

    /// <summary>Raised before signing out. The account can still be written to, unless it was deleted.</summary>
    public event Action<Account>? handler_AboutToSignOut;

    public event Action<Account>? handler_SignedOut;

    public static Firebase_Auth? Instance => Live.Value;

    public static bool SignedIn => Instance?.User is not null;

    public static bool SignedOut => !SignedIn && !SigningIn;

    public static bool SigningIn => Instance?.signingIn == true;

    /// <summary>Whether the computer's anonymous account is signed in, and no player.</summary>
    public static bool AnonymousAccount => Instance?.User?.Provider == Account.Device;

    /// <summary>The player who is signed in, or null. Known from the start on, even without a network.</summary>
    public static Account? Player => Firebase_AutoSetup.HasAccounts && Firebase_App.Server?.Current is { Provider: not Account.Device } player ? player : null;

    /// <summary>Whether there is a server with accounts, as far as this computer knows. Without one, accounts aren't offered.</summary>
    public static bool CanSignIn =>
        Firebase_AutoSetup.HasAccounts
        && !(
            DateTime.TryParse(World.Current.Preferences.GetString(SilentKey), CultureInfo.InvariantCulture, out var since)
            && World.Current.Clock.Date - since > LongestSilence
        );

    public static string PlayerName => Instance?.User?.Name is { Length: > 0 } name ? name : StringTable.Get("account_player");

    public static string? EmailAddress => AnonymousAccount ? null : Instance?.User?.Email;

    public static string Provider => Instance?.User?.Provider ?? "Unknown";

    public static bool Verified => Instance?.User is { Verified: true };

    public Account? User { get; private set; }

    /// <summary>Restores the last sign-in, which needs no network, or else signs in anonymously; false without a server.</summary>
    public bool SignIn()
    {
        if (Firebase_App.Server is not { } server)
            return false;
        if (server.Current is { } known)
        {
            if (User != known)
                AuthStateChanged(known);
        }
        else if (!signingIn)
            SignIn(server.SignInDevice).Unattended();
        return true;
    }

    /// <summary>Signs in and raises the events. Throws if the server refuses.</summary>
    public async Task<Account> SignInWith(Func<Task<Account>> way)
    {
        signingIn = true;
        try
        {
            // Find out first which accounts were deleted, and save that. Their progress can then move to the new account, even if the game is killed now.
            await Task.WhenAny(LookForEnded(), Task.Delay(SignOutTimeout, World.Outside));
            await KeepOwners();
            var account = await way();
            // Signing in turns on sharing of the save. A player who only confirms their identity keeps their own setting.
            if (account.Provider != Account.Device && account.Id != User?.Id)
                Firebase_FireStoreV2.Loading_LocallyEnabled = true;
            AuthStateChanged(account);
            return account;
        }
        finally
        {
            signingIn = false;
        }
    }

    /// <summary>Leaves this computer's save to its owner when another player signs in. Completes when the disk has stored that.</summary>
    public Task KeepApart(Account player)
    {
        CloudSaveManager.Owners.Separate(player);
        return KeepOwners();
    }

    /// <summary>Sends the last progress and signs the player out.
    /// What doesn't arrive in time stays on this computer, and is sent after the next sign-in.</summary>
    public async Task Leave()
    {
        if (Player is not { } player)
            return;
        await Task.WhenAny(
            Task.WhenAll(CloudSaveManager.SendLastChanges(), LookForEnded(), TakeDeviceAlong(player)),
            Task.Delay(SignOutTimeout, World.Outside)
        );
        CloudSaveManager.Owners.Leave();
        await KeepOwners();
        SignOut(player);
    }

    /// <summary>Deletes the player's account with all its data on the server. The progress stays on this computer.</summary>
    public async Task DeleteAccount(string? password)
    {
        if (Firebase_App.Server is not { } server || Player is not { } player)
            return;
        var owners = CloudSaveManager.Owners;
        // Otherwise the anonymous account would store again what the player has deleted.
        // Save that before, as the answer may never arrive. It has no effect as long as the account exists.
        owners.OpenStaysHere = true;
        await KeepOwners();
        try
        {
            await server.Delete(password);
        }
        catch (ServerException problem)
        {
            // An earlier request may have deleted the account without an answer.
            if (problem.Reason is "" or "SignedOut")
                await LookForEnded();
            if (!owners.IsFree(owners.Of(player)))
            {
                owners.OpenStaysHere = problem.OutOfReach;
                throw;
            }
        }
        owners.Note(player.Id, hasEnded: true);
        await KeepOwners();
        SignOut(player);
    }

    /// <summary>Asks the server which accounts with progress on this computer no longer exist.
    /// Without an answer nothing changes; it is asked again when somebody opens the account page, signs in or signs out.</summary>
    public static async Task LookForEnded()
    {
        var (owners, kept) = (CloudSaveManager.Owners, World.Current.Preferences);
        if (!Firebase_AutoSetup.HasAccounts || owners.Accounts is not { Count: > 0 } accounts)
            return;
        try
        {
            var ended = await Firebase_App.Server!.Ended(accounts);
            foreach (var account in accounts)
                owners.Note(account, ended.Contains(account));
            kept.Delete(SilentKey);
        }
        catch (ServerException problem)
        {
            if (problem.OutOfReach && !kept.Has(SilentKey))
                kept.SetString(SilentKey, World.Current.Clock.Date.ToString("O", CultureInfo.InvariantCulture));
        }
    }

    /// <summary>Asks the server whether the player has confirmed their email address.</summary>
    public async Task LookUp()
    {
        if (Firebase_App.Server is not { } server || Player is null)
            return;
        var account = await server.LookUp();
        if (User?.Id == account.Id)
            User = account;
    }

    /// <summary>Signs this player out, unless somebody else has signed in meanwhile. The anonymous account is signed in again soon after.</summary>
    private void SignOut(Account user)
    {
        if (Firebase_App.Server is not { } server || server.Current?.Id != user.Id)
            return;
        World.Guard("Readying the account for signing out", () => handler_AboutToSignOut?.Invoke(user));
        server.SignOut();
        AuthStateChanged(null);
    }

    /// <summary>Called when this data folder was copied from another computer: it needs a new anonymous account. A player who is signed in stays so.</summary>
    public void BecomeNewDevice()
    {
        Firebase_App.Server?.BecomeNewDevice();
        if (AnonymousAccount)
            AuthStateChanged(null);
    }

    /// <summary>Updates everything that depends on the account, and raises the events.</summary>
    public void AuthStateChanged(Account? account)
    {
        var before = User;
        User = account;
        World.Guard("Following the player", () => GameSaveManager.instance?.FollowPlayer());
        if (account is null)
        {
            if (before is not null)
                World.Guard("Signing out", () => handler_SignedOut?.Invoke(before));
            return;
        }
        // The publisher needs this id to send the player a gift.
        Firebase_Crashlytics.SetCustomKey("FB_AUTH_ID", account.Id);
        Firebase_Crashlytics.SetCustomKey("FB_PROV_ID_0", account.Provider);
        Firebase_Crashlytics.SetCustomKey("FB_SAVE_ID", CloudSaveManager.currentPlayerIdentifier);
        if (account.Name.Length > 0)
            Firebase_Crashlytics.SetCustomKey("FB_PROV_NAME_0", account.Name);
        Analytics.Record_LoggedIn(account.Id);
        World.Guard("Signing in", () => handler_SignedIn?.Invoke(account));
        TakeDeviceAlong(account).Unattended();
    }

    protected override void OnCreated() => Live.Value = this;

    /// <summary>Moves the letters, answers and gifts that the server keeps for the anonymous account to the player's account,
    /// and deletes the anonymous one with its backup. If that fails, signing out and the next start try again.</summary>
    private static async Task TakeDeviceAlong(Account account)
    {
        var owners = CloudSaveManager.Owners;
        // No player is signed in any more, so the anonymous account is needed again.
        if (account.Provider == Account.Device)
            owners.PlayAlone(GameSaveManager.LookAtComputersOwn() is not null);
        else if (owners.DeviceJoins(account))
        {
            var answered = new TaskCompletionSource();
            Firebase_Functions.Call(
                "ConvertAnonymousSaveToSignedIn",
                Firebase_App.Server!.DeviceKey,
                null,
                (_, _, reply) =>
                {
                    if (reply?.GetValueOrDefault("success").ValueKind == JsonValueKind.True)
                        owners.DeviceHasJoined();
                    answered.SetResult();
                },
                (_, _, _) => answered.SetResult()
            );
            await answered.Task;
        }
    }

    /// <summary>Waits until the disk has stored which save belongs to which account. Only then may another save be opened.</summary>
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
            var account = await SignInWith(way);
            if (isLeft && account.Provider == Account.Device)
                GameSaveManager.Message.Raise((StringTable.Get("account_again"), StringTable.Get("account_again.text")));
        }
        catch (ServerException problem)
        {
            World.Log.WarnOnce($"This computer has no account now; it is tried again. {problem.Message}");
        }
    }
}
