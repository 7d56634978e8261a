namespace Gridwise.Wallet;

/// <summary>Shows coins and tokens side by side, and hides what there is none of.</summary>
public sealed class AmountsRow : Component
{
    // Set by the scene.
    public Node CoinSign { get; set; } = null!;
    public Text Coins { get; set; } = null!;
    public Node TokenSign { get; set; } = null!;
    public Text Tokens { get; set; } = null!;

    public void Show(int coins, int tokens)
    {
        Node.Active = coins + tokens > 0;
        CoinSign.Active = Coins.Node.Active = coins > 0;
        TokenSign.Active = Tokens.Node.Active = tokens > 0;
        Coins.Value = BrightnessBar.xpToString(coins);
        Tokens.Value = BrightnessBar.xpToString(tokens);
    }
}
