using System.Globalization;

namespace Gridwise.Player.Wallet;

/// <summary>When a reward is added to the balance.</summary>
public enum CreditTime
{
    Now,

    /// <summary>When the player collects the reward for a solved puzzle.</summary>
    WithPuzzle,

    /// <summary>When the player collects the daily reward.</summary>
    WithDay,
}

public readonly record struct Amounts(int Coins, int Tokens)
{
    public static Amounts operator +(Amounts one, Amounts other) => new(one.Coins + other.Coins, one.Tokens + other.Tokens);

    public bool IsNothing => Coins == 0 && Tokens == 0;
}

/// <summary>The player's balances. They only change together with the ledger: each entry that is booked adds or takes coins and tokens.</summary>
public static class Money
{
    private static readonly WorldLocal<State> Shared = new(static () => new State());

    public static Amounts Purse => Now.Purse;

    /// <summary>Rewards that the player hasn't collected yet. The save counts them as collected.</summary>
    public static Amounts Uncollected => Now.Waiting.Values.Aggregate(default(Amounts), static (sum, won) => sum + won);

    /// <summary>The part that is collected on this occasion.</summary>
    public static Amounts Waits(CreditTime won) => Now.Waiting.GetValueOrDefault(won);

    private static State Now => Shared.Value;

    /// <summary>Books an entry in the ledger and changes the balances by it. False if they are too low; then nothing has changed.</summary>
    /// <param name="from">The place on screen from which rewarded coins and tokens fly to the balance.</param>
    internal static bool Do(string line, CreditTime won = CreditTime.Now, Node? from = null)
    {
        var deed = new Transactions.transaction_to_process(line);
        var moves = new Amounts(deed.coins, deed.tokens);
        if (Now.Purse.Coins + moves.Coins < 0 && moves.Coins < 0 || Now.Purse.Tokens + moves.Tokens < 0 && moves.Tokens < 0)
            return false;
        Transactions.Book(line);
        if (moves.IsNothing)
            return true;
        if (won == CreditTime.Now)
            Move(moves, from, isEarned: deed.payload != Transactions.Refill);
        else
        {
            Now.Waiting[won] = Now.Waiting.GetValueOrDefault(won) + moves;
            GameSaveManager.instance?.ForceSave();
        }
        return true;
    }

    /// <summary>Adds uncollected rewards to the balances. They were already booked when they were earned.</summary>
    public static Amounts Collect(CreditTime won, Node? from = null)
    {
        if (!Now.Waiting.Remove(won, out var waiting) || waiting.IsNothing)
            return default;
        Move(waiting, from, isEarned: true);
        return waiting;
    }

    /// <summary>Replaces the balances, after a save was read or merged. This is the only change without an entry in the ledger.</summary>
    internal static void Set(Amounts purse) => Now.Purse = new(Math.Max(0, purse.Coins), Math.Max(0, purse.Tokens));

    internal static void ForgetWaiting() => Now.Waiting.Clear();

    private static void Move(Amounts moves, Node? from, bool isEarned)
    {
        Now.Purse += moves;
        var isPaid = moves.Coins < 0 || moves.Tokens < 0;
        if (isPaid)
            GameSaveManager.Moved.Raise(new(-moves.Coins, -moves.Tokens, null));
        else if (from is not null)
            GameSaveManager.Moved.Raise(new(moves.Coins, moves.Tokens, from));
        if (isEarned)
            Analytics.Record_EarnedCurrency(moves.Coins, moves.Tokens);
        GameSaveManager.instance?.ForceSave();
        GameSaveManager.PurseChanged.Raise(new(moves.Coins != 0, moves.Tokens != 0, Animate: !isPaid));
        World.Current.Log.Info($"Balance: {Purse.Coins} coins, {Purse.Tokens} tokens");
        HSX.Instance?.LogEvent(HSX.BalanceKey, string.Create(CultureInfo.InvariantCulture, $"c={Purse.Coins} t={Purse.Tokens}"));
    }

    private sealed class State
    {
        /// <summary>The default balances, for games that run on their own without a save.</summary>
        public Amounts Purse = new(GameSaveManager.default_coins, GameSaveManager.default_tokens);

        public readonly Dictionary<CreditTime, Amounts> Waiting = [];
    }
}
