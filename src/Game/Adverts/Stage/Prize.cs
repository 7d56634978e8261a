namespace Gridwise.Adverts;

/// <summary>The reward for watching an advert, as it is described to the player.</summary>
/// <param name="Spot">Where in the game the player has asked for it.</param>
/// <param name="Sign">The name of its icon.</param>
/// <param name="Words">The name of the reward.</param>
/// <param name="Promise">A text saying that the player gets it whether or not they open the advert.</param>
public sealed record Prize(string Spot, string Sign, string Words, string Promise)
{
    public static Prize Coins(string spot, int coins) =>
        new(spot, "coin", StringTable.Get("show_prize", StringTable.Count("count_coins", coins)), StringTable.Get("show_promise.coins"));

    public static Prize Tokens(string spot, int tokens) =>
        new(spot, "token", StringTable.Get("show_prize", StringTable.Count("count_tokens", tokens)), StringTable.Get("show_promise.tokens"));

    /// <summary>Opens a puzzle.</summary>
    public static Prize Puzzle(PuzzleType type) =>
        new("Sponsored Puzzle", "play", StringTable.Get("show_prize.puzzle", PuzzleDataManager.GetPuzzleName(type)), StringTable.Get("show_promise.puzzle"));

    /// <summary>Starts a puzzle at an easier difficulty.</summary>
    public static Prize Difficulty(PuzzleDifficulty difficulty) =>
        new(
            "Free Difficulty",
            difficulty.ToString().ToLowerInvariant(),
            StringTable.Get("show_prize.difficulty", StringTable.Of(difficulty)),
            StringTable.Get("show_promise.puzzle")
        );

    /// <summary>Doubles a reward.</summary>
    public static Prize Again() => new("Double Puzzle Reward", "gift", StringTable.Get("show_prize.again"), StringTable.Get("show_promise.again"));
}
