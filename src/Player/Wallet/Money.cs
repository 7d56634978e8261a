using System.Globalization;

namespace Gridwise.Player.Wallet;

/// <summary>When what is won reaches the purse.</summary>
public enum Won
{
    Now,

    /// <summary>When the player collects the reward of a solved puzzle.</summary>
    WithPuzzle,

    /// <summary>When he collects the reward of a new day.</summary>
    WithDay,
}

public readonly record struct Amounts(int Coins, int Tokens)
{
    public static Amounts operator +(Amounts one, Amounts other) => new(one.Coins + other.Coins, one.Tokens + other.Tokens);

    public bool IsNothing => Coins == 0 && Tokens == 0;
}

/// <summary>The player's purse. It only changes together with the ledger: booking a line moves the coins and tokens.</summary>
public static class Money
{
    private static readonly WorldLocal<State> Shared = new(static () => new State());

    public static Amounts Purse => Now.Purse;

    /// <summary>Won, and still to be collected. In the save it counts as collected.</summary>
    public static Amounts Uncollected => Now.Waiting.Values.Aggregate(default(Amounts), static (sum, won) => sum + won);

    /// <summary>The part of it that comes on this occasion.</summary>
    public static Amounts Waits(Won won) => Now.Waiting.GetValueOrDefault(won);

    private static State Now => Shared.Value;

    /// <summary>Books a line, and does what it says. False when the purse holds too little; then nothing has changed.</summary>
    /// <param name="from">Where coins and tokens that are won set out for the purse on the screen.</param>
    internal static bool Do(string line, Won won = Won.Now, Node? from = null)
    {
        var deed = new Transactions.transaction_to_process(line);
        var moves = new Amounts(deed.coins, deed.tokens);
        if (Now.Purse.Coins + moves.Coins < 0 && moves.Coins < 0 || Now.Purse.Tokens + moves.Tokens < 0 && moves.Tokens < 0) return false;
        Transactions.Book(line);
        if (moves.IsNothing) return true;
        if (won == Won.Now) Move(moves, from, isEarned: deed.payload != Transactions.Refill);
        else
        {
            Now.Waiting[won] = Now.Waiting.GetValueOrDefault(won) + moves;
            GameSaveManager.instance?.ForceSave();
        }
        return true;
    }

    /// <summary>Hands out what waits, once. It was booked when it was won.</summary>
    public static Amounts Collect(Won won, Node? from = null)
    {
        if (!Now.Waiting.Remove(won, out var waiting) || waiting.IsNothing) return default;
        Move(waiting, from, isEarned: true);
        return waiting;
    }

    /// <summary>Another purse takes the place of this one: that of a save that is read, or of two that were united. The only change without a line in the ledger.</summary>
    internal static void Set(Amounts purse) => Now.Purse = new(Math.Max(0, purse.Coins), Math.Max(0, purse.Tokens));

    internal static void ForgetWaiting() => Now.Waiting.Clear();

    private static void Move(Amounts moves, Node? from, bool isEarned)
    {
        Now.Purse += moves;
        var isPaid = moves.Coins < 0 || moves.Tokens < 0;
        if (isPaid) GameSaveManager.Moved.Tell(new(-moves.Coins, -moves.Tokens, null));
        else if (from is not null) GameSaveManager.Moved.Tell(new(moves.Coins, moves.Tokens, from));
        if (isEarned) Analytics.Record_EarnedCurrency(moves.Coins, moves.Tokens);
        GameSaveManager.instance?.ForceSave();
        GameSaveManager.PurseChanged.Tell(new(moves.Coins != 0, moves.Tokens != 0, Animate: !isPaid));
        World.Current.Log.Info($"Balance: {Purse.Coins} coins, {Purse.Tokens} tokens");
        HSX.Instance?.LogEvent(HSX.BalanceKey, string.Create(CultureInfo.InvariantCulture, $"c={Purse.Coins} t={Purse.Tokens}"));
    }

    private sealed class State
    {
        /// <summary>Games that run alone have no save, and a purse all the same.</summary>
        public Amounts Purse = new(GameSaveManager.default_coins, GameSaveManager.default_tokens);

        public readonly Dictionary<Won, Amounts> Waiting = [];
    }
}
