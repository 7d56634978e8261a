namespace Gridwise.Ads;

/// <summary>The two kinds of money in the player's purse.</summary>
public enum VirtualCurrencyType
{
    Coins = 0,
    Tokens = 1,
}
