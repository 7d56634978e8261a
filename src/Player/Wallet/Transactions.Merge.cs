using System.Runtime.InteropServices;
using Gridwise.Platform;

namespace Gridwise.Player.Wallet;

/// <summary>Unites the purses of two computers. One purse goes on, and what only the other has done is added to it.</summary>
public static partial class Transactions
{
    // Earlier versions booked no free tokens, so purses that differ by little are even.
    private const int ToleratedCoins = 500, ToleratedTokens = 100;
    private const int NearCoins = 200, NearTokens = 50;

    /// <summary>Lays the ledger of <see cref="CloudSaveManager.Other"/> beside this one.</summary>
    public static Comparison Compare(IOtherComputer other)
    {
        SyncDeletedTransactions(CloudSaveManager.GetList_S(SaveKeys.Withdrawn, false));
        KeepOwnName();
        return new Comparison(other);
    }

    /// <summary>Takes over which lines were withdrawn on other computers.</summary>
    public static void SyncDeletedTransactions(IReadOnlyList<string> theirs)
    {
        foreach (var line in theirs.Except(Now.Withdrawn).ToList())
        {
            Now.Withdrawn.Add(line);
            Now.DirtyDel = true;
            if (Now.Ledger.FindLastIndex(booked => booked.Text == line) is not (var last and >= 0)) continue;
            Now.Ledger.RemoveAt(last);
            Now.Dirty = true;
        }
    }

    /// <summary>Two computers that were apart have spent more than there was, and the player is let off the debt. One line, which stays, holds the sum of all that was ever let off. Of two computers' lines the larger holds, so the same debt counts once although both find it.</summary>
    internal static void LetOff(int coins, int tokens)
    {
        if (coins > 0) Add("coins", coins, 0);
        if (tokens > 0) Add("tokens", 0, tokens);

        static void Add(string what, int coins, int tokens)
        {
            var start = Line($"pI;dlet.off;i{what};");
            var before = Now.Ledger.FindIndex(line => line.Text.StartsWith(start, StringComparison.Ordinal));
            if (before >= 0)
            {
                var known = new transaction_to_process(Now.Ledger[before].Text);
                (coins, tokens) = (coins + known.coins, tokens + known.tokens);
                Now.Ledger.RemoveAt(before);
            }
            // Before the first day nothing is dropped.
            Now.Ledger.Insert(0, new Booked(Line($"{start}t{tokens};c{coins}")));
            Now.Dirty = true;
        }
    }

    /// <summary>Does what went with the money on the other computer.</summary>
    /// <param name="isCounted">The statistics know of it.</param>
    private static void Replay(transaction_to_process line, bool isCounted = false)
    {
        switch (line.type)
        {
            case trans_type.Completed_Puzzle when line.puzzleType is >= PuzzleType.Codeword and < PuzzleType.Total:
                if (!isCounted) GameSaveManager.Stats.completedPuzzle_Remote(line.puzzleType, line.puzzleID);
                if (line.puzzleTasks > 0) GameSaveManager.tasks.RemotelyAwarded(line.puzzleTasks);
                break;
            case trans_type.Completed_Page when !isCounted:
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
    private readonly record struct Dated(int Day, transaction_to_process Line, Booked Booked)
    {
        public bool IsDay => Line.type == trans_type.NewDay;

        /// <summary>What the line is about. If two computers that are apart both book the same matter, it counts once. Only playing a puzzle again is paid for each time.</summary>
        public (int, string) Matter => (Repeats ? Day : 0, Line.searchString);

        /// <summary>Of two lines about one matter, that with the higher worth is better for the player.</summary>
        public int Worth => Line.coins + Line.tokens;

        public bool Repeats => Line.type is trans_type.Replay_Puzzle or trans_type.Used_SpeedPlay;

        public (PuzzleType, int) Puzzle => (Line.puzzleType, Line.puzzleID);

        /// <summary>The reward of a puzzle, its words, and what was paid for it.</summary>
        public bool BelongsToPuzzle => Line.type is trans_type.Completed_Puzzle or trans_type.Completed_Puzzle_Xtra or trans_type.Reward_Puzzle_InGame or trans_type.Used_Helper or trans_type.Unlocked_Puzzle;
    }

    /// <summary>This computer's ledger beside another's, and the lines that each of them lacks.</summary>
    public sealed class Comparison
    {
        private readonly List<Dated> own, remote, onlyHere, news;

        /// <summary>Notes of lines that the other has dropped from its ledger, and that were never taken here.</summary>
        private readonly List<Booked> missed;

        /// <summary>Matters that both have booked while they were apart, at different prices. The better price holds, on both.</summary>
        private readonly List<(Dated Here, Dated There)> priced;

        public Comparison(IOtherComputer other)
        {
            var (theirs, dropped) = ReadLedger(false, other.Name, other.Has);
            (own, remote) = (ByDay(Now.Ledger), ByDay(theirs.Where(static line => !Now.Withdrawn.Contains(line.Text))));
            missed = dropped.FindAll(line => !other.IsHere(line.Computer!, line.Moment));
            var tellsAll = Now.Dropped.TrueForAll(line => other.Has(line.Computer!, line.Moment));
            (GoesOnThere, goesOnHere) = (missed.Count > 0 && tellsAll, missed.Count == 0 && !tellsAll);
            (news, onlyHere) = (Missing(remote, own, other.IsHere, new SolvedPuzzles(true)), Missing(own, remote, other.Has, new SolvedPuzzles(false)));
            var (here, there) = (Once(own), Once(remote));
            priced = [.. here.Keys.Where(there.ContainsKey).Select(matter => (Here: here[matter], There: there[matter])).Where(static pair => pair.Here.Worth != pair.There.Worth)];
            var moments = own.Where(static entry => HasMoment(entry.Line)).Select(static entry => entry.Booked.Text).ToHashSet();
            AreStrangers = !other.HasMet && !remote.Exists(entry => moments.Contains(entry.Booked.Text));
            SameCards = [.. remote.Where(entry => entry.Line.type == trans_type.Added_BonusCard && own.Exists(mine => mine.Booked.Text == entry.Booked.Text) && !(IsUsed(own, entry) && IsUsed(remote, entry))).Select(static entry => entry.Line.payload)];

            static bool IsUsed(List<Dated> ledger, Dated won) => ledger.Exists(line => line.Booked.Text == CardUsed + won.Booked.Text[CardWon.Length..]);
        }

        /// <summary>The other has dropped lines that are missing here, so only its purse is complete. It goes on, and what was only done here is added.</summary>
        public bool GoesOnThere { get; }

        /// <summary>This computer has dropped lines that the other lacks, so its own purse goes on.</summary>
        private readonly bool goesOnHere;

        /// <summary>Neither has ever heard of anything that the other has done.</summary>
        public bool AreStrangers { get; }

        /// <summary>The other computer knows of everything that is booked here.</summary>
        public bool TheyKnowAll => onlyHere.Count == 0;

        /// <summary>The cards that both computers were given, each on the same occasion, and that at least one of them still holds.</summary>
        public IReadOnlyList<string> SameCards { get; }

        /// <summary>What the two purses hold together, as far as the ledgers tell; null when they can't both be right.</summary>
        public (int Coins, int Tokens)? Together(int theirCoins, int theirTokens, int coins, int tokens)
        {
            if (remote.Count == 0) return (coins, tokens);
            if (own.Count == 0) return (theirCoins, theirTokens);
            var here = (Coins: coins + news.Sum(static entry => entry.Line.coins), Tokens: tokens + news.Sum(static entry => entry.Line.tokens));
            var there = (Coins: theirCoins + onlyHere.Sum(static entry => entry.Line.coins), Tokens: theirTokens + onlyHere.Sum(static entry => entry.Line.tokens));
            foreach (var (mine, theirs) in priced)
            {
                var (coinsMore, tokensMore) = (theirs.Line.coins - mine.Line.coins, theirs.Line.tokens - mine.Line.tokens);
                if (theirs.Worth > mine.Worth) here = (here.Coins + coinsMore, here.Tokens + tokensMore);
                else there = (there.Coins - coinsMore, there.Tokens - tokensMore);
            }
            // What waits to be collected is booked, and not yet in the purse.
            there = (there.Coins - Money.Uncollected.Coins, there.Tokens - Money.Uncollected.Tokens);
            if (GoesOnThere) return there;
            if (goesOnHere) return here;
            // Earlier versions don't note what they dropped. A ledger that accounts for its whole purse has dropped nothing, so the other purse goes on.
            if (IsWhole(own, coins + Money.Uncollected.Coins)) return there;
            if (IsWhole(remote, theirCoins)) return here;
            if (here.Coins != there.Coins && !AreStrangers && Math.Abs(here.Coins - there.Coins) <= ToleratedCoins)
                World.Current.Log.Error($"The ledgers of two computers agree, and their purses don't: {here.Coins} coins here, {there.Coins} there.");
            return AreClose(here, there, ToleratedCoins, AreStrangers ? ToleratedTokens : int.MaxValue) || AreClose(here, (theirCoins, theirTokens), NearCoins, NearTokens) ? here : null;
        }

        /// <summary>Adds to this ledger what only the other has, and does what went with the money there.</summary>
        public void Unite()
        {
            var (days, latest) = (news.Select(static entry => entry.Day).ToHashSet(), own.Select(static entry => entry.Day).DefaultIfEmpty().Max());
            days.ExceptWith(own.Where(static entry => entry.IsDay).Select(static entry => entry.Day));
            List<Dated> added = [.. remote.Where(entry => entry.IsDay && (entry.Day > latest || days.Contains(entry.Day))), .. news];
            var better = priced.Where(static pair => pair.There.Worth > pair.Here.Worth).ToDictionary(static pair => pair.Here.Booked, static pair => pair.There);
            NoteDropped(missed);
            Now.Dirty |= missed.Count > 0;
            if (added.Count + better.Count == 0) return;
            // A day's lines stay together, so that they are dropped together when the day is long past.
            Now.Ledger = [.. own.Select(entry => better.TryGetValue(entry.Booked, out var theirs) ? entry with { Booked = theirs.Booked } : entry).Concat(added).OrderBy(static entry => entry.Day).Select(static entry => entry.Booked)];
            Now.Dirty = true;
            if (own.Count == 0) return;
            // A card that comes from a third computer may stand behind the line that uses it.
            foreach (var entry in news.OrderBy(static entry => entry.Line.type == trans_type.Used_BonusCard)) Replay(entry.Line);
        }

        /// <summary>The other computer's cards and suggestions have replaced ours. Replays on them what was only booked here.</summary>
        public void ReplayOwn()
        {
            foreach (var entry in onlyHere.OrderBy(static entry => entry.Line.type == trans_type.Used_BonusCard)) Replay(entry.Line, isCounted: true);
        }

        /// <summary>Adds the puzzles that were only solved here to the other's statistics. Only those still count the lines that its ledger has dropped.</summary>
        public void CountOwn(Statistics theirs)
        {
            foreach (var kind in onlyHere.Where(static entry => entry.Line.type == trans_type.Completed_Puzzle).CountBy(static entry => entry.Line.puzzleType))
                theirs.SetPuzzlesCompleted(kind.Key, theirs.GetPuzzleCount(kind.Key) + kind.Value);
        }

        /// <summary>A ledger's lines by their matter, if that was booked only once. Of two lines for one matter, nobody can say which one the other computer means.</summary>
        private static Dictionary<(int, string), Dated> Once(List<Dated> ledger) =>
            ledger.Where(static entry => !entry.IsDay && !entry.Repeats).GroupBy(static entry => entry.Matter).Where(static lines => lines.Count() == 1 && lines.First().Booked.Computer is not "").ToDictionary(static lines => lines.Key, static lines => lines.First());

        private static List<Dated> ByDay(IEnumerable<Booked> ledger)
        {
            var day = 0;
            return [.. ledger.Select(booked =>
            {
                var line = new transaction_to_process(booked.Text);
                if (line.type == trans_type.NewDay) day = line.dayNumber;
                return new Dated(day, line, booked);
            })];
        }

        /// <summary>The lines that count anew on the other side: it doesn't have them, and hasn't booked the same matter itself.</summary>
        /// <param name="solved">The puzzles that the other side has solved, also where it has dropped the line.</param>
        private static List<Dated> Missing(List<Dated> lines, List<Dated> others, Func<string, long, bool> has, SolvedPuzzles solved)
        {
            var (known, first) = (others.CountBy(static entry => entry.Matter).ToDictionary(), FirstKept(others));
            // A copy of a data folder has the very same lines, whatever the two are called now.
            var same = others.Where(static entry => entry.Booked.Moment > 0).Select(static entry => (entry.Booked.Text, entry.Booked.Moment)).ToHashSet();
            var missing = lines.FindAll(entry => !entry.IsDay && !same.Contains((entry.Booked.Text, entry.Booked.Moment)) && (entry.Booked.Computer is "" ? IsMissing(entry) : !Has(entry) && (entry.Repeats || !known.ContainsKey(entry.Matter) && !IsUsed(entry))));
            // A puzzle that both have solved alone pays once, and with it all that was paid for it until then.
            var settled = missing.Where(entry => entry.Line.type == trans_type.Completed_Puzzle && entry.Booked.Computer is not "" && solved.Contains(entry.Line)).GroupBy(static entry => entry.Puzzle).ToDictionary(static lines => lines.Key, static lines => lines.Max(static entry => entry.Booked.Moment));
            if (settled.Count > 0) missing.RemoveAll(entry => entry.BelongsToPuzzle && settled.TryGetValue(entry.Puzzle, out var end) && entry.Booked.Moment <= end);
            return missing;

            bool Has(Dated entry) => entry.Booked.Computer is { Length: > 0 } computer && has(computer, entry.Booked.Moment);

            // A card's line stays as long as the card waits. Where it is gone, the card was used.
            bool IsUsed(Dated entry) => entry.Line.type == trans_type.Used_BonusCard && CardWon + entry.Booked.Text[CardUsed.Length..] is var won && !others.Exists(line => line.Booked.Text == won) && lines.Exists(line => line.Booked.Text == won && Has(line));

            // Earlier versions only tell by the day and by the matter, and drop all days after ten.
            bool IsMissing(Dated entry) => --CollectionsMarshal.GetValueRefOrAddDefault(known, entry.Matter, out _) < 0 && (entry.Day == 0 || entry.Day >= first);
        }

        /// <summary>The first day of a ledger that may have dropped some; 0 while it can't have.</summary>
        private static int FirstKept(List<Dated> ledger)
        {
            var days = ledger.Where(static entry => entry.IsDay).Select(static entry => entry.Day).Distinct().ToList();
            return days.Count >= MaxHistoryLengthInDays ? days.Min() : 0;
        }

        private static bool AreClose((int Coins, int Tokens) one, (int Coins, int Tokens) other, int toleratedCoins, int toleratedTokens) =>
            Math.Abs(one.Coins - other.Coins) <= toleratedCoins && Math.Abs(one.Tokens - other.Tokens) <= toleratedTokens;

        /// <summary>Whether a ledger tells of every coin since the first start.</summary>
        private static bool IsWhole(List<Dated> ledger, int coins) =>
            coins == Settings.StartCoins.Value + ledger.Sum(static entry => entry.Line.coins);

        /// <summary>Whether a line holds the very moment when it was written, which no two computers have in common by chance.</summary>
        private static bool HasMoment(transaction_to_process line) => line.type is trans_type.Added_BonusCard or trans_type.Used_BonusCard or trans_type.Purchase && line.timeDuration.Length >= 16;
    }
}
