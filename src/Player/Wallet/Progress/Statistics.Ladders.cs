namespace Gridwise.Player.Wallet;

/// <summary>The achievement ladders: one for each kind of puzzle, and four for pages and issues.</summary>
public sealed partial class Statistics
{
    private static readonly AchievementRecord.CustomTypes[] CustomLadders =
    [
        AchievementRecord.CustomTypes.DailyPages,
        AchievementRecord.CustomTypes.SpecialPage,
        AchievementRecord.CustomTypes.Issues,
        AchievementRecord.CustomTypes.SpecialIssues,
    ];

    /// <summary>The total number of levels reached on all ladders.</summary>
    public int AchievementsWon => record.achievementLevel.Concat(record.achievementLevelCustom).Sum(level => Math.Max(0, level - 1));

    /// <summary>The current levels for all kinds of puzzle.</summary>
    public int[] AchievementLevels => [.. record.achievementLevel];

    /// <summary>The counts at which a level begins and ends, and the reward for completing it, as "coins.tokens".</summary>
    public static void getAchievementPuzzleRange(PuzzleType puzzle, int level, out int min, out int max, out string reward) =>
        ReadRow(AchievementLadder.For(puzzle), level, out min, out max, out reward);

    /// <summary>See <see cref="getAchievementPuzzleRange"/>.</summary>
    public static void getAchievementCustomRange(AchievementRecord.CustomTypes type, int level, out int min, out int max, out string reward) =>
        ReadRow(AchievementLadder.For(type), level, out min, out max, out reward);

    public int getAchievementLevel(PuzzleType puzzle) => record.achievementLevel[(int)puzzle];

    public int getAchievementLevelCustom(AchievementRecord.CustomTypes ctype) => record.achievementLevelCustom[(int)ctype];

    public int getAchievementCustomCount(AchievementRecord.CustomTypes ctype) =>
        ctype switch
        {
            AchievementRecord.CustomTypes.DailyPages => record.pagesCompleted.Count(code => !IsSpecialPage(code)),
            AchievementRecord.CustomTypes.SpecialPage => record.pagesCompleted.Count(IsSpecialPage),
            AchievementRecord.CustomTypes.Issues => record.issuesCompleted.Count(id => PuzzleDataManager.instance?.IsIssueMonthly(id) == true),
            AchievementRecord.CustomTypes.SpecialIssues => record.issuesCompleted.Count(id => PuzzleDataManager.instance?.IsIssueMonthly(id) == false),
            _ => 0,
        };

    /// <summary>Goes up one level if the count is high enough. The award contains the level, and the reward if the level is new.</summary>
    public bool hasLevelledUp(PuzzleType puzzle, out AchievementAward award) =>
        Climb(
            ref record.achievementLevel[(int)puzzle],
            AchievementLadder.For(puzzle),
            GetPuzzleCount(puzzle),
            puzzle,
            AchievementRecord.CustomTypes.Undefined,
            out award
        );

    /// <summary>See <see cref="hasLevelledUp(PuzzleType, out AchievementAward)"/>.</summary>
    public bool hasLevelledUp(AchievementRecord.CustomTypes ctype, out AchievementAward award) =>
        Climb(
            ref record.achievementLevelCustom[(int)ctype],
            AchievementLadder.For(ctype),
            getAchievementCustomCount(ctype),
            PuzzleType.Custom,
            ctype,
            out award
        );

    /// <summary>Recomputes the levels for pages and issues from their counts.</summary>
    public void Recompute_PageIssueStats()
    {
        foreach (var type in CustomLadders)
            validateCustomType(type);
    }

    public void validateCustomType(AchievementRecord.CustomTypes ctype) =>
        record.achievementLevelCustom[(int)ctype] = AchievementLadder.For(ctype).LevelAt(getAchievementCustomCount(ctype));

    /// <summary>How many puzzles of a kind are missing for the next level.
    /// At least 1: after a merge the count may already be higher, and then the next puzzle reaches the level.</summary>
    public int FindAchievementDistance(PuzzleType puzzleType) =>
        Math.Max(1, AchievementLadder.For(puzzleType).Upper(getAchievementLevel(puzzleType)) - GetPuzzleCount(puzzleType));

    public List<PuzzleType> FindAchievementsOnePuzzleAway() => [.. WithLadder.Where(type => FindAchievementDistance(type) == 1)];

    /// <summary>The kind that is closest to its next level. If several are, the one that the player has solved most often.</summary>
    public PuzzleType FindNearestAchievement(out int nearest)
    {
        var found = WithLadder.OrderBy(FindAchievementDistance).ThenByDescending(GetPuzzleCount).First();
        nearest = FindAchievementDistance(found);
        return found;
    }

    private static IEnumerable<PuzzleType> WithLadder => Released.Where(type => type != PuzzleType.PictureCrossColor);

    private static void ReadRow(AchievementLadder ladder, int level, out int min, out int max, out string reward) =>
        (min, max, reward) = (ladder.Lower(level), ladder.Upper(level), AchievementLadder.Reward(level));

    private static bool Climb(
        ref int level,
        AchievementLadder ladder,
        int count,
        PuzzleType puzzle,
        AchievementRecord.CustomTypes ctype,
        out AchievementAward award
    )
    {
        level = Math.Max(1, level);
        var climbs = count >= ladder.Upper(level);
        award = climbs ? AchievementAward.Reached(puzzle, ctype, level + 1) : new(puzzle, ctype, level, false, 0, 0);
        if (!climbs)
            return false;
        level++;
        Saves?.SaveSettings();
        return true;
    }
}
