namespace Gridwise.Wallet;

/// <summary>What a solved puzzle brings in all. It is worked out and booked once, in the moment of the last move, and before any screen shows it.</summary>
public sealed class PuzzleReward
{
    private const int UsualCoins = 50;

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

    public bool CompletesPage => Achievements.Any(static award => award.CustomType is Achievement.CustomTypes.DailyPages or Achievement.CustomTypes.SpecialPage);

    public bool CompletesIssue => Achievements.Any(static award => award.CustomType is Achievement.CustomTypes.Issues or Achievement.CustomTypes.SpecialIssues);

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
        GameSaveManager.CollectPendingReward();
        puzzle.Awarded = true;
        PuzzleDataManager.SetPuzzleAwarded(type, id);
        GameSaveManager.Stats.completedPuzzle(type, id, out var level);
        var completed = issue is not null && page is not null && page.GetUnfinishedPuzzlesCount() == 0 ? Complete(page) : [];
        var (coins, tokens) = Price(type, issue);
        var (bookedCoins, bookedTokens) = Boosted(coins, tokens);
        Transactions.Awarded_PuzzleCompleted(bookedCoins, bookedTokens, GameSaveManager.tasks.AmountCompleted(), type, id, GameSaveManager.Stats.ActivePuzzleDate_Compressed);
        var reward = new PuzzleReward(type, id, issue, page)
        {
            Paid = true,
            Coins = coins,
            Tokens = tokens,
            Doubled = GameSaveManager.rewards.isActive_DoubleRewards,
            Task = FinishedTask.Take(),
            Achievements = [.. completed.Prepend(level).Select(award => Enter(award, issue, page))],
        };
        GameSaveManager.SetPendingReward(reward.TotalTokens, reward.TotalCoins);
        return reward;
    }

    /// <summary>Books a page that no last move has completed, and credits what its ladders bring.</summary>
    public static void CreditPage(Issue issue, PageDefinition page)
    {
        foreach (var award in Complete(page))
        {
            if (award.Coins + award.Tokens == 0) continue;
            Enter(award, award.Coins, award.Tokens, issue, page);
            Credit(award);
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
                var award = AchievementAward.Reached(type, Achievement.CustomTypes.Undefined, level);
                if (award.Coins + award.Tokens > 0 && Enter(award, award.Coins, award.Tokens, null, null)) Credit(award);
            }
        }
    }

    private static void Credit(AchievementAward award)
    {
        AchievementEarned.Announce(award);
        GameSaveManager.add_Coins(award.Coins);
        GameSaveManager.add_Tokens(award.Tokens);
    }

    private static (int Coins, int Tokens) Price(PuzzleType type, Issue? issue)
    {
        var kind = PuzzleKinds.CountsAs(type);
        var usual = PuzzleDataManager.instance?.GetConfigInt(kind, "CoinRewardPuzzleCompleted") is > 0 and var set ? set : UsualCoins;
        var named = GameConfigData.Instance.GetJson(issue is { HasDate: false } ? "puzzlecomplete_reward_special" : "puzzlecomplete_reward_daily");
        return GameConfigData.GetCurrencyPuzzleType(named, kind, out var coins, out var tokens) ? (coins ?? usual, tokens ?? 0) : (usual, 0);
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
        return coins + tokens == 0 || Enter(award, coins, tokens, issue, page) ? award : award with { Coins = 0, Tokens = 0 };
    }

    /// <summary>Writes what a level brings into the ledger; false when it stands there already.</summary>
    private static bool Enter(AchievementAward award, int coins, int tokens, Issue? issue, PageDefinition? page)
    {
        switch (award.CustomType)
        {
            case Achievement.CustomTypes.Undefined:
                return Transactions.Awarded_Achievement(coins, tokens, award.Puzzle, award.Level);
            case Achievement.CustomTypes.DailyPages or Achievement.CustomTypes.SpecialPage:
                Transactions.Awarded_PageComplete(coins, tokens, Statistics.PageCode(issue!, page!));
                return true;
            default:
                Transactions.Awarded_IssueComplete(coins, tokens, issue!.dbID);
                return true;
        }
    }
}
