namespace Gridwise.Wallet;

/// <summary>Shows coins and tokens side by side, and hides what there is none of.</summary>
public sealed class AmountsRow : Component
{
    public required Node CoinSign { get; init; }
    public required Text Coins { get; init; }
    public required Node TokenSign { get; init; }
    public required Text Tokens { get; init; }

    public void Show(int coins, int tokens)
    {
        Node.Active = coins + tokens > 0;
        CoinSign.Active = Coins.Node.Active = coins > 0;
        TokenSign.Active = Tokens.Node.Active = tokens > 0;
        Coins.Value = BrightnessBar.xpToString(coins);
        Tokens.Value = BrightnessBar.xpToString(tokens);
    }
}
