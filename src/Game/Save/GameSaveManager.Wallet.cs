/*
 * Holds the balances in Now and changes them in memory first, then saves and refreshes the
 * currency panel through Update. Ordinary gains pass through Credit and payments through Pay,
 * which also log the result; adjust_Currency and UpdateCurrency_Remote set balances directly.
 * Rewards not yet collected wait as notes in Now.Puzzle and Now.Day, outside the balances.
 * RefillTokens hands out free tokens by elapsed time, and the balances are stored as one encrypted
 * text.
 */
using System.Globalization;

namespace Gridwise.Save;

/// <summary>The player's coins and tokens. Every credit and payment goes through here.</summary>
public sealed partial class GameSaveManager
{
    /// <summary>
    /// Caps only the free refill; Credit itself has no upper limit, so tokens from elsewhere can
    /// exceed it.
    /// </summary>
    private const int FreeTokensUpTo = 5;

    public static int Coins => Now.Coins;

    public static int Tokens => Now.Tokens;

    /// <summary>Won, and still to be collected.</summary>
    public static (int Coins, int Tokens) Uncollected => (Now.Puzzle.Coins + Now.Day.Coins, Now.Puzzle.Tokens + Now.Day.Tokens);

    public static void add_Coins(int amount, Node? startRT = null) => Credit(amount, 0, startRT);

    public static void add_Tokens(int amount, Node? startRT = null) => Credit(0, amount, startRT);

    public static bool canUse_Coins(int amount) => Coins >= amount;

    public static bool canUse_Tokens(int amount) => Tokens >= amount;

    public static bool spend_Coins(int amount) => Pay(amount, 0);

    public static bool spend_Tokens(int amount) => Pay(0, amount);

    /// <summary>Changes both balances. A floor keeps a balance from falling below it, and never lifts one.</summary>
    public static void adjust_Currency(int c, int t, int mincoins, int mintokens)
    {
        Now.Coins = Adjust(Coins, c, mincoins);
        Now.Tokens = Adjust(Tokens, t, mintokens);
        instance?.UpdateCoinsTokens(true, false);

        static int Adjust(int balance, int change, int floor)
        {
            // With floor 5, a balance of 10 changed by -8 stops at 5, but a balance of 3 changed
            // by -2 goes to 1, as it was already below. Without a positive floor the balance stops
            // at 0.
            var adjusted = Math.Max(0, balance + change);
            return floor > 0 && balance > floor ? Math.Max(adjusted, floor) : adjusted;
        }
    }

    /// <summary>
    /// Replaces the balances instead of adding to them; negative values become 0.
    /// </summary>
    public static void UpdateCurrency_Remote(int c, int t)
    {
        Now.Coins = Math.Max(0, c);
        Now.Tokens = Math.Max(0, t);
        instance?.UpdateCoinsTokens(true, false);
    }

    /// <summary>Notes the reward of a solved puzzle that the player is still to collect. It is saved with the balances, and credited at the next start if the game ends before.</summary>
    public static void SetPendingReward(int amountTokens, int amountCoins) => SetPending(ref Now.Puzzle, new PendingReward(amountCoins, amountTokens));

    /// <summary>Credits the noted reward, once: coins, tokens and the note itself change in one write.</summary>
    public static (int Coins, int Tokens) CollectPendingReward()
    {
        var (coins, tokens) = Now.Puzzle;
        // The note is cleared before Credit, because Credit forces a save: a note still standing
        // in that save would be credited again at the next start.
        Now.Puzzle = default;
        if (coins > 0 || tokens > 0) Credit(coins, tokens, null);
        return (coins, tokens);
    }

    /// <summary>As <see cref="SetPendingReward"/>, for the reward of a new day.</summary>
    public static void SetPendingDayReward(int amountTokens, int amountCoins) => SetPending(ref Now.Day, new PendingReward(amountCoins, amountTokens));

    /// <summary>
    /// Clears the note in memory only; unlike setting one, this forces no save.
    /// </summary>
    public static void ClearPendingDayReward() => Now.Day = default;

    public void UpdateCoins(bool save, bool animate) => Update(save, () => CurrencyPanel.instance?.UpdateCoins(Coins, animate));

    public void UpdateTokens(bool save, bool animate) => Update(save, () => CurrencyPanel.instance?.UpdateTokens(Tokens, animate));

    public void UpdateCoinsTokens(bool save, bool animate) => Update(save, () => CurrencyPanel.instance?.UpdateCurrency(Coins, Tokens, animate));

    /// <summary>How long until the free tokens are full again; false when they are.</summary>
    public bool TokenRefreshActive(out TimeSpan timeUntilFullRecharge)
    {
        // Each token held takes freeTokenDuration off the wait. A last free token dated in the
        // future gives negative seconds, which count as 0 and so don't lengthen it.
        timeUntilFullRecharge = Tokens >= FreeTokensUpTo
            ? TimeSpan.Zero
            : TimeSpan.FromSeconds(1505 - freeTokenDuration * Tokens - Math.Max(0, Stats.SecondsSince_LastFreeToken()));
        return Tokens < FreeTokensUpTo;
    }

    /// <summary>
    /// 3 tokens and 250 coins become "#100:3#101:250" before encryption. ReadBalances depends on
    /// these tags and on their length of three digits.
    /// </summary>
    private static string buildCurrencyString(int t, int c) => Encrypt(string.Create(CultureInfo.InvariantCulture, $"#100:{t}#101:{c}"));

    /// <summary>Reads stored balances. What is missing or damaged leaves the balance as it is.</summary>
    private static void decodeCurrencyString(string data, ref int t, ref int c) => ReadBalances(DecryptOrNothing(data, SaveKeys.Balances), ref t, ref c);

    private static void ReadBalances(string text, ref int t, ref int c)
    {
        foreach (var piece in text.Split('#'))
        {
            // Splitting at '#' leaves an empty first piece, which the length check skips. In
            // "100:3" the number starts at index 4. A piece that doesn't parse leaves its balance
            // alone without affecting the other.
            if (piece.Length < 5 || !int.TryParse(piece.AsSpan(4), NumberStyles.Integer, CultureInfo.InvariantCulture, out var value)) continue;
            if (piece.StartsWith("100", StringComparison.Ordinal)) t = value;
            else if (piece.StartsWith("101", StringComparison.Ordinal)) c = value;
        }
    }

    /// <summary>
    /// Resets the shared balances along with this computer's, so that no amounts from an earlier
    /// save remain to be compared in UnitePurses.
    /// </summary>
    private void Startup()
    {
        Now.Tokens = Now.CloudTokens = GameConfigData.GetInt("currency_start_tokens", default_tokens);
        Now.Coins = Now.CloudCoins = GameConfigData.GetInt("currency_start_coins", default_coins);
    }

    public static void ResetCurrency() => instance?.Startup();

    private static void LoadLocalCurrency()
    {
        var stored = CloudSaveManager.GetString(SaveKeys.Balances, true);
        // With nothing stored, the balances keep their present values and the flag tells that they
        // weren't read.
        Now.LocalCurrencyValid = stored.Length > 0;
        if (!Now.LocalCurrencyValid) return;
        decodeCurrencyString(stored, ref Now.Tokens, ref Now.Coins);
    }

    private static void Credit(int coins, int tokens, Node? from)
    {
        // One negative amount rejects the whole credit: 10 coins with -1 tokens changes nothing.
        if (coins < 0 || tokens < 0) return;
        if (from is not null)
        {
            RewardController.AddCoinReward(from, coins);
            RewardController.AddTokenReward(from, tokens);
        }
        // Both balances change before UpdateCoins forces its save, so that save can't hold the
        // coins without the tokens.
        Now.Coins += coins;
        Now.Tokens += tokens;
        if (coins > 0) instance?.UpdateCoins(true, true);
        if (tokens > 0) instance?.UpdateTokens(true, true);
        LogBalance();
    }

    private static bool Pay(int coins, int tokens)
    {
        // Paying nothing succeeds, without a save or a log entry.
        if (coins <= 0 && tokens <= 0) return true;
        // Both balances are checked before either is touched, so a payment is taken whole or not
        // at all.
        if (!canUse_Coins(coins) || !canUse_Tokens(tokens)) return false;
        Now.Coins -= coins;
        Now.Tokens -= tokens;
        RewardController.AddCoinPayment(coins);
        RewardController.AddTokenPayment(tokens);
        if (coins > 0) instance?.UpdateCoins(true, false);
        if (tokens > 0) instance?.UpdateTokens(true, false);
        LogBalance();
        return true;
    }

    /// <summary>
    /// Credit and Pay call this after the change, so it reports the new balances.
    /// </summary>
    private static void LogBalance()
    {
        World.Current.Log.Info($"Balance: {Coins} coins, {Tokens} tokens");
        HSX.Instance?.LogEvent(HSX.BalanceKey, string.Create(CultureInfo.InvariantCulture, $"c={Coins} t={Tokens}"));
    }

    /// <summary>
    /// A new note replaces the one in the same place and is not added to it. It is saved at once,
    /// so it outlasts the game ending before collection.
    /// </summary>
    private static void SetPending(ref PendingReward place, PendingReward reward)
    {
        place = reward;
        instance?.ForceSave();
    }

    private void Update(bool save, Action show)
    {
        // Saves before the panel is touched, so an exception while showing can't cost the change.
        if (save) ForceSave();
        show();
    }

    private static void RefillTokens()
    {
        // Stays 0 when the tokens are full and also right after a refill.
        var remaining = 0;
        if (Tokens < FreeTokensUpTo)
        {
            var since = Stats.SecondsSince_LastFreeToken();
            // The clock stands before the last free token: a full wait starts over and nothing is
            // credited.
            if (since < 0)
            {
                Stats.ReceivedFreeToken();
                remaining = freeTokenDuration;
            }
            else if (since >= freeTokenDuration)
            {
                Stats.ReceivedFreeToken();
                // Several waits may have passed at once, but only the gap is filled: after three
                // durations with 4 tokens held, Min(3, 5 - 4) credits 1. ReceivedFreeToken runs
                // first, so its change is in place when this credit forces a save.
                add_Tokens(Math.Min(since / freeTokenDuration, FreeTokensUpTo - Tokens));
            }
            else remaining = freeTokenDuration - since;
        }
        CurrencyPanel.instance?.ShowFreeTokensTimer(remaining);
    }
}
