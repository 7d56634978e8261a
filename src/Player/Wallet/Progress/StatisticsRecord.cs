using System.Text.Json;

namespace Gridwise.Player.Wallet;

/// <summary>The statistics as stored in the save. Don't rename the fields.</summary>
internal sealed class StatisticsRecord
{
    public const int Kinds = 34;
    public const int CustomLadders = 14;

    /// <summary>The most that a count can be. The game adds the counts up at the start. If a player has written huge numbers into a save,
    /// the sum would overflow, and no computer that has merged that save could start the game.</summary>
    private const int Most = 1_000_000;

    private static readonly JsonSerializerOptions Fields = new() { IncludeFields = true };

    public ulong _TimePlayed;
    public int _IssuesCompleted;
    public int[] puzzlesCompleted = new int[Kinds];
    public int[] achievementLevel = FirstLevels(Kinds);
    public int[] achievementLevelCustom = FirstLevels(CustomLadders);
    public List<int> pagesCompleted = [];
    public int _lastDailyReward;
    public List<int> rewardedDays = [];
    public int _consecutiveDailyRewards;
    public int _lastWelcomeMessage;
    public int _numWelcomeMessagesShown;
    public int _lastFacebookPost;
    public int _amountFacebookPosts;
    public int _lastTwitterPost;
    public int _amountTwitterPosts;
    public ulong _lastFreeToken;
    public int _lastWatchVideoForDoubleReward;
    public List<int> issuesCompleted = [];
    public int _RewardedVideosWatched;

    public string Write() => JsonSerializer.Serialize(this, Fields);

    /// <summary>Parses a stored record. Throws a <see cref="JsonException"/> if the text is invalid.</summary>
    public static StatisticsRecord Read(string text)
    {
        var record = JsonSerializer.Deserialize<StatisticsRecord>(text, Fields) ?? throw new JsonException("There are no statistics in it.");
        record.puzzlesCompleted ??= [];
        record.achievementLevel ??= [];
        record.pagesCompleted ??= [];
        record.issuesCompleted ??= [];
        record.rewardedDays ??= [];
        if (record._lastDailyReward > 0 && !record.rewardedDays.Contains(record._lastDailyReward))
            record.rewardedDays.Add(record._lastDailyReward);
        if (record.achievementLevelCustom is not { Length: CustomLadders })
            record.achievementLevelCustom = FirstLevels(CustomLadders);
        foreach (var counts in new[] { record.puzzlesCompleted, record.achievementLevel, record.achievementLevelCustom })
        foreach (ref var count in counts.AsSpan())
            count = Math.Clamp(count, 0, Most);
        record.Widen();
        return record;
    }

    /// <summary>Makes room for kinds of puzzle that were added after the save was written.</summary>
    public bool Widen()
    {
        if (puzzlesCompleted.Length >= Kinds && achievementLevel.Length >= Kinds)
            return false;
        Array.Resize(ref puzzlesCompleted, Math.Max(Kinds, puzzlesCompleted.Length));
        Array.Resize(ref achievementLevel, Math.Max(Kinds, achievementLevel.Length));
        return true;
    }

    private static int[] FirstLevels(int count)
    {
        var levels = new int[count];
        Array.Fill(levels, 1);
        return levels;
    }
}
