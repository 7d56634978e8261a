using System.Globalization;

namespace Gridwise.Player.Save;

/// <summary>Coins and tokens under their established names.
/// <see cref="Money"/> holds the balances, and <see cref="Transactions"/> the ledger that changes them.</summary>
public sealed partial class GameSaveManager
{
    /// <summary>Free tokens are added over time up to this number.</summary>
    internal const int FreeTokensUpTo = 5;

    public static int Coins => Money.Purse.Coins;

    public static int Tokens => Money.Purse.Tokens;

    // For callers without an entry type of their own in the ledger.
    public static void add_Coins(int amount, Node? startRT = null) => Give(amount, 0, startRT);

    public static void add_Tokens(int amount, Node? startRT = null) => Give(0, amount, startRT);

    public static bool canUse_Coins(int amount) => Coins >= amount;

    public static bool canUse_Tokens(int amount) => Tokens >= amount;

    public static bool spend_Coins(int amount) => amount <= 0 || Transactions.Purchased(Transactions.Given, -amount, 0);

    public static bool spend_Tokens(int amount) => amount <= 0 || Transactions.Purchased(Transactions.Given, 0, -amount);

    /// <summary>Changes both balances. A minimum keeps a balance from falling below it, but never raises it.</summary>
    public static void adjust_Currency(int c, int t, int mincoins, int mintokens)
    {
        Transactions.Purchased(Transactions.Given, Change(Coins, c, mincoins), Change(Tokens, t, mintokens));

        static int Change(int balance, int change, int floor)
        {
            var adjusted = Math.Max(0, balance + change);
            return (floor > 0 && balance > floor ? Math.Max(adjusted, floor) : adjusted) - balance;
        }
    }

    public static void UpdateCurrency_Remote(int c, int t)
    {
        Money.Set(new(c, t));
        instance?.UpdateCoinsTokens(true, false);
    }

    public void UpdateCoins(bool save, bool animate) => Update(save, new(true, false, animate));

    public void UpdateTokens(bool save, bool animate) => Update(save, new(false, true, animate));

    public void UpdateCoinsTokens(bool save, bool animate) => Update(save, new(true, true, animate));

    /// <summary>The time until the free tokens are full; false if they are full already.</summary>
    public bool TokenRefreshActive(out TimeSpan timeUntilFullRecharge)
    {
        timeUntilFullRecharge =
            Tokens >= FreeTokensUpTo
                ? TimeSpan.Zero
                : TimeSpan.FromSeconds(1505 - freeTokenDuration * Tokens - Math.Max(0, Stats.SecondsSince_LastFreeToken()));
        return Tokens < FreeTokensUpTo;
    }

    private static string buildCurrencyString(int t, int c) => Encrypt(string.Create(CultureInfo.InvariantCulture, $"#100:{t}#101:{c}"));

    /// <summary>Decodes stored balances. If one is missing or damaged, the current value stays.</summary>
    private static void decodeCurrencyString(string data, ref int t, ref int c) => ReadBalances(DecryptOrNothing(data, SaveKeys.Balances), ref t, ref c);

    private static void ReadBalances(string text, ref int t, ref int c)
    {
        foreach (var piece in text.Split('#'))
        {
            if (piece.Length < 5 || !int.TryParse(piece.AsSpan(4), NumberStyles.Integer, CultureInfo.InvariantCulture, out var value))
                continue;
            if (piece.StartsWith("100", StringComparison.Ordinal))
                t = value;
            else if (piece.StartsWith("101", StringComparison.Ordinal))
                c = value;
        }
    }

    private void Startup()
    {
        Money.Set(new(Settings.StartCoins.Value, Settings.StartTokens.Value));
        (Now.CloudCoins, Now.CloudTokens) = (Coins, Tokens);
    }

    /// <summary>Takes over the publisher's start balances, which may arrive after a new player's first start.
    /// Once anything was earned or spent, the old ones stay.</summary>
    private void TakeStartBalances()
    {
        if (autoSavingEnabled && (Settings.StartCoins.IsSet || Settings.StartTokens.IsSet) && Transactions.IsUnused && Stats.PuzzlesCompleted == 0)
            UpdateCurrency_Remote(Settings.StartCoins.Value, Settings.StartTokens.Value);
    }

    public static void ResetCurrency() => instance?.Startup();

    private static void LoadLocalCurrency()
    {
        var stored = CloudSaveManager.GetString(SaveKeys.Balances, true);
        Now.LocalCurrencyValid = stored.Length > 0;
        if (!Now.LocalCurrencyValid)
            return;
        ReadPurse(stored);
    }

    private static void ReadPurse(string stored)
    {
        var (coins, tokens) = (Coins, Tokens);
        decodeCurrencyString(stored, ref tokens, ref coins);
        Money.Set(new(coins, tokens));
    }

    private static void Give(int coins, int tokens, Node? from)
    {
        if (coins > 0 || tokens > 0)
            Transactions.Purchased(Transactions.Given, coins, tokens, from: from);
    }

    private void Update(bool save, PurseChange change)
    {
        if (save)
            ForceSave();
        PurseChanged.Raise(change);
    }

    private static void RefillTokens()
    {
        var remaining = 0;
        if (Tokens < FreeTokensUpTo)
        {
            var since = Stats.SecondsSince_LastFreeToken();
            if (since < 0)
            {
                Stats.ReceivedFreeToken();
                remaining = freeTokenDuration;
            }
            else if (since >= freeTokenDuration)
            {
                Stats.ReceivedFreeToken();
                Transactions.Purchased(Transactions.Refill, 0, Math.Min(since / freeTokenDuration, FreeTokensUpTo - Tokens));
            }
            else
                remaining = freeTokenDuration - since;
        }
        FreeTokenComes.Raise(remaining);
    }
}
