using System.Globalization;

namespace Gridwise.Wallet;

/// <summary>One of the three cards a difficulty is chosen by.</summary>
public sealed class DifficultyChoice : Component
{
    // Set by the scene.
    public Text Price { get; set; } = null!;
    public Node CoinSign { get; set; } = null!;

    public void ShowPrice(int coins)
    {
        CoinSign.Active = coins > 0;
        Price.Value = coins > 0 ? coins.ToString(CultureInfo.InvariantCulture) : "Free";
    }

    /// <summary>Says on the card itself how many coins are missing.</summary>
    public void ShowMissing(int coins)
    {
        CoinSign.Active = false;
        Price.Value = $"{coins} short";
    }
}
