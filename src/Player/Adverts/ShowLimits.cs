namespace Gridwise.Player.Adverts;

/// <summary>Limits for offering rewarded videos. Players who already have many coins and tokens get no offers,
/// as prices would lose their meaning. -1 means no limit.</summary>
/// <param name="scale">The factor by which a video multiplies a reward.</param>
/// <param name="reward_max_coins">Rewards with more coins can't be multiplied.</param>
/// <param name="currency_max_coins">Players with more coins get no offers.</param>
public sealed record ShowLimits(
    int scale = 2,
    int reward_max_coins = 500,
    int reward_max_tokens = 50,
    int currency_max_coins = 500,
    int currency_max_tokens = ShowLimits.None
)
{
    private const int None = -1;

    internal bool MakesSense =>
        Settings.IsAmount(scale)
        && new[] { reward_max_coins, reward_max_tokens, currency_max_coins, currency_max_tokens }.All(static limit =>
            limit == None || Settings.IsAmount(limit)
        );

    /// <summary>Whether a video may multiply this reward.</summary>
    public bool Allows(int coins, int tokens) =>
        scale > 1 && coins + tokens > 0 && IsWithin(coins, reward_max_coins) && IsWithin(tokens, reward_max_tokens) && OffersCoins && OffersTokens;

    public bool OffersCoins => IsWithin(GameSaveManager.Coins, currency_max_coins);

    public bool OffersTokens => IsWithin(GameSaveManager.Tokens, currency_max_tokens);

    private static bool IsWithin(int amount, int limit) => limit == None || amount <= limit;
}
