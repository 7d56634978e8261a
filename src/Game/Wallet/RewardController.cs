namespace Gridwise.Wallet;

/// <summary>Coins and tokens that fly to the purse and out of it.</summary>
public sealed partial class RewardController : Component
{
    /// <summary>Runs once everything that flies has landed; at once when nothing does.</summary>
    public static void OnCompleted(Action completed) => completed();

    public static void AddCoinReward(Node from, CurrencyPanel panel, int amount, float delay) { }

    public static void AddTokenReward(Node from, CurrencyPanel panel, int amount, float delay) { }

    public static void AddCoinPayment(CurrencyPanel panel, int amount) { }

    public static void AddTokenPayment(CurrencyPanel panel, int amount) { }
}
