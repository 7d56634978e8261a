namespace Gridwise.Wallet;

/// <summary>What a solved puzzle brings in all. It is worked out and booked once, in the moment of the last move.</summary>
public sealed class PuzzleReward
{
    private const int UsualCoins = 50;

    private readonly List<AchievementAward> achievements = [];

    private PuzzleReward(PuzzleType type, int id) => (Type, ID) = (type, id);

    public PuzzleType Type { get; }

    public int ID { get; }

    /// <summary>The boost for double rewards was running.</summary>
    public bool Doubled { get; private init; }

    /// <summary>For the puzzle alone, before a boost.</summary>
    public int Coins { get; private init; }

    public int Tokens { get; private init; }

    /// <summary>The ladder of the kind, then those of the page and the issue if these are complete now.</summary>
    public IReadOnlyList<AchievementAward> Achievements => achievements;

    /// <summary>All that the player collects.</summary>
    public int TotalCoins => (Coins + achievements.Sum(static award => award.Coins)) * (Doubled ? 2 : 1);

    public int TotalTokens => (Tokens + achievements.Sum(static award => award.Tokens)) * (Doubled ? 2 : 1);

    public bool Paid { get; private init; }

    public bool CompletesPage => achievements.Count > 1;

    public bool CompletesIssue => achievements.Count > 2;

    /// <summary>The suggestion that was followed with it, or null.</summary>
    public FinishedTask? Task { get; private init; }

    /// <summary>A puzzle that was paid before brings nothing new, unless it was suggested.</summary>
    public static PuzzleReward Unpaid(PuzzleType type, int id) => new(type, id) { Task = FinishedTask.Take() };

    /// <param name="awards">What the ladders say, parted by ";".</param>
    public static PuzzleReward For(PuzzleType type, int id, string awards)
    {
        var (coins, tokens) = Price(type);
        var tasks = GameSaveManager.tasks.AmountCompleted();
        var reward = new PuzzleReward(type, id) { Paid = true, Coins = coins, Tokens = tokens, Doubled = GameSaveManager.rewards.isActive_DoubleRewards, Task = FinishedTask.Take() };
        GameSaveManager.rewards.AdjustReward(ref tokens, ref coins);
        Transactions.Awarded_PuzzleCompleted(coins, tokens, tasks, type, id, GameSaveManager.Stats.ActivePuzzleDate_Compressed);
        reward.Book(awards);
        return reward;
    }

    /// <summary>Books a page that no last move has completed, and credits what its ladders bring.</summary>
    public static void CreditPage(Issue issue, PageDefinition page)
    {
        if (!GameSaveManager.Stats.completedPage(page.dbID, page.Date, page.PageNumber, out var pageAward, out var issueAward, true)) return;
        var special = !issue.HasDate;
        Pay(pageAward, special ? Achievement.CustomTypes.SpecialPage : Achievement.CustomTypes.DailyPages, (coins, tokens) => Transactions.Awarded_PageComplete(coins, tokens, Statistics.PageCode(issue, page)));
        Pay(issueAward, special ? Achievement.CustomTypes.SpecialIssues : Achievement.CustomTypes.Issues, (coins, tokens) => Transactions.Awarded_IssueComplete(coins, tokens, issue.dbID));

        static void Pay(string text, Achievement.CustomTypes ladder, Action<int, int> book)
        {
            var award = AchievementAward.Read(text, PuzzleType.Undefined, ladder);
            if (award.Coins + award.Tokens == 0) return;
            book(award.Coins, award.Tokens);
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
                Statistics.getAchievementPuzzleRange(type, level - 1, out _, out _, out var reward);
                var (coins, tokens) = Achievement.ReadReward(reward);
                if (coins + tokens > 0 && Transactions.Awarded_Achievement(coins, tokens, type, level)) Credit(new AchievementAward(type, Achievement.CustomTypes.Undefined, level, true, coins, tokens));
            }
        }
    }

    private static void Credit(AchievementAward award)
    {
        AchievementEarned.Announce(award);
        GameSaveManager.add_Coins(award.Coins);
        GameSaveManager.add_Tokens(award.Tokens);
    }

    private static (int Coins, int Tokens) Price(PuzzleType type)
    {
        var kind = PuzzleKinds.CountsAs(type);
        var usual = PuzzleDataManager.instance?.GetConfigInt(kind, "CoinRewardPuzzleCompleted") is > 0 and var set ? set : UsualCoins;
        var named = GameConfigData.Instance.GetJson(ManageIssues.IsActiveIssueSpecial ? "puzzlecomplete_reward_special" : "puzzlecomplete_reward_daily");
        return GameConfigData.GetCurrencyPuzzleType(named, kind, out var coins, out var tokens) ? (coins ?? usual, tokens ?? 0) : (usual, 0);
    }

    private void Book(string awards)
    {
        var texts = awards.Split(';', StringSplitOptions.RemoveEmptyEntries);
        var special = ManageIssues.IsActiveIssueSpecial;
        var ladders = new[] { Achievement.CustomTypes.Undefined, special ? Achievement.CustomTypes.SpecialPage : Achievement.CustomTypes.DailyPages, special ? Achievement.CustomTypes.SpecialIssues : Achievement.CustomTypes.Issues };
        for (var i = 0; i < Math.Min(texts.Length, ladders.Length); i++)
        {
            var award = AchievementAward.Read(texts[i], Type, ladders[i]);
            // What the ledger has paid before is shown, and not paid again.
            achievements.Add(award.Coins + award.Tokens == 0 || Book(award) ? award : award with { Coins = 0, Tokens = 0 });
        }
    }

    private static bool Book(AchievementAward award)
    {
        var (coins, tokens) = (award.Coins, award.Tokens);
        GameSaveManager.rewards.AdjustReward(ref tokens, ref coins);
        switch (award.CustomType)
        {
            case Achievement.CustomTypes.Undefined:
                return Transactions.Awarded_Achievement(coins, tokens, award.Puzzle, award.Level);
            case Achievement.CustomTypes.DailyPages or Achievement.CustomTypes.SpecialPage:
                Transactions.Awarded_PageComplete(coins, tokens, ScreenTransitions.instance?.GetActivePageCode(out _) ?? 0);
                return true;
            default:
                Transactions.Awarded_IssueComplete(coins, tokens, ScreenTransitions.instance?.GetActiveIssueID(out _) ?? 0);
                return true;
        }
    }
}
