using Gridwise.Platform;

namespace Gridwise.Player.Save;

/// <summary>Tells which of the games on this computer is whose, and which one opens. Whoever has signed in plays his own. Where nobody has, the open game stays open, whatever becomes of its account, until somebody changes that by hand.</summary>
/// <param name="hasAccounts">Somebody can sign in. While nobody can, no game needs an account.</param>
public sealed class SaveOwners(Preferences kept, bool hasAccounts)
{
    /// <summary>The first save of each computer.</summary>
    public const string First = "default.";

    private const string OpenKey = "LocalPlayerID", FreeKey = "ComputerSaves", PlayerKey = "SaveOf.", JoiningKey = "DeviceJoins";

    /// <summary>Was played last.</summary>
    public string Open { get => kept.GetString(OpenKey, First); set => kept.SetString(OpenKey, value); }

    /// <summary>Opens when somebody signs out, and goes along with whoever signs in here for the first time. Of the free games it is the one that was open last.</summary>
    public string OfComputer => Free[^1];

    /// <summary>Where nobody has signed in, something was played before.</summary>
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
            // What came for the computer while somebody else's game was open waits for him.
            if (former.Append("").Contains(kept.GetString(JoiningKey))) kept.SetString(JoiningKey, player.Id);
        }
        Remove(save);
    }

    /// <summary>The player signs out by hand.</summary>
    public void Leave() => Open = OfComputer;

    /// <summary>The server has told whether it still has this account. The game of one that has ended needs none, and if it is the open one, it goes along with whoever signs in next.</summary>
    public void Note(string account, bool hasEnded)
    {
        if (!kept.Has(PlayerKey + account)) return;
        var save = Of(account);
        if (!hasEnded) Remove(save);
        else if (!Free.Contains(save)) Free = save == Open ? [.. Free, save] : [save, .. Free];
    }

    /// <summary>Opens the other game from the next start on. Whoever goes on and on comes to each of them.</summary>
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

    /// <summary>Nobody has signed in. What comes for the computer meanwhile is for the account of the open game, if that has one.</summary>
    public void PlayAlone() => kept.SetString(JoiningKey, AccountsOf(Open).FirstOrDefault(""));

    private string Of(string account) => kept.GetString(PlayerKey + account, OfComputer);

    private List<string> AccountsOf(string save) => [.. Accounts.Where(account => Of(account) == save)];

    private void Remove(string save) => Free = [.. Free.Where(free => free != save)];

    private static string NewName() => $"{First}{Guid.NewGuid():N}";

    private bool HasPlayed(string save) => kept.Keys.Any(key => key.StartsWith(save + ".", StringComparison.Ordinal));
}
