using System.Globalization;

namespace Gridwise.Player.Wallet;

/// <summary>The ledger of all coins and tokens that the player has earned and spent, with a method for each type of entry.
/// <see cref="Money"/> changes the balances by each entry. The ledger is also what allows two computers to merge their balances.</summary>
public static partial class Transactions
{
    /// <summary>The helpers by their numbers in the ledger.</summary>
    public enum Helper
    {
        SolveCell = 1,
        Help = 2,
        CheckForErrors = 3,
        ShowPencils = 4,
        RemoveLeters = 5,
        RevealEnd = 6,
        RevealWord = 7,
    }

    /// <summary>Free tokens for players who have few, and entries without a type of their own.</summary>
    internal const string Refill = "refill";
    internal const string Given = "given";

    /// <summary>More than the number of words in a puzzle. Earlier versions numbered the words in the order in which they were found.</summary>
    private const int WordNumbers = 1000;

    private static readonly WorldLocal<State> Shared = new(() => new State());

    /// <summary>The ledger's entries, oldest first.</summary>
    public static IReadOnlyList<string> local_transaction_list => [.. Now.Ledger.Select(static line => line.Text)];

    /// <summary>Whether the player has never earned or spent anything.</summary>
    internal static bool IsUnused => Now.Dropped.Count == 0 && Now.Ledger.TrueForAll(IsDay);

    private static State Now => Shared.Value;

    /// <returns>Here and below: false if the balance is too low. Then nothing is booked.</returns>
    public static bool Spent_HelperUsed(Helper helper, int coins, PuzzleType puzzleType, int puzzleID)
    {
        var puzzle = Line($"sH;h{(int)helper};p{(int)puzzleType};i{puzzleID};");
        return Money.Do(Line($"{puzzle}n{NextNumber(puzzle)};c{coins}"));
    }

    public static bool Spent_PuzzleUnlocked(int tokens, PuzzleType puzzleType, int puzzleID, bool forShow = false) =>
        Money.Do(Line($"sU;p{(int)puzzleType};i{puzzleID};t{tokens};s{(forShow ? 1 : 0)}"));

    /// <summary>Whether the puzzle was opened by watching a show, as far as the ledger reaches back.</summary>
    public static bool WasUnlockedForShow(PuzzleType puzzleType, int puzzleID) => findTransaction(Line($"sU;p{(int)puzzleType};i{puzzleID};t0;s1"));

    public static bool Spent_PuzzleReplayed(int tokens, PuzzleType puzzleType, int puzzleID) => Money.Do(Line($"sR;p{(int)puzzleType};i{puzzleID};t{tokens}"));

    public static bool Spent_SpeedPlaySelected(int coins, PuzzleType puzzleType, int puzzleID) =>
        Money.Do(Line($"sSP;p{(int)puzzleType};i{puzzleID};c{coins};t0"));

    /// <summary>Books the use of a bonus card. For a boost, the entry has the time, from which the rest of the boost follows.
    /// For coins or tokens, it identifies the card, so that it pays once even if two offline computers both use it.</summary>
    /// <param name="held">How many cards like this the player had.</param>
    public static void Spent_Giftcard(string card, int held)
    {
        var isBoost = BonusCard.Read(card) is { Coins: 0, Tokens: 0 };
        // The entry for winning the card may have been dropped already.
        var which = isBoost
            ? Line($"{UniversalTime.Ticks}")
            : Occasions("rG").Except(Occasions("sG")).Order(StringComparer.Ordinal).TakeLast(held).FirstOrDefault() ?? Line($"{held}");
        Money.Do(Line($"sG;d{card};m{which}"));

        IEnumerable<string> Occasions(string tag)
        {
            var start = $"{tag};d{card};m";
            return Now.Ledger.Where(line => line.Text.StartsWith(start, StringComparison.Ordinal)).Select(line => line.Text[start.Length..]);
        }
    }

    /// <summary>Books a bonus card that the player has won.</summary>
    /// <param name="occasion">Identifies an occasion that gives the card only once, even if two offline computers both give it.</param>
    public static void Awarded_Giftcard(string card, string? occasion = null)
    {
        // Equal cards won at the same moment or on the same occasion need different entries.
        var (moment, equal) = (UniversalTime.Ticks, 0);
        while (Now.Ledger.Exists(line => line.Text == Entry()))
            equal++;
        Money.Do(Entry());

        string Entry() => $"{CardWon}d{card};m{(occasion is null ? Line($"{moment + equal}") : equal == 0 ? occasion : Line($"{occasion}#{equal + 1}"))}";
    }

    public static void Awarded_PuzzleCompleted(
        int coins,
        int tokens,
        int tasks,
        PuzzleType puzzleType,
        int puzzleID,
        int puzzleDate,
        CreditTime won = CreditTime.Now
    ) => Money.Do(Line($"rP;p{(int)puzzleType};i{puzzleID};d{puzzleDate};t{tokens};c{coins};k{tasks}"), won);

    /// <summary>Whether a puzzle was rewarded, as far as the ledger reaches back.</summary>
    public static bool WasPuzzleCompleted(PuzzleType puzzleType, int puzzleID) => findTransaction(Line($"rP;p{(int)puzzleType};i{puzzleID};"));

    public static void Awarded_PuzzleCompleted_Extra(int coins, int tokens, PuzzleType puzzleType, int puzzleID, CreditTime won = CreditTime.Now) =>
        Money.Do(Line($"rX;p{(int)puzzleType};i{puzzleID};t{tokens};c{coins}"), won);

    /// <summary>Books the reward for a word in a puzzle. The word's number identifies it, so that it pays once even if two offline computers both find
    /// it.</summary>
    /// <param name="again">Whether the puzzle is being replayed, so that its words pay again.</param>
    /// <returns>False if it was paid before. Then it must not be credited.</returns>
    public static bool Awarded_PuzzleReward(int coins, int tokens, PuzzleType puzzleType, int puzzleID, int word, bool again)
    {
        var puzzle = Line($"rR;p{(int)puzzleType};i{puzzleID};n");
        var number = WordNumbers + word;
        for (; findTransaction(Line($"{puzzle}{number};")); number += WordNumbers)
            if (!again)
                return false;
        return Money.Do(Line($"{puzzle}{number};t{tokens};c{coins}"));
    }

    public static void Awarded_PageComplete(int coins, int tokens, int pageID, CreditTime won = CreditTime.Now) =>
        Money.Do(Line($"rF;p{pageID};t{tokens};c{coins}"), won);

    public static void Awarded_IssueComplete(int coins, int tokens, int issueID, CreditTime won = CreditTime.Now) =>
        Money.Do(Line($"rI;i{issueID};t{tokens};c{coins}"), won);

    /// <summary>Books the reward for a level; false if it was paid before. Then it must not be credited.</summary>
    public static bool Awarded_Achievement(int coins, int tokens, PuzzleType puzzleType, int level, CreditTime won = CreditTime.Now)
    {
        var identity = Line($"rA;p{(int)puzzleType};l{level};");
        if (findTransaction(identity))
            return false;
        return Money.Do(Line($"{identity}t{tokens};c{coins}"), won);
    }

    /// <summary>Books the reward for sharing a success, once a day on each network; false if it was already paid today.</summary>
    /// <param name="type">The network, such as "FB".</param>
    public static bool Awarded_Social(string type, int coins, Node? from = null) =>
        !WasShared(type) && Money.Do(Line($"{Shared_Today(type)}c{coins}"), from: from);

    public static bool WasShared(string type) => findTransaction(Shared_Today(type));

    private static string Shared_Today(string type) => Line($"rS;d{type};m{UniversalTime.DayOfYear}.{UniversalTime.Year};");

    /// <summary>Books the daily reward. It uses the player's local date, as two local days can fall on the same UTC date.</summary>
    public static void Awarded_Daily(int coins, int tokens, CreditTime won = CreditTime.Now)
    {
        var today = GameSaveManager.TimeNow();
        Money.Do(Line($"rD;m{today.DayOfYear}.{today.Year};t{tokens};c{coins};s0"), won);
    }

    /// <summary>Books coins and tokens that are neither a reward nor a payment for anything else here.</summary>
    /// <param name="occasion">Identifies an occasion that pays only once, as for a bonus card.</param>
    public static bool Purchased(string item, int coins, int tokens, string? occasion = null, Node? from = null)
    {
        // Two equal entries at the same moment need different times.
        var moment = UniversalTime.Ticks;
        while (occasion is null && findTransaction(Line($"pI;d{item};i{moment:X16};")))
            moment++;
        return Money.Do(Line($"pI;d{item};i{occasion ?? Line($"{moment:X16}")};t{tokens};c{coins}"), from: from);
    }

    /// <summary>Books an entry given as text, and changes the balances by it.</summary>
    public static void addTransaction(string transaction) => Money.Do(transaction);

    /// <summary>Adds an entry without changing the balances. Called by <see cref="Money"/>.</summary>
    internal static void Book(string transaction)
    {
        transaction = transaction.Replace("\0", "");
        if (transaction.Length == 0)
            return;
        Now.Ledger.Add(new LedgerEntry(transaction));
        Now.Dirty = true;
    }

    /// <summary>Whether any entry contains this text.</summary>
    public static bool findTransaction(string transaction) => Now.Ledger.Exists(line => line.Text.Contains(transaction, StringComparison.Ordinal));

    private static DateTime UniversalTime => GameSaveManager.TimeNow().ToUniversalTime();

    private static string Line(FormattableString text) => text.ToString(CultureInfo.InvariantCulture);

    /// <summary>The next serial number for entries about a puzzle. It is unique even if the oldest entries were dropped.</summary>
    private static int NextNumber(string puzzle)
    {
        var highest = 0;
        foreach (var line in Now.Ledger)
            if (line.Text.StartsWith(puzzle, StringComparison.Ordinal))
                highest = Math.Max(highest, new transaction_to_process(line.Text).number);
        return highest + 1;
    }

    /// <summary>An entry of the ledger.</summary>
    /// <param name="Computer">The computer that has booked it; null until it is saved, and empty if an earlier version didn't record it.</param>
    /// <param name="Moment">When it was first saved there.</param>
    private readonly record struct LedgerEntry(string Text, string? Computer = null, long Moment = 0);

    private sealed class State
    {
        public List<LedgerEntry> Ledger = [];

        /// <summary>The last dropped entry of each run of the game, without its text.</summary>
        public List<LedgerEntry> Dropped = [];

        public List<string> Withdrawn = [];

        /// <summary>This computer's name when the entries were last updated.</summary>
        public string Name = "";

        public bool Dirty;
        public bool DirtyDel;
    }
}
