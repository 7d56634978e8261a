using Gridwise.Platform;

namespace Gridwise.Save;

/// <summary>Tells which of the saves on this computer is whose. A player who signs in here for the first time takes the computer's own along, and has it from then on; the computer gets another.</summary>
public sealed class SaveOwners(Preferences kept)
{
    /// <summary>The first save of each computer.</summary>
    public const string First = "default.";

    private const string OwnKey = "ComputerSaves", PlayerKey = "SaveOf.", JoiningKey = "DeviceJoins";

    /// <summary>Plays where nobody has signed in.</summary>
    public string OfComputer => Own[^1];

    /// <summary>Where nobody has signed in, something was played before.</summary>
    public bool ComputerHasPlayed => HasPlayed(OfComputer);

    /// <summary>More than one only after an account has ended whose save stayed here: the latest comes first, and none is lost.</summary>
    private string[] Own
    {
        get => kept.GetString(OwnKey, First).Split('\n');
        set => kept.SetString(OwnKey, string.Join('\n', value));
    }

    public string Of(Account? player) => player is null ? OfComputer : kept.GetString(PlayerKey + player.Id, OfComputer);

    /// <summary>The computer's own save belongs to this player's account from now on, unless he has one here.</summary>
    public void Move(Account player)
    {
        if (kept.Has(PlayerKey + player.Id)) return;
        kept.SetString(PlayerKey + player.Id, OfComputer);
        kept.SetString(JoiningKey, player.Id);
        Own = Own is [.. var others, _] and not [_] ? others : [First + player.Id];
    }

    /// <summary>This player has the computer's save now, and what the server keeps for the computer is still to follow.</summary>
    public bool DeviceJoins(Account player) => kept.GetString(JoiningKey) == player.Id;

    public void DeviceHasJoined() => kept.Delete(JoiningKey);

    /// <summary>Gives whoever plays a new save, still empty.</summary>
    public string Renew(Account? player)
    {
        var next = $"{First}{Guid.NewGuid():N}";
        if (player is not null && kept.Has(PlayerKey + player.Id)) kept.SetString(PlayerKey + player.Id, next);
        else Own = [.. Own[..^1], next];
        return next;
    }

    /// <summary>The player's account is no more. His game goes on as the computer's own, and whoever signs in next takes it along.</summary>
    public void AccountIsGone(Account player)
    {
        if (!kept.Has(PlayerKey + player.Id)) return;
        Own = [.. Own.Where(HasPlayed), Of(player)];
        kept.Delete(PlayerKey + player.Id);
    }

    private bool HasPlayed(string save) => kept.Keys.Any(key => key.StartsWith(save + ".", StringComparison.Ordinal));
}
