namespace Gridwise.Player.Wallet;

/// <summary>What a solved puzzle brings in all. It is worked out and booked once, in the moment of the last move, and before any screen shows it.</summary>
public sealed class PuzzleReward
{
    /// <summary>A level that no last move has led to: two computers had each done a part of it.</summary>
    public static readonly WorldEvent<AchievementAward> LevelReached = new();

    private PuzzleReward(PuzzleType type, int id, Issue? issue, PageDefinition? page) => (Type, ID, Issue, Page) = (type, id, issue, page);

    public PuzzleType Type { get; }

    public int ID { get; }

    /// <summary>Where the puzzle was solved.</summary>
    public Issue? Issue { get; }

    public PageDefinition? Page { get; }

    public bool IsSpecial => Issue is { HasDate: false };

    /// <summary>The boost for double rewards was running.</summary>
    public bool Doubled { get; private init; }

    /// <summary>For the puzzle alone, before a boost.</summary>
    public int Coins { get; private init; }

    public int Tokens { get; private init; }

    /// <summary>The ladder of the kind, then those of the page and the issue if these are complete now.</summary>
    public IReadOnlyList<AchievementAward> Achievements { get; private init; } = [];

    /// <summary>All that the player collects.</summary>
    public int TotalCoins => (Coins + Achievements.Sum(static award => award.Coins)) * (Doubled ? 2 : 1);

    public int TotalTokens => (Tokens + Achievements.Sum(static award => award.Tokens)) * (Doubled ? 2 : 1);

    /// <summary>False for a puzzle that was paid before: it brings nothing new, unless it was suggested.</summary>
    public bool Paid { get; private init; }

    public bool CompletesPage => Achievements.Any(static award => award.CustomType is AchievementRecord.CustomTypes.DailyPages or AchievementRecord.CustomTypes.SpecialPage);

    public bool CompletesIssue => Achievements.Any(static award => award.CustomType is AchievementRecord.CustomTypes.Issues or AchievementRecord.CustomTypes.SpecialIssues);

    /// <summary>The suggestion that was followed with it, or null.</summary>
    public FinishedTask? Task { get; private init; }

    /// <summary>Books a solved puzzle, and the page and the issue that are complete with it: in the statistics, in the ledger, and as what the player is to collect. Closing the window costs nothing from here on.</summary>
    /// <param name="issue">Where the puzzle lies, if it lies on a page.</param>
    public static PuzzleReward Book(PuzzleData puzzle, PuzzleType type, int id, Issue? issue, PageDefinition? page)
    {
        // The ledger hears first of what another computer has solved, and the board only when the player's hands rest.
        if (puzzle.Awarded |= Transactions.WasPuzzleCompleted(type, id))
        {
            GameSaveManager.Stats.completedAwardedPuzzle(type, id);
            return new(type, id, issue, page) { Task = FinishedTask.Take() };
        }
        Money.Collect(Won.WithPuzzle);
        puzzle.Awarded = true;
        PuzzleDataManager.SetPuzzleAwarded(type, id);
        GameSaveManager.Stats.completedPuzzle(type, id, out var level);
        var completed = issue is not null && page is not null && page.GetUnfinishedPuzzlesCount() == 0 ? Complete(page) : [];
        var (coins, tokens) = Prices.Solved(type, special: issue is { HasDate: false });
        var (bookedCoins, bookedTokens) = Boosted(coins, tokens);
        Transactions.Awarded_PuzzleCompleted(bookedCoins, bookedTokens, GameSaveManager.tasks.AmountCompleted(), type, id, GameSaveManager.Stats.ActivePuzzleDate_Compressed, Won.WithPuzzle);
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

    /// <summary>Books a page that no last move has completed, and credits what its ladders bring.</summary>
    public static void CreditPage(Issue issue, PageDefinition page)
    {
        foreach (var award in Complete(page))
        {
            if (!award.Pays) continue;
            LevelReached.Tell(award);
            Enter(award, new(award.Coins, award.Tokens), issue, page, Won.Now);
        }
    }

    /// <summary>Credits the levels that two computers have reached only together: neither had paid for them.</summary>
    /// <param name="ours">The levels of each kind that this one had reached alone.</param>
    public static void CreditLevels(IReadOnlyList<int> ours, IReadOnlyList<int> theirs)
    {
        foreach (var type in PuzzleDataManager.ReleasedPuzzleTypes)
        {
            for (var level = Math.Max(ours[(int)type], theirs[(int)type]) + 1; level <= GameSaveManager.Stats.getAchievementLevel(type); level++)
            {
                var award = AchievementAward.Reached(type, AchievementRecord.CustomTypes.Undefined, level);
                if (award.Pays && Enter(award, new(award.Coins, award.Tokens), null, null, Won.Now)) LevelReached.Tell(award);
            }
        }
    }

    private static (int Coins, int Tokens) Boosted(int coins, int tokens)
    {
        GameSaveManager.rewards.AdjustReward(ref tokens, ref coins);
        return (coins, tokens);
    }

    /// <summary>Books a page whose puzzles are all solved; gives what that did on the ladders of pages and issues, and nothing for one that is booked already.</summary>
    private static IEnumerable<AchievementAward> Complete(PageDefinition page) =>
        GameSaveManager.Stats.completedPage(page.dbID, page.Date, page.PageNumber, out var pageAward, out var issueAward, true) ? new[] { pageAward, issueAward }.OfType<AchievementAward>() : [];

    /// <summary>What the ledger has paid before is shown, and not paid again.</summary>
    private static AchievementAward Enter(AchievementAward award, Issue? issue, PageDefinition? page)
    {
        var (coins, tokens) = Boosted(award.Coins, award.Tokens);
        return coins + tokens == 0 || Enter(award, new(coins, tokens), issue, page, Won.WithPuzzle) ? award : award with { Coins = 0, Tokens = 0 };
    }

    /// <summary>Writes what a level brings into the ledger; false when it stands there already.</summary>
    private static bool Enter(AchievementAward award, Amounts brings, Issue? issue, PageDefinition? page, Won won)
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
