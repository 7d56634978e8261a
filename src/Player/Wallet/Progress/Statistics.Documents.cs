using System.Text.Json;
using System.Text.Json.Nodes;

namespace Gridwise.Player.Wallet;

/// <summary>The statistics as they read in the player's account.</summary>
public sealed partial class Statistics
{
    public JsonObject GetFSSaveData_Stats() => new()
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

    public static Statistics GotFSSaveData_Stats(JsonNode data) => new(new StatisticsRecord
    {
        achievementLevelCustom = data["Achievement Custom"].Deserialize<int[]>()!,
        achievementLevel = data["Achievement Levels"].Deserialize<int[]>()!,
        _consecutiveDailyRewards = (int)data["Consecutive Daily Rewards"]!,
        issuesCompleted = data["Issues Completed"].Deserialize<List<int>>()!,
        _lastDailyReward = (int)data["Last Daily Reward"]!,
        _lastFreeToken = (ulong)data["Last Free Token"]!,
        _lastWatchVideoForDoubleReward = (int)data["Last WatchVideo"]!,
        _lastWelcomeMessage = (int)data["Last Welcome"]!,
        pagesCompleted = data["Pages Completed"].Deserialize<List<int>>()!,
        puzzlesCompleted = data["Puzzles Completed"].Deserialize<int[]>()!,
        rewardedDays = data["Rewarded Days"].Deserialize<List<int>>()!,
        _RewardedVideosWatched = (int)data["Rewarded Videos Watched"]!,
        _TimePlayed = (ulong)data["Time Played"]!,
        _numWelcomeMessagesShown = (int)data["Total Welcome"]!,
    });

    /// <param name="text">As <see cref="GetXP_SaveData"/> gave it.</param>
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
            ["Level"] = points.Level,
            ["Points"] = points.Value,
        };
    }

    public static string GotFSSaveData_XP(JsonNode data) => new ExperienceRecord
    {
        Days = (int)data["Days"]!,
        Weeks = (int)data["Weeks"]!,
        Months = (int)data["Months"]!,
        MonthsX12 = (int)data["MonthsX12"]!,
        Events = (int)data["Events"]!,
        SpecialPages = (int)data["SpecialPages"]!,
        SpecialIssues = (int)data["SpecialIssues"]!,
        Level = (int)data["Level"]!,
        Value = (int)data["Points"]!,
    }.Write();

    private static JsonNode? List(IEnumerable<int> numbers) => JsonSerializer.SerializeToNode(numbers);
}
