using System.Runtime.InteropServices;

namespace Gridwise.Wallet;

/// <summary>Brings the purses of two computers together: each replays what only the other has done.</summary>
public static partial class Transactions
{
    // Free tokens are in no ledger, so purses that differ by little are even.
    private const int ToleratedCoins = 500, ToleratedTokens = 100;
    private const int NearCoins = 200, NearTokens = 50;

    /// <summary>What this purse and another one hold together, as far as their ledgers tell; null when they can't both be right.</summary>
    public static (int Coins, int Tokens)? Together(int theirCoins, int theirTokens, IReadOnlyList<string> theirs, int coins, int tokens)
    {
        if (theirs.Count == 0) return (coins, tokens);
        if (Now.Ledger.Count == 0) return (theirCoins, theirTokens);
        var (_, own, news) = Compare(theirs);
        var here = (Coins: coins + news.Sum(static entry => entry.Line.coins), Tokens: tokens + news.Sum(static entry => entry.Line.tokens));
        var there = (Coins: theirCoins + own.Sum(static entry => entry.Line.coins), Tokens: theirTokens + own.Sum(static entry => entry.Line.tokens));
        // A new computer brings what it has earned to a purse of years, and no second purse to begin with.
        if (IsWhole(Now.Ledger, coins)) return there;
        return IsWhole(theirs, theirCoins) || AreClose(here, there, ToleratedCoins, ToleratedTokens) || AreClose(here, (theirCoins, theirTokens), NearCoins, NearTokens) ? here : null;
    }

    /// <summary>Unites the ledgers, and does what went with the money on the other computer.</summary>
    public static void Unite(IReadOnlyList<string> theirs)
    {
        if (theirs.Count == 0) return;
        if (Now.Ledger.Count == 0)
        {
            Replace(theirs);
            return;
        }
        var (remote, own, news) = Compare(theirs);
        // A day's lines stay together, so that every computer drops the same ones when the day is long past.
        Replace(remote.Concat(own).OrderBy(static entry => entry.Day).Select(static entry => entry.Line.transactionString));
        foreach (var (_, line) in news) Replay(line);
    }

    /// <summary>Whether another ledger tells of anything that is in this one too.</summary>
    public static bool HasCommon(IReadOnlyList<string> theirs) => Now.Ledger.Exists(line => !IsDay(line) && theirs.Contains(line));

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

    private static bool AreClose((int Coins, int Tokens) one, (int Coins, int Tokens) other, int toleratedCoins, int toleratedTokens) =>
        Math.Abs(one.Coins - other.Coins) <= toleratedCoins && Math.Abs(one.Tokens - other.Tokens) <= toleratedTokens;

    /// <summary>Whether a ledger tells of every coin since the first start: it has dropped no day yet.</summary>
    private static bool IsWhole(IReadOnlyList<string> ledger, int coins)
    {
        var lines = ByDay(ledger);
        return FirstKept(lines) == 0 && coins == GameConfigData.GetInt("currency_start_coins", GameSaveManager.default_coins) + lines.Sum(static entry => entry.Line.coins);
    }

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
