using System.Runtime.InteropServices;
using Gridwise.Platform;

namespace Gridwise.Player.Wallet;

/// <summary>Merges the balances of two computers: it keeps one of them, and adds what only the other computer has earned and spent.</summary>
public static partial class Transactions
{
    // Earlier versions didn't book free tokens, so small differences between balances are accepted.
    private const int ToleratedCoins = 500;
    private const int ToleratedTokens = 100;
    private const int NearCoins = 200;
    private const int NearTokens = 50;

    /// <summary>Compares this ledger with that of <see cref="CloudSaveManager.Other"/>.</summary>
    public static Comparison Compare(IOtherComputer other)
    {
        SyncDeletedTransactions(CloudSaveManager.GetList_S(SaveKeys.Withdrawn, false));
        KeepOwnName();
        return new Comparison(other);
    }

    /// <summary>Removes the entries that were withdrawn on other computers.</summary>
    public static void SyncDeletedTransactions(IReadOnlyList<string> theirs)
    {
        foreach (var line in theirs.Except(Now.Withdrawn).ToList())
        {
            Now.Withdrawn.Add(line);
            Now.DirtyDel = true;
            if (Now.Ledger.FindLastIndex(booked => booked.Text == line) is not (var last and >= 0))
                continue;
            Now.Ledger.RemoveAt(last);
            Now.Dirty = true;
        }
    }

    /// <summary>Writes off debts. Two offline computers together can spend more than there is, and the balance never falls below 0.
    /// A permanent entry has the total written off so far. When merging, the larger total wins, so a debt that both computers find counts once.</summary>
    internal static void WriteOff(int coins, int tokens)
    {
        if (coins > 0)
            Add("coins", coins, 0);
        if (tokens > 0)
            Add("tokens", 0, tokens);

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
            // Entries before the first day are never dropped.
            Now.Ledger.Insert(0, new LedgerEntry(Line($"{start}t{tokens};c{coins}")));
            Now.Dirty = true;
        }
    }

    /// <summary>Repeats the effects of another computer's entry, except for the money.</summary>
    /// <param name="isCounted">Whether the statistics already include it.</param>
    private static void Replay(transaction_to_process line, bool isCounted = false)
    {
        switch (line.type)
        {
            case trans_type.Completed_Puzzle when line.puzzleType is >= PuzzleType.Codeword and < PuzzleType.Total:
                if (!isCounted)
                    GameSaveManager.Stats.completedPuzzle_Remote(line.puzzleType, line.puzzleID);
                if (line.puzzleTasks > 0)
                    GameSaveManager.tasks.RemotelyAwarded(line.puzzleTasks);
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

    /// <summary>An entry with the day that it belongs to; 0 before the first day.</summary>
    private readonly record struct Dated(int Day, transaction_to_process Line, LedgerEntry Booked)
    {
        public bool IsDay => Line.type == trans_type.NewDay;

        /// <summary>What the entry is about. If two offline computers both book the same thing, it counts once.
        /// Only replaying a puzzle is paid for each time.</summary>
        public (int, string) Matter => (Repeats ? Day : 0, Line.searchString);

        /// <summary>If there are two entries about the same thing, the one with the higher worth is better for the player.</summary>
        public int Worth => Line.coins + Line.tokens;

        public bool Repeats => Line.type is trans_type.Replay_Puzzle or trans_type.Used_SpeedPlay;

        public (PuzzleType, int) Puzzle => (Line.puzzleType, Line.puzzleID);

        /// <summary>Whether this is a puzzle's reward, the reward for one of its words, or a payment for it.</summary>
        public bool BelongsToPuzzle =>
            Line.type
                is trans_type.Completed_Puzzle
                    or trans_type.Completed_Puzzle_Xtra
                    or trans_type.Reward_Puzzle_InGame
                    or trans_type.Used_Helper
                    or trans_type.Unlocked_Puzzle;
    }

    /// <summary>Compares the ledgers of two computers, and finds the entries that each of them lacks.</summary>
    public sealed class Comparison
    {
        private readonly List<Dated> own;
        private readonly List<Dated> remote;
        private readonly List<Dated> onlyHere;
        private readonly List<Dated> news;

        /// <summary>Marks for entries that the other computer has dropped before this one has read them.</summary>
        private readonly List<LedgerEntry> missed;

        /// <summary>Things that both computers have booked while offline, but at different prices.
        /// The price that is better for the player counts on both.</summary>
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
            priced =
            [
                .. here
                    .Keys.Where(there.ContainsKey)
                    .Select(matter => (Here: here[matter], There: there[matter]))
                    .Where(static pair => pair.Here.Worth != pair.There.Worth),
            ];
            var moments = own.Where(static entry => HasMoment(entry.Line)).Select(static entry => entry.Booked.Text).ToHashSet();
            AreStrangers = !other.HasMet && !remote.Exists(entry => moments.Contains(entry.Booked.Text));
            SameCards =
            [
                .. remote
                    .Where(entry =>
                        entry.Line.type == trans_type.Added_BonusCard
                        && own.Exists(mine => mine.Booked.Text == entry.Booked.Text)
                        && !(IsUsed(own, entry) && IsUsed(remote, entry))
                    )
                    .Select(static entry => entry.Line.payload),
            ];

            static bool IsUsed(List<Dated> ledger, Dated won) => ledger.Exists(line => line.Booked.Text == CardUsed + won.Booked.Text[CardWon.Length..]);
        }

        /// <summary>Whether the other computer's balance has to be kept.
        /// It has dropped entries that are missing here, so only its balance is complete; what was only booked here is added to it.</summary>
        public bool GoesOnThere { get; }

        /// <summary>Whether this computer's balance has to be kept, because it has dropped entries that the other one lacks.</summary>
        private readonly bool goesOnHere;

        /// <summary>Whether the two computers have never exchanged anything.</summary>
        public bool AreStrangers { get; }

        /// <summary>Whether the other computer knows all entries of this ledger.</summary>
        public bool TheyKnowAll => onlyHere.Count == 0;

        /// <summary>The cards that both computers were given on the same occasion, and that at least one of them still has.</summary>
        public IReadOnlyList<string> SameCards { get; }

        /// <summary>Computes the merged balances from the ledgers; null if the balances contradict each other.</summary>
        public (int Coins, int Tokens)? Together(int theirCoins, int theirTokens, int coins, int tokens)
        {
            if (remote.Count == 0)
                return (coins, tokens);
            if (own.Count == 0)
                return (theirCoins, theirTokens);
            var here = (Coins: coins + news.Sum(static entry => entry.Line.coins), Tokens: tokens + news.Sum(static entry => entry.Line.tokens));
            var there = (
                Coins: theirCoins + onlyHere.Sum(static entry => entry.Line.coins),
                Tokens: theirTokens + onlyHere.Sum(static entry => entry.Line.tokens)
            );
            foreach (var (mine, theirs) in priced)
            {
                var (coinsMore, tokensMore) = (theirs.Line.coins - mine.Line.coins, theirs.Line.tokens - mine.Line.tokens);
                if (theirs.Worth > mine.Worth)
                    here = (here.Coins + coinsMore, here.Tokens + tokensMore);
                else
                    there = (there.Coins - coinsMore, there.Tokens - tokensMore);
            }
            // Uncollected rewards are booked, but not yet part of the balance.
            there = (there.Coins - Money.Uncollected.Coins, there.Tokens - Money.Uncollected.Tokens);
            if (GoesOnThere)
                return there;
            if (goesOnHere)
                return here;
            if (AreStrangers && missed.Count > 0)
            {
                // Both have dropped entries. As the two have no past in common, all that this balance holds beyond its ledger was earned here alone.
                // A puzzle that both have solved still counts once.
                var known = own.Select(static entry => entry.Matter).ToHashSet();
                List<Dated> counted = [.. own, .. remote.Where(entry => !entry.IsDay && !known.Contains(entry.Matter)).Except(news)];
                return (
                    there.Coins + coins + Money.Uncollected.Coins - Settings.StartCoins.Value - counted.Sum(static entry => entry.Line.coins),
                    there.Tokens + tokens + Money.Uncollected.Tokens - Settings.StartTokens.Value - counted.Sum(static entry => entry.Line.tokens)
                );
            }
            // Earlier versions don't record what they have dropped.
            // If a ledger explains its whole balance, nothing was dropped from it, so the other balance is kept.
            if (IsWhole(own, coins + Money.Uncollected.Coins))
                return there;
            if (IsWhole(remote, theirCoins))
                return here;
            if (here.Coins != there.Coins && !AreStrangers && Math.Abs(here.Coins - there.Coins) <= ToleratedCoins)
                World.Current.Log.Error($"The ledgers of two computers agree, and their purses don't: {here.Coins} coins here, {there.Coins} there.");
            return
                AreClose(here, there, ToleratedCoins, AreStrangers ? ToleratedTokens : int.MaxValue)
                || AreClose(here, (theirCoins, theirTokens), NearCoins, NearTokens)
                ? here
                : null;
        }

        /// <summary>Adds the entries that only the other computer has, and repeats their effects.</summary>
        public void Merge()
        {
            var (days, latest) = (news.Select(static entry => entry.Day).ToHashSet(), own.Select(static entry => entry.Day).DefaultIfEmpty().Max());
            days.ExceptWith(own.Where(static entry => entry.IsDay).Select(static entry => entry.Day));
            List<Dated> added = [.. remote.Where(entry => entry.IsDay && (entry.Day > latest || days.Contains(entry.Day))), .. news];
            var better = priced
                .Where(static pair => pair.There.Worth > pair.Here.Worth)
                .ToDictionary(static pair => pair.Here.Booked, static pair => pair.There);
            NoteDropped(missed);
            Now.Dirty |= missed.Count > 0;
            if (added.Count + better.Count == 0)
                return;
            // Keep each day's entries together, so that they are later dropped together.
            Now.Ledger =
            [
                .. own.Select(entry => better.TryGetValue(entry.Booked, out var theirs) ? entry with { Booked = theirs.Booked } : entry)
                    .Concat(added)
                    .OrderBy(static entry => entry.Day)
                    .Select(static entry => entry.Booked),
            ];
            Now.Dirty = true;
            if (own.Count == 0)
                return;
            // A card from a third computer may come after the entry that uses it, so uses are repeated last.
            foreach (var entry in news.OrderBy(static entry => entry.Line.type == trans_type.Used_BonusCard))
                Replay(entry.Line);
        }

        /// <summary>Repeats the effects of entries that were only booked here, after the other computer's cards and suggestions have replaced ours.</summary>
        public void ReplayOwn()
        {
            foreach (var entry in onlyHere.OrderBy(static entry => entry.Line.type == trans_type.Used_BonusCard))
                Replay(entry.Line, isCounted: true);
        }

        /// <summary>Adds the puzzles that were only solved here to the other computer's statistics.
        /// Only those include entries that its ledger has dropped.</summary>
        public void CountOwn(Statistics theirs)
        {
            foreach (var kind in onlyHere.Where(static entry => entry.Line.type == trans_type.Completed_Puzzle).CountBy(static entry => entry.Line.puzzleType))
                theirs.SetPuzzlesCompleted(kind.Key, theirs.GetPuzzleCount(kind.Key) + kind.Value);
        }

        /// <summary>The entries by what they are about, if there is just one for it.
        /// With two, it would be unclear which one corresponds to the other computer's.</summary>
        private static Dictionary<(int, string), Dated> Once(List<Dated> ledger) =>
            ledger
                .Where(static entry => !entry.IsDay && !entry.Repeats)
                .GroupBy(static entry => entry.Matter)
                .Where(static lines => lines.Count() == 1 && lines.First().Booked.Computer is not "")
                .ToDictionary(static lines => lines.Key, static lines => lines.First());

        private static List<Dated> ByDay(IEnumerable<LedgerEntry> ledger)
        {
            var day = 0;
            return
            [
                .. ledger.Select(booked =>
                {
                    var line = new transaction_to_process(booked.Text);
                    if (line.type == trans_type.NewDay)
                        day = line.dayNumber;
                    return new Dated(day, line, booked);
                }),
            ];
        }

        /// <summary>Finds the entries that are new to the other side: it doesn't have them, and hasn't booked the same thing itself.</summary>
        /// <param name="solved">The puzzles that the other side has solved, even if it has dropped the entries.</param>
        private static List<Dated> Missing(List<Dated> lines, List<Dated> others, Func<string, long, bool> has, SolvedPuzzles solved)
        {
            var (known, first) = (others.CountBy(static entry => entry.Matter).ToDictionary(), FirstKept(others));
            // A copied data folder has identical entries, whatever the two computers are called now.
            var same = others.Where(static entry => entry.Booked.Moment > 0).Select(static entry => (entry.Booked.Text, entry.Booked.Moment)).ToHashSet();
            var missing = lines.FindAll(entry =>
                !entry.IsDay
                && !same.Contains((entry.Booked.Text, entry.Booked.Moment))
                && (entry.Booked.Computer is "" ? IsMissing(entry) : !Has(entry) && (entry.Repeats || !known.ContainsKey(entry.Matter) && !IsUsed(entry)))
            );
            // If both have solved a puzzle independently, it pays only once, and so do all payments for it up to then.
            var settled = missing
                .Where(entry => entry.Line.type == trans_type.Completed_Puzzle && entry.Booked.Computer is not "" && solved.Contains(entry.Line))
                .GroupBy(static entry => entry.Puzzle)
                .ToDictionary(static lines => lines.Key, static lines => lines.Max(static entry => entry.Booked.Moment));
            if (settled.Count > 0)
                missing.RemoveAll(entry => entry.BelongsToPuzzle && settled.TryGetValue(entry.Puzzle, out var end) && entry.Booked.Moment <= end);
            return missing;

            bool Has(Dated entry) => entry.Booked.Computer is { Length: > 0 } computer && has(computer, entry.Booked.Moment);

            // A card's entry is kept until the card is used. If it is gone, the card was used.
            bool IsUsed(Dated entry) =>
                entry.Line.type == trans_type.Used_BonusCard
                && CardWon + entry.Booked.Text[CardUsed.Length..] is var won
                && !others.Exists(line => line.Booked.Text == won)
                && lines.Exists(line => line.Booked.Text == won && Has(line));

            // Earlier versions can only be compared by day and by what an entry is about, and drop everything after ten days.
            bool IsMissing(Dated entry) =>
                --CollectionsMarshal.GetValueRefOrAddDefault(known, entry.Matter, out _) < 0 && (entry.Day == 0 || entry.Day >= first);
        }

        /// <summary>The first day of a ledger that may have dropped earlier ones; 0 if it can't have.</summary>
        private static int FirstKept(List<Dated> ledger)
        {
            var days = ledger.Where(static entry => entry.IsDay).Select(static entry => entry.Day).Distinct().ToList();
            return days.Count >= MaxHistoryLengthInDays ? days.Min() : 0;
        }

        private static bool AreClose((int Coins, int Tokens) one, (int Coins, int Tokens) other, int toleratedCoins, int toleratedTokens) =>
            Math.Abs(one.Coins - other.Coins) <= toleratedCoins && Math.Abs(one.Tokens - other.Tokens) <= toleratedTokens;

        /// <summary>Whether a ledger explains every coin since the first start.</summary>
        private static bool IsWhole(List<Dated> ledger, int coins) => coins == Settings.StartCoins.Value + ledger.Sum(static entry => entry.Line.coins);

        /// <summary>Whether an entry contains the exact time at which it was written, which two computers never share by chance.</summary>
        private static bool HasMoment(transaction_to_process line) =>
            line.type is trans_type.Added_BonusCard or trans_type.Used_BonusCard or trans_type.Purchase && line.timeDuration.Length >= 16;
    }
}
