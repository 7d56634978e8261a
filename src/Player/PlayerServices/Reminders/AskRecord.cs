using System.Text.Json.Nodes;

namespace Gridwise.Player.PlayerServices;

/// <summary>How a question of the magazine's own was answered, on all of the player's computers.</summary>
public sealed class AskRecord : SharedSaveObject
{
    /// <summary>The game's version at the last time.</summary>
    public string? appVersion;

    /// <summary>The player wants to hear no more of it.</summary>
    public bool neverShow;

    /// <summary>Not to be asked again before this time.</summary>
    public DateTime when;

    public int askCount;

    /// <summary>Whether the player has put it off. A clock that was ahead can't put it off for years.</summary>
    /// <param name="pause">For how long it is put off.</param>
    public bool Waits(DateTime now, TimeSpan pause) => when > now && when - now <= pause;

    /// <summary>The record as it reads in the player's account.</summary>
    internal static JsonObject GetFSData(string saved)
    {
        var record = GameSave_Cloud.Read<AskRecord>(saved);
        return new JsonObject { ["Version"] = record.appVersion, ["NeverShow"] = record.neverShow, ["When"] = record.when, ["AskCount"] = record.askCount };
    }

    internal static string GotFSData(JsonNode data) => GameSave_Cloud.Write(new AskRecord { appVersion = (string?)data["Version"], neverShow = (bool)data["NeverShow"]!, when = (DateTime)data["When"]!, askCount = (int)data["AskCount"]! });
}
