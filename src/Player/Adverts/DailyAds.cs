using System.Text.Json.Nodes;
using System.Text.Json.Serialization;

namespace Gridwise.Player.Adverts;

/// <summary>What the save keeps of the shows that pay.</summary>
public sealed class DailyAds : GameSaveObject, IJsonOnDeserialized
{
    public int year, dayOfYear, dailyCount, timesInternalVideoShown, timesFreeDifficultyUsed;

    /// <summary>How often the magazine's own took the place of a publisher's, or was all there is.</summary>
    public int TimesOwn;

    /// <summary>Each computer counts its own: so none is lost or counted twice where saves unite.</summary>
    public Dictionary<string, Counts> Computers = [];

    /// <summary>Earlier versions only had the sums.</summary>
    public void OnDeserialized()
    {
        if (Computers.Count == 0 && timesInternalVideoShown > 0) Computers[""] = new Counts(year, dayOfYear, dailyCount, timesFreeDifficultyUsed, timesInternalVideoShown);
    }

    /// <summary>The counts as they read in the player's account.</summary>
    internal static JsonObject GetFSData(string saved)
    {
        var counts = GameSave_Cloud.Read<DailyAds>(saved);
        return new JsonObject { ["DayOTYear"] = counts.dayOfYear, ["FreeCurrency"] = counts.dailyCount, ["FreeDifficulties"] = counts.timesFreeDifficultyUsed, ["LifeTime"] = counts.timesInternalVideoShown, ["Year"] = counts.year };
    }

    internal static string GotFSData(JsonNode data) => GameSave_Cloud.Write(new DailyAds
    {
        dayOfYear = (int)data["DayOTYear"]!,
        dailyCount = (int)data["FreeCurrency"]!,
        timesFreeDifficultyUsed = (int)data["FreeDifficulties"]!,
        timesInternalVideoShown = (int)data["LifeTime"]!,
        year = (int)data["Year"]!,
    });

    /// <summary>What one computer has counted: on its last day with a show, and in all.</summary>
    public readonly record struct Counts(int Year, int Day, int Shows, int Difficulties, int All);
}
