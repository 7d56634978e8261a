using Gridwise.Platform;

namespace Gridwise.Player.Save;

/// <summary>Knows which save on this computer belongs to which account, and which one to open: that of the player who is signed in.
/// If nobody is, the last one stays open, even if its account is deleted, until the player switches.</summary>
/// <param name="hasAccounts">Whether players can sign in. If not, every save can be opened without an account.</param>
public sealed class SaveOwners(Preferences kept, bool hasAccounts)
{
    /// <summary>The name of the first save on each computer.</summary>
    public const string First = "default.";

    private const string OpenKey = "LocalPlayerID";
    private const string FreeKey = "ComputerSaves";
    private const string PlayerKey = "SaveOf.";
    private const string JoiningKey = "DeviceJoins";
    private const string HereKey = "StaysHere.";

    /// <summary>The save that was played last.</summary>
    public string Open
    {
        get => kept.GetString(OpenKey, First);
        set => kept.SetString(OpenKey, value);
    }

    /// <summary>The save that opens when a player signs out, and that the next new player takes over when signing in.
    /// It is the free save that was open last.</summary>
    public string OfComputer => Free[^1];

    /// <summary>Whether that save was ever played.</summary>
    public bool ComputerHasPlayed => HasPlayed(OfComputer);

    /// <summary>Whether the open save belongs to an account that may still exist, whether or not anybody is signed in.</summary>
    public bool OpenIsOfAccount => hasAccounts && !IsFree(Open);

    /// <summary>Whether the open save gets no backup in the anonymous account, because its player has deleted the account that it was stored in.</summary>
    public bool OpenStaysHere
    {
        get => kept.Has(HereKey + Open);
        set
        {
            if (value)
                kept.SetInt(HereKey + Open, 1);
            else
                kept.Delete(HereKey + Open);
        }
    }

    /// <summary>Another save that can be opened without signing in; null if there is none.</summary>
    public string? Other
    {
        get
        {
            if (OpenIsOfAccount)
                return OfComputer;
            List<string> games =
            [
                .. Free.Union(hasAccounts ? [] : Accounts.Select(Of)).Where(game => game == Open || HasPlayed(game)).Order(StringComparer.Ordinal),
            ];
            var next = games[(games.IndexOf(Open) + 1) % games.Count];
            return next == Open ? null : next;
        }
    }

    /// <summary>The ids of all accounts with a save on this computer.</summary>
    public IReadOnlyList<string> Accounts =>
        [.. kept.Keys.Where(static key => key.StartsWith(PlayerKey, StringComparison.Ordinal)).Select(static key => key[PlayerKey.Length..])];

    /// <summary>The free saves, which don't need an account: they were played without one, or their account was deleted.
    /// There is always at least one.</summary>
    private string[] Free
    {
        get => kept.GetString(FreeKey, First).Split('\n');
        set => kept.SetString(FreeKey, value is [] ? NewName() : string.Join('\n', value));
    }

    /// <summary>Whether a save belongs to no account that may still exist.</summary>
    public bool IsFree(string save) => Free.Contains(save);

    public string Of(Account? player) => player is null ? Open : Of(player.Id);

    /// <summary>Called when a player has signed in. If the account has no save here, it takes over the computer's own one,
    /// which is then no longer free.</summary>
    public void Enter(Account player)
    {
        var save = Of(player);
        if (!kept.Has(PlayerKey + player.Id))
        {
            var former = AccountsOf(save);
            foreach (var account in former)
                kept.Delete(PlayerKey + account);
            kept.SetString(PlayerKey + player.Id, save);
            // Letters and gifts waiting for the save's previous owner, or for nobody, now belong to this player.
            if (former.Append("").Contains(kept.GetString(JoiningKey)))
                kept.SetString(JoiningKey, player.Id);
        }
        Remove(save);
    }

    /// <summary>Gives an account a new save here before its player signs in, so that it doesn't take over the computer's own one.</summary>
    public void Separate(Account player) => kept.SetString(PlayerKey + player.Id, NewName());

    /// <summary>Called when the player signs out.</summary>
    public void Leave() => Open = OfComputer;

    /// <summary>Records whether an account still exists on the server.
    /// If it was deleted, its save becomes free; if that save is open, the next new player takes it over.</summary>
    public void Note(string account, bool hasEnded)
    {
        if (!kept.Has(PlayerKey + account))
            return;
        var save = Of(account);
        if (!hasEnded)
            Remove(save);
        else if (!Free.Contains(save))
            Free = save == Open ? [.. Free, save] : [save, .. Free];
    }

    /// <summary>Switches to the next save from the next start on. Repeated calls go through all of them.</summary>
    public void Change()
    {
        if (Other is not { } other)
            return;
        if (Free.Contains(other))
            Free = [.. Free.Except([other]), other];
        Open = other;
    }

    /// <summary>Gives the owners of a save a new, empty one, and returns its name.</summary>
    public string Renew(string save)
    {
        var next = NewName();
        if (kept.Has(HereKey + save))
            kept.SetInt(HereKey + next, 1);
        foreach (var account in AccountsOf(save))
            kept.SetString(PlayerKey + account, next);
        Free = [.. Free.Select(free => free == save ? next : free)];
        return next;
    }

    /// <summary>Whether this player has taken over the computer's save, while the anonymous account's data on the server still has to follow.</summary>
    public bool DeviceJoins(Account player) => kept.GetString(JoiningKey) == player.Id;

    public void DeviceHasJoined() => kept.Delete(JoiningKey);

    /// <summary>Called while nobody is signed in. Letters and gifts that now arrive for the anonymous account belong to the open save's account,
    /// if it has one.</summary>
    /// <param name="ownHasPlayer">Whether somebody plays the computer's own save. Then the anonymous account stays theirs.</param>
    public void PlayAlone(bool ownHasPlayer)
    {
        if (!ownHasPlayer || kept.GetString(JoiningKey).Length > 0)
            kept.SetString(JoiningKey, AccountsOf(Open).FirstOrDefault(""));
    }

    private string Of(string account) => kept.GetString(PlayerKey + account, OfComputer);

    private List<string> AccountsOf(string save) => [.. Accounts.Where(account => Of(account) == save)];

    private void Remove(string save) => Free = [.. Free.Where(free => free != save)];

    private static string NewName() => $"{First}{Guid.NewGuid():N}";

    private bool HasPlayed(string save) => kept.Keys.Any(key => key.StartsWith(save + ".", StringComparison.Ordinal));
}
