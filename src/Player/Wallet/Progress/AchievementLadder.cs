namespace Gridwise.Player.Wallet;

/// <summary>The counts at which a player reaches each level. Beyond the last one listed, the last step repeats.</summary>
internal sealed class AchievementLadder(int lastStep, params int[] upperBounds)
{
    private static readonly AchievementLadder Short = new(50, 1, 2, 5, 10, 25, 50, 75, 100, 150);
    private static readonly AchievementLadder Long = new(100, 3, 8, 15, 25, 50, 100, 150, 200, 300);
    private static readonly AchievementLadder Issues = new(2, 1, 2, 3, 4, 5, 6, 8, 10, 12);

    public static AchievementLadder For(PuzzleType puzzle) => Kinds.Find(puzzle)?.ShortLadder == true ? Short : Long;

    public static AchievementLadder For(AchievementRecord.CustomTypes type) =>
        type is AchievementRecord.CustomTypes.Issues or AchievementRecord.CustomTypes.SpecialIssues ? Issues : Short;

    /// <summary>The count at which a level begins.</summary>
    public int Lower(int level) => level <= 1 ? 0 : Upper(level - 1);

    /// <summary>The count at which the next level begins.</summary>
    public int Upper(int level) =>
        level <= upperBounds.Length ? upperBounds[Math.Max(level, 1) - 1] : upperBounds[^1] + lastStep * (level - upperBounds.Length);

    public int LevelAt(int count)
    {
        var level = 1;
        while (Upper(level) <= count)
            level++;
        return level;
    }

    /// <summary>The reward for completing a level, as "coins.tokens"; empty if there is none.</summary>
    public static string Reward(int level)
    {
        var name = PuzzleDataManager.GetAchievementLevelKey(level);
        return PuzzleDataManager.instance?.GetConfigString("levelup_" + name) ?? "";
    }
}
