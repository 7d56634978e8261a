using System.Runtime.InteropServices;

namespace Gridwise.Wallet;

/// <summary>Brings the purses of two computers together: each replays what only the other has done.</summary>
public static partial class Transactions
{
    // Free tokens are in no ledger, so purses that differ by little are even.
    private const int ToleratedCoins = 500, ToleratedTokens = 100;
    private const int NearCoins = 200, NearTokens = 50;

    /// <summary>Whether this purse and another one can both be right, as far as their ledgers tell.</summary>
    public static bool CanUnite(int theirCoins, int theirTokens, IReadOnlyList<string> theirs, int coins, int tokens)
    {
        if (theirs.Count == 0 || Now.Ledger.Count == 0) return true;
        var (_, own, news) = Compare(theirs);
        var (newCoins, newTokens) = (coins + news.Sum(static entry => entry.Line.coins), tokens + news.Sum(static entry => entry.Line.tokens));
        return AreClose(newCoins, newTokens, theirCoins + own.Sum(static entry => entry.Line.coins), theirTokens + own.Sum(static entry => entry.Line.tokens), ToleratedCoins, ToleratedTokens)
            || AreClose(newCoins, newTokens, theirCoins, theirTokens, NearCoins, NearTokens);
    }

    /// <summary>Replays what only the other ledger has onto the balances, and unites the ledgers.</summary>
    public static void Unite(int theirCoins, int theirTokens, IReadOnlyList<string> theirs, ref int coins, ref int tokens)
    {
        if (theirs.Count == 0) return;
        if (Now.Ledger.Count == 0)
        {
            (coins, tokens) = (theirCoins, theirTokens);
            Replace(theirs);
            return;
        }
        var (remote, own, news) = Compare(theirs);
        coins = Math.Max(0, coins + news.Sum(static entry => entry.Line.coins));
        tokens = Math.Max(0, tokens + news.Sum(static entry => entry.Line.tokens));
        // A day's lines stay together, so that every computer drops the same ones when the day is long past.
        Replace(remote.Concat(own).OrderBy(static entry => entry.Day).Select(static entry => entry.Line.transactionString));
        foreach (var (_, line) in news) Replay(line);
    }

    /// <summary>Takes over which lines were withdrawn on other computers.</summary>
    public static void SyncDeletedTransactions(IReadOnlyList<string> theirs)
    {
        foreach (var line in theirs.Except(Now.Withdrawn).ToList())
        {
            Now.Withdrawn.Add(line);
            Now.DirtyDel = true;
            if (Now.Ledger.LastIndexOf(line) is not (var last and >= 0)) continue;
            Now.Ledger.RemoveAt(last);
            Now.Dirty = true;
        }
    }

    private static bool AreClose(int coins, int tokens, int otherCoins, int otherTokens, int toleratedCoins, int toleratedTokens) =>
        Math.Abs(coins - otherCoins) <= toleratedCoins && Math.Abs(tokens - otherTokens) <= toleratedTokens;

    /// <summary>The other ledger as far as it counts here, what only this one has, and what only the other one has.</summary>
    private static (List<Dated> Remote, List<Dated> Own, List<Dated> News) Compare(IEnumerable<string> theirs)
    {
        var (own, remote) = (ByDay(Now.Ledger), ByDay(theirs.Where(static line => !Now.Withdrawn.Contains(line))));
        // What one ledger has dropped with its day is no news from the other: it was counted long ago.
        var (ownFirst, theirFirst) = (FirstKept(own), FirstKept(remote));
        remote.RemoveAll(entry => entry.Day > 0 && entry.Day < ownFirst);
        own.RemoveAll(entry => entry.Day > 0 && entry.Day < theirFirst);
        return (remote, Missing(own, remote), Missing(remote, own));
    }

    private static List<Dated> ByDay(IEnumerable<string> ledger)
    {
        var day = 0;
        return [.. ledger.Select(text =>
        {
            var line = new transaction_to_process(text);
            if (line.type == trans_type.NewDay) day = line.dayNumber;
            return new Dated(day, line);
        })];
    }

    /// <summary>The first day of a ledger that is as long as one gets; 0 while nothing can have been dropped.</summary>
    private static int FirstKept(List<Dated> ledger)
    {
        var days = ledger.Select(static entry => entry.Day).Where(static day => day > 0).Distinct().ToList();
        return days.Count >= MaxHistoryLengthInDays ? days.Min() : 0;
    }

    /// <summary>The lines whose matter no other line is about. One that can't be read is about itself.</summary>
    private static List<Dated> Missing(IEnumerable<Dated> lines, List<Dated> others)
    {
        var known = others.CountBy(Matter).ToDictionary();
        return [.. lines.Where(entry => --CollectionsMarshal.GetValueRefOrAddDefault(known, Matter(entry), out _) < 0)];

        // A puzzle can be played again and again, and each time is paid for.
        static (int, string) Matter(Dated entry) => (entry.Line.type == trans_type.Replay_Puzzle ? entry.Day : 0, entry.Line.searchString);
    }

    private static void Replace(IEnumerable<string> ledger)
    {
        Now.Ledger = [.. ledger];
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
            case trans_type.Added_BonusCard or trans_type.Reward_BonusCard or trans_type.Debug_Sync when BonusCard.Read(line.payload) is not null:
                GameSaveManager.rewards.StoreGiftcardReward_Remote(line.payload);
                break;
            case trans_type.Used_BonusCard:
                GameSaveManager.rewards.ActiveGiftcardReward_Remote(line.payload, line.timeDuration);
                break;
        }
    }

    /// <summary>A line and the day it belongs to; 0 before the first one.</summary>
    private readonly record struct Dated(int Day, transaction_to_process Line);
}
