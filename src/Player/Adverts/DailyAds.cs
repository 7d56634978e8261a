using System.Text.Json.Nodes;
using System.Text.Json.Serialization;

namespace Gridwise.Player.Adverts;

/// <summary>Counts the rewarded videos that the player has watched, as stored in the save.</summary>
public sealed class DailyAds : GameSaveObject, IJsonOnDeserialized
{
    public int year;
    public int dayOfYear;
    public int dailyCount;
    public int timesInternalVideoShown;
    public int timesFreeDifficultyUsed;

    /// <summary>How many of them were the magazine's own videos, and not a publisher's.</summary>
    public int TimesOwn;

    /// <summary>The counts by computer. As each one only changes its own, merging saves neither loses nor repeats any.</summary>
    public Dictionary<string, Counts> Computers = [];

    /// <summary>Converts a save from an earlier version, which only has totals.</summary>
    public void OnDeserialized()
    {
        if (Computers.Count == 0 && timesInternalVideoShown > 0)
            Computers[""] = new Counts(year, dayOfYear, dailyCount, timesFreeDifficultyUsed, timesInternalVideoShown);
    }

    /// <summary>The counts in the readable form for the player's account.</summary>
    internal static JsonObject GetFSData(string saved)
    {
        var counts = GameSave_Cloud.Read<DailyAds>(saved);
        return new JsonObject
        {
            ["DayOTYear"] = counts.dayOfYear,
            ["FreeCurrency"] = counts.dailyCount,
            ["FreeDifficulties"] = counts.timesFreeDifficultyUsed,
            ["LifeTime"] = counts.timesInternalVideoShown,
            ["Year"] = counts.year,
        };
    }

    internal static string GotFSData(JsonNode data) =>
        GameSave_Cloud.Write(
            new DailyAds
            {
                dayOfYear = (int)data["DayOTYear"]!,
                dailyCount = (int)data["FreeCurrency"]!,
                timesFreeDifficultyUsed = (int)data["FreeDifficulties"]!,
                timesInternalVideoShown = (int)data["LifeTime"]!,
                year = (int)data["Year"]!,
            }
        );

    /// <summary>One computer's counts: for the last day with a video, and in total.</summary>
    public readonly record struct Counts(int Year, int Day, int Shows, int Difficulties, int All);
}
