namespace Gridwise.Wallet;

/// <summary>Brings the purses of two computers together: each replays what only the other has done.</summary>
public static partial class Transactions
{
    // Free tokens are in no ledger, so purses that differ by little are even.
    private const int ToleratedCoins = 500, ToleratedTokens = 100;
    private const int NearCoins = 200, NearTokens = 50;

    /// <summary>Takes over which lines were withdrawn on other computers.</summary>
    public static void SyncDeletedTransactions(IReadOnlyList<string> theirs)
    {
        if (theirs.Count == 0) return;
        var all = theirs.Distinct().ToList();
        foreach (var line in all)
        {
            if (Now.Withdrawn.Remove(line) || Now.Ledger.LastIndexOf(line) is not (var last and >= 0)) continue;
            Now.Ledger.RemoveAt(last);
            Now.Dirty = true;
        }
        Now.Withdrawn.InsertRange(0, all);
        Now.DirtyDel = true;
    }

    /// <summary>Replays what only the other ledger has onto the balances, and unites the ledgers. When the purses don't come out even, it is false and nothing has changed.</summary>
    public static bool SyncTransactions(int theirCoins, int theirTokens, IReadOnlyList<string> theirs, ref int coins, ref int tokens)
    {
        if (theirs.Count == 0)
        {
            Now.Dirty = true;
            return true;
        }
        var remote = theirs.Where(line => !Now.Withdrawn.Contains(line)).ToList();
        if (Now.Ledger.Count == 0)
        {
            (coins, tokens) = (theirCoins, theirTokens);
            Replace(remote);
            return true;
        }
        var news = Missing(remote, Now.Ledger);
        var own = Missing(Now.Ledger, remote);
        var (newCoins, newTokens) = (coins + news.Sum(line => line.coins), tokens + news.Sum(line => line.tokens));
        if (!AreClose(newCoins, newTokens, theirCoins + own.Sum(line => line.coins), theirTokens + own.Sum(line => line.tokens), ToleratedCoins, ToleratedTokens)
            && !AreClose(newCoins, newTokens, theirCoins, theirTokens, NearCoins, NearTokens)) return false;

        (coins, tokens) = (Math.Max(0, newCoins), Math.Max(0, newTokens));
        Replace([.. remote, .. own.Select(line => line.transactionString)]);
        foreach (var line in news) Replay(line);
        return true;
    }

    private static bool AreClose(int coins, int tokens, int otherCoins, int otherTokens, int toleratedCoins, int toleratedTokens) =>
        Math.Abs(coins - otherCoins) <= toleratedCoins && Math.Abs(tokens - otherTokens) <= toleratedTokens;

    /// <summary>The lines whose matter no other line is about. One that can't be read is about itself.</summary>
    private static List<transaction_to_process> Missing(List<string> lines, List<string> others) =>
        [.. lines.Select(line => new transaction_to_process(line)).Where(line => !others.Exists(other => other.Contains(line.searchString, StringComparison.Ordinal)))];

    private static void Replace(List<string> ledger)
    {
        Now.Ledger = ledger;
        Now.Dirty = true;
    }

    /// <summary>Does what went with the money on the other computer.</summary>
    private static void Replay(transaction_to_process line)
    {
        switch (line.type)
        {
            case trans_type.Completed_Puzzle when line.puzzleType is >= PuzzleType.Codeword and < PuzzleType.Total:
                GameSaveManager.Stats.completedPuzzle_Remote(line.puzzleType, line.puzzleID);
                if (line.puzzleTasks > 0) GameSaveManager.tasks.RemotelyAwarded(line.puzzleTasks);
                break;
            case trans_type.Completed_Page:
                GameSaveManager.Stats.remoteCompletedPage(line.pageCode);
                break;
            case trans_type.Used_BonusCard:
                GameSaveManager.rewards.ActiveGiftcardReward_Remote(line.payload, line.timeDuration);
                break;
        }
    }
}
