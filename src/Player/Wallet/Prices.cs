namespace Gridwise.Player.Wallet;

/// <summary>All prices and rewards. The publisher's settings take precedence over the values that come with the issues.</summary>
public static class Prices
{
    private const int UsualCoins = 50;

    /// <summary>The reward for a solved puzzle, before any boost.</summary>
    public static (int Coins, int Tokens) Solved(PuzzleType type, bool special)
    {
        var kind = Kinds.CountsAs(type);
        var usual = Printed("CoinRewardPuzzleCompleted", kind) is > 0 and var coins ? coins : UsualCoins;
        return (special ? Settings.SolvedSpecial : Settings.SolvedDaily).Value.Find(kind) is { } price ? (price.Coins ?? usual, price.Tokens ?? 0) : (usual, 0);
    }

    /// <summary>The price in coins for an easier start. The hardest difficulty is free.</summary>
    public static int Start(PuzzleType type, PuzzleDifficulty difficulty)
    {
        var kind = Kinds.CountsAs(type);
        return difficulty switch
        {
            PuzzleDifficulty.Easy => Settings.EasyStart.Value.Find(kind)?.Coins ?? Printed("DIFF_EASY", kind),
            PuzzleDifficulty.Medium => Settings.MediumStart.Value.Find(kind)?.Coins ?? Printed("DIFF_MEDIUM", kind),
            _ => 0,
        };
    }

    /// <summary>The price in coins for a helper, by its name in the content's settings.</summary>
    public static int Help(PuzzleType priceKind, string helper) => Printed(helper, priceKind);

    public static int FoundWord(PuzzleType priceKind) => Printed("CoinRewardWordFound", priceKind);

    /// <summary>The coins for sharing a new level on a network; 0 if the publisher doesn't reward that.</summary>
    public static int Share(string network) => Printed($"{network}PostReward", PuzzleType.Undefined);

    /// <summary>The prices in tokens for a puzzle on today's page, on an earlier page, and in a special issue that isn't free.</summary>
    public static int OnToday => Tokens(Settings.TodaysPuzzle);

    public static int OnPast => Tokens(Settings.PastPuzzle);

    public static int OnSpecial => Tokens(Settings.SpecialPuzzle);

    /// <summary>The price in tokens for playing a solved puzzle again.</summary>
    public static int Again => Printed("PlayPuzzleAgainCost", PuzzleType.Undefined);

    /// <summary>The reward in tokens for a day of a streak, counted from 1.</summary>
    public static int Day(int streak) =>
        Settings.DailyReward.Value.Days is { Length: > 0 } days
            ? days[Math.Clamp(streak, 1, days.Length) - 1]
            : Math.Max(10, Printed($"DailyTokenReward_{streak}", PuzzleType.Undefined));

    private static int Tokens(Setting<PriceTable> setting) =>
        setting.Value.Find(PriceTable.NoKind)?.Tokens ?? ((PriceTable)setting.Usual).Find(PriceTable.NoKind)!.Value.Tokens!.Value;

    /// <summary>A price from the content. It is limited to valid amounts, as a negative price would pay the buyer.</summary>
    private static int Printed(string name, PuzzleType kind) => Settings.Sound(PuzzleDataManager.instance?.GetConfigInt(kind, name) ?? 0);
}
