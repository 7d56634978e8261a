using Gridwise.Player.Save;
using Gridwise.Player.Wallet;

namespace Gridwise.Year;

/// <summary>Records everything a household has earned and spent. The computers' own ledgers drop their entries after ten days.</summary>
internal sealed class Books
{
    /// <summary>Two computers without a connection may each book the same entry at a different price. It counts once, at either price.</summary>
    private readonly Dictionary<string, HashSet<(int Coins, int Tokens)>> entries = [];

    /// <summary>What the household has paid so far for easier starts, help and puzzles.</summary>
    public (int Coins, int Tokens) Spent =>
        (
            entries.Values.Sum(static prices => -Math.Min(0, prices.Min(static price => price.Coins))),
            entries.Values.Sum(static prices => -Math.Min(0, prices.Min(static price => price.Tokens)))
        );

    /// <summary>Copies new entries from the open game's ledger.</summary>
    public void Copy()
    {
        var (day, times) = (0, new Dictionary<string, int>());
        foreach (var line in Transactions.local_transaction_list.Select(static text => new Transactions.transaction_to_process(text)))
        {
            if (line.type == Transactions.trans_type.NewDay)
                day = line.dayNumber;
            var matter = line.searchString;
            // Playing a puzzle again costs something each time.
            if (line.type is Transactions.trans_type.Replay_Puzzle or Transactions.trans_type.Used_SpeedPlay)
            {
                matter = $"{matter}{day}";
                matter = $"{matter} {times[matter] = times.GetValueOrDefault(matter) + 1}";
            }
            if (!entries.TryGetValue(matter, out var prices))
                entries[matter] = prices = [];
            prices.Add((line.coins, line.tokens));
        }
    }

    /// <summary>Returns how many entries contain this field.</summary>
    public int Count(string field) => entries.Keys.Count(matter => matter.Contains(field, StringComparison.Ordinal));

    /// <summary>Returns why the open game's balances don't match the entries, or null if they do.</summary>
    public string? FindFault()
    {
        // The ledger already includes rewards that are still to be collected.
        var (coins, tokens) = (GameSaveManager.Coins + Money.Uncollected.Coins, GameSaveManager.Tokens + Money.Uncollected.Tokens);
        return Find("coins", coins, GameSaveManager.default_coins, static price => price.Coins)
            ?? Find("tokens", tokens, GameSaveManager.default_tokens, static price => price.Tokens);
    }

    private string? Find(string currency, int held, int first, Func<(int Coins, int Tokens), int> of)
    {
        var (least, most) = (first + entries.Values.Sum(prices => prices.Min(of)), first + entries.Values.Sum(prices => prices.Max(of)));
        return held >= least && held <= most
            ? null
            : $"The purse holds {held} {currency}, and the ledgers explain {(least == most ? "" : $"{least} to ")}{most}";
    }
}
