using System.Text.Json;
using System.Text.Json.Nodes;

namespace Gridwise.Player.Wallet;

/// <summary>Converts the statistics to JSON for the player's account.</summary>
public sealed partial class Statistics
{
    public JsonObject GetFSSaveData_Stats() =>
        new()
        {
            ["Achievement Custom"] = List(record.achievementLevelCustom),
            ["Achievement Levels"] = List(record.achievementLevel),
            ["Consecutive Daily Rewards"] = record._consecutiveDailyRewards,
            ["Issues Completed Total"] = record.issuesCompleted.Count,
            ["Issues Completed"] = List(record.issuesCompleted),
            ["Last Daily Reward"] = record._lastDailyReward,
            ["Last Free Token"] = record._lastFreeToken,
            ["Last WatchVideo"] = record._lastWatchVideoForDoubleReward,
            ["Last Welcome"] = record._lastWelcomeMessage,
            ["Pages Completed"] = List(record.pagesCompleted),
            ["Puzzles Completed"] = List(record.puzzlesCompleted),
            ["Rewarded Days"] = List(record.rewardedDays),
            ["Rewarded Videos Watched"] = record._RewardedVideosWatched,
            ["Time Played"] = record._TimePlayed,
            ["Total Welcome"] = record._numWelcomeMessagesShown,
        };

    /// <summary>Reads the JSON. Invalid entries are reported and skipped.</summary>
    public static Statistics GotFSSaveData_Stats(JsonNode data, Action<string> tell)
    {
        var record = new StatisticsRecord();
        ReadEntries(data, tell, (name, value) =>
        {
            switch (name)
            {
                case "Achievement Custom":
                    record.achievementLevelCustom = value.Deserialize<int[]>()!;
                    break;
                case "Achievement Levels":
                    record.achievementLevel = value.Deserialize<int[]>()!;
                    break;
                case "Consecutive Daily Rewards":
                    record._consecutiveDailyRewards = (int)value;
                    break;
                case "Issues Completed":
                    record.issuesCompleted = value.Deserialize<List<int>>()!;
                    break;
                case "Last Daily Reward":
                    record._lastDailyReward = (int)value;
                    break;
                case "Last Free Token":
                    record._lastFreeToken = (ulong)value;
                    break;
                case "Last WatchVideo":
                    record._lastWatchVideoForDoubleReward = (int)value;
                    break;
                case "Last Welcome":
                    record._lastWelcomeMessage = (int)value;
                    break;
                case "Pages Completed":
                    record.pagesCompleted = value.Deserialize<List<int>>()!;
                    break;
                case "Puzzles Completed":
                    record.puzzlesCompleted = value.Deserialize<int[]>()!;
                    break;
                case "Rewarded Days":
                    record.rewardedDays = value.Deserialize<List<int>>()!;
                    break;
                case "Rewarded Videos Watched":
                    record._RewardedVideosWatched = (int)value;
                    break;
                case "Time Played":
                    record._TimePlayed = (ulong)value;
                    break;
                case "Total Welcome":
                    record._numWelcomeMessagesShown = (int)value;
                    break;
                case "Issues Completed Total":
                    break;
                default:
                    tell($"UNKNOWN STAT {name} - {value.ToJsonString()}");
                    break;
            }
        });
        return new(record);
    }

    /// <param name="text">The text from <see cref="GetXP_SaveData"/>.</param>
    public JsonObject GetFSSaveData_XP(string text)
    {
        var points = ExperienceRecord.Read(text);
        return new JsonObject
        {
            ["Puzzles"] = PuzzlesCompleted,
            ["Days"] = points.Days,
            ["Weeks"] = points.Weeks,
            ["Months"] = points.Months,
            ["MonthsX12"] = points.MonthsX12,
            ["Events"] = points.Events,
            ["SpecialPages"] = points.SpecialPages,
            ["SpecialIssues"] = points.SpecialIssues,
            ["Level"] = points.Value / xpPointsPerLevel,
            ["Points"] = points.Value,
        };
    }

    /// <summary>Reads the JSON. The level isn't read, as it follows from the points.</summary>
    public static string GotFSSaveData_XP(JsonNode data, Action<string> tell)
    {
        var points = new ExperienceRecord();
        ReadEntries(data, tell, (name, value) =>
        {
            switch (name)
            {
                case "Days":
                    points.Days = (int)value;
                    break;
                case "Weeks":
                    points.Weeks = (int)value;
                    break;
                case "Months":
                    points.Months = (int)value;
                    break;
                case "MonthsX12":
                    points.MonthsX12 = (int)value;
                    break;
                case "Events":
                    points.Events = (int)value;
                    break;
                case "SpecialPages":
                    points.SpecialPages = (int)value;
                    break;
                case "SpecialIssues":
                    points.SpecialIssues = (int)value;
                    break;
                case "Points":
                    points.Value = (int)value;
                    break;
            }
        });
        return points.Write();
    }

    private static void ReadEntries(JsonNode data, Action<string> tell, Action<string, JsonNode> read)
    {
        foreach (var (name, value) in data.AsObject())
        {
            if (value is null)
                continue;
            try
            {
                read(name, value);
            }
            catch (Exception problem) when (problem is JsonException or InvalidOperationException or FormatException or OverflowException)
            {
                tell($"ERROR CONVERTING {name} - {value.ToJsonString()} - {problem.Message}");
            }
        }
    }

    private static JsonNode? List(IEnumerable<int> numbers) => JsonSerializer.SerializeToNode(numbers);
}
