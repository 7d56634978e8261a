namespace Gridwise.Player.Wallet;

/// <summary>The complete reward for a solved puzzle. It is computed and booked once, on the last move, before any screen shows it.</summary>
public sealed class PuzzleReward
{
    /// <summary>Raised for a level that was reached by merging the progress of two computers, and not by a last move.</summary>
    public static readonly WorldEvent<AchievementAward> LevelReached = new();

    private PuzzleReward(PuzzleType type, int id, Issue? issue, PageDefinition? page) => (Type, ID, Issue, Page) = (type, id, issue, page);

    public PuzzleType Type { get; }

    public int ID { get; }

    /// <summary>The issue in which the puzzle was solved.</summary>
    public Issue? Issue { get; }

    public PageDefinition? Page { get; }

    public bool IsSpecial => Issue is { HasDate: false };

    /// <summary>Whether the boost for double rewards was active.</summary>
    public bool Doubled { get; private init; }

    /// <summary>The coins for the puzzle itself, before any boost.</summary>
    public int Coins { get; private init; }

    public int Tokens { get; private init; }

    /// <summary>The progress on the ladder for this kind of puzzle, followed by those for the page and the issue if these are now complete.</summary>
    public IReadOnlyList<AchievementAward> Achievements { get; private init; } = [];

    /// <summary>All coins that the player collects.</summary>
    public int TotalCoins => (Coins + Achievements.Sum(static award => award.Coins)) * (Doubled ? 2 : 1);

    public int TotalTokens => (Tokens + Achievements.Sum(static award => award.Tokens)) * (Doubled ? 2 : 1);

    /// <summary>False if the puzzle was rewarded before. It then brings nothing new, except for a completed suggestion.</summary>
    public bool Paid { get; private init; }

    public bool CompletesPage =>
        Achievements.Any(static award => award.CustomType is AchievementRecord.CustomTypes.DailyPages or AchievementRecord.CustomTypes.SpecialPage);

    public bool CompletesIssue =>
        Achievements.Any(static award => award.CustomType is AchievementRecord.CustomTypes.Issues or AchievementRecord.CustomTypes.SpecialIssues);

    /// <summary>The suggestion that this puzzle has completed, or null.</summary>
    public FinishedTask? Task { get; private init; }

    /// <summary>Books a solved puzzle, with the page and issue that it completes, in the statistics and the ledger.
    /// The rewards are ready to be collected, and aren't lost if the game is closed.</summary>
    /// <param name="issue">The issue that contains the puzzle, or null.</param>
    public static PuzzleReward Book(PuzzleData puzzle, PuzzleType type, int id, Issue? issue, PageDefinition? page)
    {
        // If the puzzle was solved on another computer, the ledger knows that before the board does.
        if (puzzle.Awarded |= Transactions.WasPuzzleCompleted(type, id))
        {
            GameSaveManager.Stats.completedAwardedPuzzle(type, id);
            return new(type, id, issue, page) { Task = FinishedTask.Take() };
        }
        Money.Collect(CreditTime.WithPuzzle);
        puzzle.Awarded = true;
        PuzzleDataManager.SetPuzzleAwarded(type, id);
        GameSaveManager.Stats.completedPuzzle(type, id, out var level);
        var completed = issue is not null && page is not null && page.GetUnfinishedPuzzlesCount() == 0 ? Complete(page) : [];
        var (coins, tokens) = Prices.Solved(type, special: issue is { HasDate: false });
        var (bookedCoins, bookedTokens) = Boosted(coins, tokens);
        Transactions.Awarded_PuzzleCompleted(
            bookedCoins,
            bookedTokens,
            GameSaveManager.tasks.AmountCompleted(),
            type,
            id,
            GameSaveManager.Stats.ActivePuzzleDate_Compressed,
            CreditTime.WithPuzzle
        );
        return new PuzzleReward(type, id, issue, page)
        {
            Paid = true,
            Coins = coins,
            Tokens = tokens,
            Doubled = GameSaveManager.rewards.isActive_DoubleRewards,
            Task = FinishedTask.Take(),
            Achievements = [.. completed.Prepend(level).Select(award => Enter(award, issue, page))],
        };
    }

    /// <summary>Books a page that became complete through a merge, and credits its rewards at once.</summary>
    public static void CreditPage(Issue issue, PageDefinition page)
    {
        foreach (var award in Complete(page))
        {
            if (!award.Pays)
                continue;
            LevelReached.Raise(award);
            Enter(award, new(award.Coins, award.Tokens), issue, page, CreditTime.Now);
        }
    }

    /// <summary>Credits levels that were only reached by merging the progress of two computers, so that neither has paid for them.</summary>
    /// <param name="ours">The levels that this computer had reached on its own.</param>
    public static void CreditLevels(IReadOnlyList<int> ours, IReadOnlyList<int> theirs)
    {
        foreach (var type in PuzzleDataManager.ReleasedPuzzleTypes)
        {
            for (var level = Math.Max(ours[(int)type], theirs[(int)type]) + 1; level <= GameSaveManager.Stats.getAchievementLevel(type); level++)
            {
                var award = AchievementAward.Reached(type, AchievementRecord.CustomTypes.Undefined, level);
                if (award.Pays && Enter(award, new(award.Coins, award.Tokens), null, null, CreditTime.Now))
                    LevelReached.Raise(award);
            }
        }
    }

    private static (int Coins, int Tokens) Boosted(int coins, int tokens)
    {
        GameSaveManager.rewards.AdjustReward(ref tokens, ref coins);
        return (coins, tokens);
    }

    /// <summary>Books a completed page, and returns the progress on the ladders for pages and issues; empty if it was booked before.</summary>
    private static IEnumerable<AchievementAward> Complete(PageDefinition page) =>
        GameSaveManager.Stats.completedPage(page.dbID, page.Date, page.PageNumber, out var pageAward, out var issueAward, true)
            ? new[] { pageAward, issueAward }.OfType<AchievementAward>()
            : [];

    /// <summary>Books the reward for a level. If the ledger has it already, the award is shown without coins and tokens.</summary>
    private static AchievementAward Enter(AchievementAward award, Issue? issue, PageDefinition? page)
    {
        var (coins, tokens) = Boosted(award.Coins, award.Tokens);
        return coins + tokens == 0 || Enter(award, new(coins, tokens), issue, page, CreditTime.WithPuzzle) ? award : award with { Coins = 0, Tokens = 0 };
    }

    /// <summary>Writes a level's reward to the ledger; false if it is there already.</summary>
    private static bool Enter(AchievementAward award, Amounts brings, Issue? issue, PageDefinition? page, CreditTime won)
    {
        switch (award.CustomType)
        {
            case AchievementRecord.CustomTypes.Undefined:
                return Transactions.Awarded_Achievement(brings.Coins, brings.Tokens, award.Puzzle, award.Level, won);
            case AchievementRecord.CustomTypes.DailyPages or AchievementRecord.CustomTypes.SpecialPage:
                Transactions.Awarded_PageComplete(brings.Coins, brings.Tokens, Statistics.PageCode(issue!, page!), won);
                return true;
            default:
                Transactions.Awarded_IssueComplete(brings.Coins, brings.Tokens, issue!.dbID, won);
                return true;
        }
    }
}
