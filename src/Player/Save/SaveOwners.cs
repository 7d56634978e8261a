using Gridwise.Platform;

namespace Gridwise.Player.Save;

/// <summary>Knows to whom each game on this computer belongs, and which one opens: that of the player who has signed in. While nobody has, the last one stays open, even if its account ends, until the player changes that by hand.</summary>
/// <param name="hasAccounts">Somebody can sign in. While nobody can, no game needs an account.</param>
public sealed class SaveOwners(Preferences kept, bool hasAccounts)
{
    /// <summary>The first save of each computer.</summary>
    public const string First = "default.";

    private const string OpenKey = "LocalPlayerID", FreeKey = "ComputerSaves", PlayerKey = "SaveOf.", JoiningKey = "DeviceJoins";

    /// <summary>Was played last.</summary>
    public string Open { get => kept.GetString(OpenKey, First); set => kept.SetString(OpenKey, value); }

    /// <summary>The game that opens when a player signs out, and that becomes the next new player's when he signs in. Of the free games it is the one that was open last.</summary>
    public string OfComputer => Free[^1];

    /// <summary>Whether the computer's own game was ever played.</summary>
    public bool ComputerHasPlayed => HasPlayed(OfComputer);

    /// <summary>The open game belongs to an account that may still have it, whether or not somebody has signed in.</summary>
    public bool OpenIsOfAccount => hasAccounts && !Free.Contains(Open);

    /// <summary>Another game that whoever sits here may open; null where there is none.</summary>
    public string? Other
    {
        get
        {
            if (OpenIsOfAccount) return OfComputer;
            List<string> games = [.. Free.Union(hasAccounts ? [] : Accounts.Select(Of)).Where(game => game == Open || HasPlayed(game)).Order(StringComparer.Ordinal)];
            var next = games[(games.IndexOf(Open) + 1) % games.Count];
            return next == Open ? null : next;
        }
    }

    /// <summary>All accounts with a game on this computer.</summary>
    public IReadOnlyList<string> Accounts => [.. kept.Keys.Where(static key => key.StartsWith(PlayerKey, StringComparison.Ordinal)).Select(static key => key[PlayerKey.Length..])];

    /// <summary>The games that need no account: those played without one, and those whose account is no more. There is always one.</summary>
    private string[] Free
    {
        get => kept.GetString(FreeKey, First).Split('\n');
        set => kept.SetString(FreeKey, value is [] ? NewName() : string.Join('\n', value));
    }

    public string Of(Account? player) => player is null ? Open : Of(player.Id);

    /// <summary>This player has signed in. Unless he has a game here, the computer's own belongs to his account from now on, and to no other.</summary>
    public void Enter(Account player)
    {
        var save = Of(player);
        if (!kept.Has(PlayerKey + player.Id))
        {
            var former = AccountsOf(save);
            foreach (var account in former) kept.Delete(PlayerKey + account);
            kept.SetString(PlayerKey + player.Id, save);
            // Letters and gifts that wait for the game's former owner, or for nobody yet, are now this player's.
            if (former.Append("").Contains(kept.GetString(JoiningKey))) kept.SetString(JoiningKey, player.Id);
        }
        Remove(save);
    }

    /// <summary>The player signs out by hand.</summary>
    public void Leave() => Open = OfComputer;

    /// <summary>Notes whether the server still has an account. If it has ended, its game needs none from now on, and if that is open, the next new player takes it over.</summary>
    public void Note(string account, bool hasEnded)
    {
        if (!kept.Has(PlayerKey + account)) return;
        var save = Of(account);
        if (!hasEnded) Remove(save);
        else if (!Free.Contains(save)) Free = save == Open ? [.. Free, save] : [save, .. Free];
    }

    /// <summary>Opens the next game from the next start on. Repeating it goes through all of them.</summary>
    public void Change()
    {
        if (Other is not { } other) return;
        if (Free.Contains(other)) Free = [.. Free.Except([other]), other];
        Open = other;
    }

    /// <summary>Gives whoever has this save a new one, still empty.</summary>
    public string Renew(string save)
    {
        var next = NewName();
        foreach (var account in AccountsOf(save)) kept.SetString(PlayerKey + account, next);
        Free = [.. Free.Select(free => free == save ? next : free)];
        return next;
    }

    /// <summary>This player has the computer's save now, and what the server keeps for the computer is still to follow.</summary>
    public bool DeviceJoins(Account player) => kept.GetString(JoiningKey) == player.Id;

    public void DeviceHasJoined() => kept.Delete(JoiningKey);

    /// <summary>Call it while nobody has signed in. Letters and gifts that now reach the computer's own account belong to the open game's account, if it has one.</summary>
    public void PlayAlone() => kept.SetString(JoiningKey, AccountsOf(Open).FirstOrDefault(""));

    private string Of(string account) => kept.GetString(PlayerKey + account, OfComputer);

    private List<string> AccountsOf(string save) => [.. Accounts.Where(account => Of(account) == save)];

    private void Remove(string save) => Free = [.. Free.Where(free => free != save)];

    private static string NewName() => $"{First}{Guid.NewGuid():N}";

    private bool HasPlayed(string save) => kept.Keys.Any(key => key.StartsWith(save + ".", StringComparison.Ordinal));
}
