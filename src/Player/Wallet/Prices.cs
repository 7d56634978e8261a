namespace Gridwise.Player.Wallet;

/// <summary>What things cost and bring. A publisher's setting goes before what the issues were printed with.</summary>
public static class Prices
{
    private const int UsualCoins = 50;

    /// <summary>For a solved puzzle, before any boost.</summary>
    public static (int Coins, int Tokens) Solved(PuzzleType type, bool special)
    {
        var kind = Kinds.CountsAs(type);
        var usual = Printed("CoinRewardPuzzleCompleted", kind) is > 0 and var coins ? coins : UsualCoins;
        return (special ? Settings.SolvedSpecial : Settings.SolvedDaily).Value.Find(kind) is { } price ? (price.Coins ?? usual, price.Tokens ?? 0) : (usual, 0);
    }

    /// <summary>Coins for an easier start. The hardest is free.</summary>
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

    /// <summary>Coins for a helper, by the name under which the issues have it.</summary>
    public static int Help(PuzzleType priceKind, string helper) => Printed(helper, priceKind);

    public static int FoundWord(PuzzleType priceKind) => Printed("CoinRewardWordFound", priceKind);

    /// <summary>Coins for telling a network of a new level; 0 where the publisher doesn't pay for it.</summary>
    public static int Share(string network) => Printed($"{network}PostReward", PuzzleType.Undefined);

    /// <summary>Tokens for a puzzle of today's page, of another day's, and of a special issue that isn't free.</summary>
    public static int OnToday => Tokens(Settings.TodaysPuzzle);

    public static int OnPast => Tokens(Settings.PastPuzzle);

    public static int OnSpecial => Tokens(Settings.SpecialPuzzle);

    /// <summary>Tokens for a solved puzzle that is played once more.</summary>
    public static int Again => Printed("PlayPuzzleAgainCost", PuzzleType.Undefined);

    /// <summary>Tokens for the next day of a streak, which begins at 1.</summary>
    public static int Day(int streak) => Settings.DailyReward.Value.Days is { Length: > 0 } days
        ? days[Math.Clamp(streak, 1, days.Length) - 1]
        : Math.Max(10, Printed($"DailyTokenReward_{streak}", PuzzleType.Undefined));

    private static int Tokens(Setting<PriceTable> setting) => setting.Value.Find(PriceTable.NoKind)?.Tokens ?? ((PriceTable)setting.Usual).Find(PriceTable.NoKind)!.Value.Tokens!.Value;

    /// <summary>A published issue can bring prices too: one below nothing would pay whoever buys.</summary>
    private static int Printed(string name, PuzzleType kind) => Settings.Sound(PuzzleDataManager.instance?.GetConfigInt(kind, name) ?? 0);
}
