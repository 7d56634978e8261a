namespace Gridwise.Player.Adverts;

/// <summary>Up to where shows are offered. To whoever has plenty, more of it would make all prices mean nothing. A limit of -1 is none.</summary>
/// <param name="scale">How many times a reward comes after a show.</param>
/// <param name="reward_max_coins">A reward with more of them comes once.</param>
/// <param name="currency_max_coins">Whoever has more of them is offered none.</param>
public sealed record ShowLimits(int scale = 2, int reward_max_coins = 500, int reward_max_tokens = 50, int currency_max_coins = 500, int currency_max_tokens = ShowLimits.None)
{
    private const int None = -1;

    internal bool MakesSense => Settings.IsAmount(scale) && new[] { reward_max_coins, reward_max_tokens, currency_max_coins, currency_max_tokens }.All(static limit => limit == None || Settings.IsAmount(limit));

    /// <summary>Whether a reward can be had again.</summary>
    public bool Allows(int coins, int tokens) => scale > 1 && coins + tokens > 0 && IsWithin(coins, reward_max_coins) && IsWithin(tokens, reward_max_tokens) && OffersCoins && OffersTokens;

    public bool OffersCoins => IsWithin(GameSaveManager.Coins, currency_max_coins);

    public bool OffersTokens => IsWithin(GameSaveManager.Tokens, currency_max_tokens);

    private static bool IsWithin(int amount, int limit) => limit == None || amount <= limit;
}
