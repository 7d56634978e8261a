using System.Globalization;

namespace Gridwise.Wallet;

/// <summary>The coins and tokens in a header. The currency panel tells it what to show.</summary>
public sealed class Purse : Component
{
    // Set by the scene; a game shows coins alone.
    public Text Coins { get; set; } = null!;
    public Text? Tokens { get; set; }

    /// <summary>Where flying coins and tokens land and start.</summary>
    public Node CoinSign { get; set; } = null!;
    public Node? TokenSign { get; set; }

    public void Show(int coins, int tokens)
    {
        Coins.Value = coins.ToString("#,##0", CultureInfo.InvariantCulture);
        if (Tokens is not null) Tokens.Value = tokens.ToString("#,##0", CultureInfo.InvariantCulture);
    }

    protected override void OnEnabled() => Show(GameSaveManager.Coins, GameSaveManager.Tokens);
}
