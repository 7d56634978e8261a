using System.Text.Json.Nodes;

namespace Gridwise.Player.PlayerServices;

/// <summary>How the player has answered one of the game's own questions, such as a request for a review. Shared by all of the player's computers.</summary>
public sealed class AskRecord : SharedSaveObject
{
    /// <summary>The game's version when the question was last asked.</summary>
    public string? appVersion;

    /// <summary>The player doesn't want to be asked again.</summary>
    public bool neverShow;

    /// <summary>The question isn't asked again before this time.</summary>
    public DateTime when;

    public int askCount;

    /// <summary>Whether the question is still postponed. If a wrong clock has set the time too far ahead, it isn't.</summary>
    /// <param name="pause">The usual time for which the question is postponed.</param>
    public bool Waits(DateTime now, TimeSpan pause) => when > now && when - now <= pause;

    /// <summary>Converts the saved record to JSON for the player's account.</summary>
    internal static JsonObject GetFSData(string saved)
    {
        var record = GameSave_Cloud.Read<AskRecord>(saved);
        return new JsonObject
        {
            ["Version"] = record.appVersion,
            ["NeverShow"] = record.neverShow,
            ["When"] = record.when,
            ["AskCount"] = record.askCount,
        };
    }

    internal static string GotFSData(JsonNode data) =>
        GameSave_Cloud.Write(
            new AskRecord
            {
                appVersion = (string?)data["Version"],
                neverShow = (bool)data["NeverShow"]!,
                when = (DateTime)data["When"]!,
                askCount = (int)data["AskCount"]!,
            }
        );
}
