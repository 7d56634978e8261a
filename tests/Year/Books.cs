using Gridwise.Player.Save;
using Gridwise.Player.Wallet;

namespace Gridwise.Year;

/// <summary>All that a household has ever earned and spent, by the ledgers of its computers. Those forget it after ten days.</summary>
internal sealed class Books
{
    /// <summary>Two computers that are apart may each book the same matter, at a price of their own. It counts once, and either price may hold.</summary>
    private readonly Dictionary<string, HashSet<(int Coins, int Tokens)>> entries = [];

    /// <summary>What was paid for easier starts, help and puzzles so far.</summary>
    public (int Coins, int Tokens) Spent => (entries.Values.Sum(static prices => -Math.Min(0, prices.Min(static price => price.Coins))), entries.Values.Sum(static prices => -Math.Min(0, prices.Min(static price => price.Tokens))));

    /// <summary>Copies what is new in the ledger of the open game.</summary>
    public void Copy()
    {
        var (day, times) = (0, new Dictionary<string, int>());
        foreach (var line in Transactions.local_transaction_list.Select(static text => new Transactions.transaction_to_process(text)))
        {
            if (line.type == Transactions.trans_type.NewDay) day = line.dayNumber;
            var matter = line.searchString;
            // Whoever plays a puzzle again pays each time.
            if (line.type is Transactions.trans_type.Replay_Puzzle or Transactions.trans_type.Used_SpeedPlay)
            {
                matter = $"{matter}{day}";
                matter = $"{matter} {times[matter] = times.GetValueOrDefault(matter) + 1}";
            }
            if (!entries.TryGetValue(matter, out var prices)) entries[matter] = prices = [];
            prices.Add((line.coins, line.tokens));
        }
    }

    /// <summary>How many matters have this in their line.</summary>
    public int Count(string field) => entries.Keys.Count(matter => matter.Contains(field, StringComparison.Ordinal));

    /// <summary>Why the open game's purse can't hold what was earned and not spent; null when it does.</summary>
    public string? FindFault()
    {
        // What is won and waits to be collected is booked already.
        var (coins, tokens) = (GameSaveManager.Coins + Money.Uncollected.Coins, GameSaveManager.Tokens + Money.Uncollected.Tokens);
        return Find("coins", coins, GameSaveManager.default_coins, static price => price.Coins) ?? Find("tokens", tokens, GameSaveManager.default_tokens, static price => price.Tokens);
    }

    private string? Find(string currency, int held, int first, Func<(int Coins, int Tokens), int> of)
    {
        var (least, most) = (first + entries.Values.Sum(prices => prices.Min(of)), first + entries.Values.Sum(prices => prices.Max(of)));
        return held >= least && held <= most ? null : $"The purse holds {held} {currency}, and the ledgers explain {(least == most ? "" : $"{least} to ")}{most}";
    }
}
