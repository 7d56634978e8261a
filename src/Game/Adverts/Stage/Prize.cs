namespace Gridwise.Adverts;

/// <summary>What the end of a show brings, as the player is told while it runs.</summary>
/// <param name="Spot">Where he has asked for it.</param>
/// <param name="Sign">The picture for it.</param>
/// <param name="Words">What it is.</param>
/// <param name="Promise">That it comes whether he looks closer or not.</param>
public sealed record Prize(string Spot, string Sign, string Words, string Promise)
{
    public static Prize Coins(string spot, int coins) => new(spot, "coin", StringTable.Get("show_prize", StringTable.Count("count_coins", coins)), StringTable.Get("show_promise.coins"));

    public static Prize Tokens(string spot, int tokens) => new(spot, "token", StringTable.Get("show_prize", StringTable.Count("count_tokens", tokens)), StringTable.Get("show_promise.tokens"));

    /// <summary>A puzzle opens.</summary>
    public static Prize Puzzle(PuzzleType type) => new("Sponsored Puzzle", "play", StringTable.Get("show_prize.puzzle", PuzzleDataManager.GetPuzzleName(type)), StringTable.Get("show_promise.puzzle"));

    /// <summary>A puzzle starts easier.</summary>
    public static Prize Difficulty(PuzzleDifficulty difficulty) =>
        new("Free Difficulty", difficulty.ToString().ToLowerInvariant(), StringTable.Get("show_prize.difficulty", StringTable.Of(difficulty)), StringTable.Get("show_promise.puzzle"));

    /// <summary>A reward comes once more.</summary>
    public static Prize Again() => new("Double Puzzle Reward", "gift", StringTable.Get("show_prize.again"), StringTable.Get("show_promise.again"));
}
