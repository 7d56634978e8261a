using System.Globalization;

namespace Gridwise.Player.Wallet;

/// <summary>The ledger of all coins and tokens the player earned and spent, and the names under which that is done: each line moves the purse, as <see cref="Money"/> reads it. It lets two computers unite their purses.</summary>
public static partial class Transactions
{
    /// <summary>The helpers as the ledger numbers them.</summary>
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

    /// <summary>Tokens that come by themselves to whoever has few; and what has no other name.</summary>
    internal const string Refill = "refill", Given = "given";

    /// <summary>More than a puzzle has words. Earlier versions numbered the words of a puzzle as they were found.</summary>
    private const int WordNumbers = 1000;

    private static readonly WorldLocal<Books> Shared = new(() => new Books());

    /// <summary>The ledger, oldest line first.</summary>
    public static IReadOnlyList<string> local_transaction_list => [.. Now.Ledger.Select(static line => line.Text)];

    private static Books Now => Shared.Value;

    /// <returns>Here and below: false when the purse holds too little. Then nothing is booked.</returns>
    public static bool Spent_HelperUsed(Helper helper, int coins, PuzzleType puzzleType, int puzzleID)
    {
        var puzzle = Line($"sH;h{(int)helper};p{(int)puzzleType};i{puzzleID};");
        return Money.Do(Line($"{puzzle}n{NextNumber(puzzle)};c{coins}"));
    }

    public static bool Spent_PuzzleUnlocked(int tokens, PuzzleType puzzleType, int puzzleID, bool forShow = false) =>
        Money.Do(Line($"sU;p{(int)puzzleType};i{puzzleID};t{tokens};s{(forShow ? 1 : 0)}"));

    /// <summary>Whether a show has opened the puzzle, as far as the ledger reaches back.</summary>
    public static bool WasUnlockedForShow(PuzzleType puzzleType, int puzzleID) => findTransaction(Line($"sU;p{(int)puzzleType};i{puzzleID};t0;s1"));

    public static bool Spent_PuzzleReplayed(int tokens, PuzzleType puzzleType, int puzzleID) =>
        Money.Do(Line($"sR;p{(int)puzzleType};i{puzzleID};t{tokens}"));

    public static bool Spent_SpeedPlaySelected(int coins, PuzzleType puzzleType, int puzzleID) =>
        Money.Do(Line($"sSP;p{(int)puzzleType};i{puzzleID};c{coins};t0"));

    /// <summary>A bonus card is used. The line of a boost says when, as the time that is left follows from it. One that brings coins or tokens says which of the cards it was, so that it pays once although two computers that are apart may each use it.</summary>
    /// <param name="held">How many such cards the player held.</param>
    public static void Spent_Giftcard(string card, int held)
    {
        var isBoost = BonusCard.Read(card) is { Coins: 0, Tokens: 0 };
        // The ledger may not reach back to where the card was won.
        var which = isBoost ? Line($"{UniversalTime.Ticks}") : Occasions("rG").Except(Occasions("sG")).Min(StringComparer.Ordinal) ?? Line($"{held}");
        Money.Do(Line($"sG;d{card};m{which}"));

        IEnumerable<string> Occasions(string tag)
        {
            var start = $"{tag};d{card};m";
            return Now.Ledger.Where(line => line.Text.StartsWith(start, StringComparison.Ordinal)).Select(line => line.Text[start.Length..]);
        }
    }

    /// <summary>The player wins a bonus card, to be used later.</summary>
    /// <param name="occasion">Names what can bring the card only once, though two computers that are apart may each give it.</param>
    public static void Awarded_Giftcard(string card, string? occasion = null)
    {
        // Two equal cards may be won in the same moment, and are two.
        var moment = UniversalTime.Ticks;
        while (occasion is null && findTransaction(Line($"rG;d{card};m{moment}"))) moment++;
        Money.Do(Line($"rG;d{card};m{occasion ?? Line($"{moment}")}"));
    }

    public static void Awarded_PuzzleCompleted(int coins, int tokens, int tasks, PuzzleType puzzleType, int puzzleID, int puzzleDate, Won won = Won.Now) =>
        Money.Do(Line($"rP;p{(int)puzzleType};i{puzzleID};d{puzzleDate};t{tokens};c{coins};k{tasks}"), won);

    /// <summary>Whether a puzzle has paid, as far as the ledger reaches back.</summary>
    public static bool WasPuzzleCompleted(PuzzleType puzzleType, int puzzleID) => findTransaction(Line($"rP;p{(int)puzzleType};i{puzzleID};"));

    public static void Awarded_PuzzleCompleted_Extra(int coins, int tokens, PuzzleType puzzleType, int puzzleID, Won won = Won.Now) =>
        Money.Do(Line($"rX;p{(int)puzzleType};i{puzzleID};t{tokens};c{coins}"), won);

    /// <summary>A word within a puzzle pays. Its number tells it from the others, so that it pays once although two computers that are apart may each find it.</summary>
    /// <param name="again">The puzzle is played once more, and its words pay anew.</param>
    /// <returns>False when it has paid before, and then it may not be credited either.</returns>
    public static bool Awarded_PuzzleReward(int coins, int tokens, PuzzleType puzzleType, int puzzleID, int word, bool again)
    {
        var puzzle = Line($"rR;p{(int)puzzleType};i{puzzleID};n");
        var number = WordNumbers + word;
        for (; findTransaction(Line($"{puzzle}{number};")); number += WordNumbers)
            if (!again) return false;
        return Money.Do(Line($"{puzzle}{number};t{tokens};c{coins}"));
    }

    public static void Awarded_PageComplete(int coins, int tokens, int pageID, Won won = Won.Now) => Money.Do(Line($"rF;p{pageID};t{tokens};c{coins}"), won);

    public static void Awarded_IssueComplete(int coins, int tokens, int issueID, Won won = Won.Now) => Money.Do(Line($"rI;i{issueID};t{tokens};c{coins}"), won);

    /// <summary>A level is rewarded once: false when it was before, and then it may not be credited either.</summary>
    public static bool Awarded_Achievement(int coins, int tokens, PuzzleType puzzleType, int level, Won won = Won.Now)
    {
        var identity = Line($"rA;p{(int)puzzleType};l{level};");
        if (findTransaction(identity)) return false;
        return Money.Do(Line($"{identity}t{tokens};c{coins}"), won);
    }

    /// <summary>Telling others of a success pays once a day on each network: false when it has.</summary>
    /// <param name="type">The network, as "FB".</param>
    public static bool Awarded_Social(string type, int coins, Node? from = null) =>
        !WasShared(type) && Money.Do(Line($"{Shared_Today(type)}c{coins}"), from: from);

    public static bool WasShared(string type) => findTransaction(Shared_Today(type));

    private static string Shared_Today(string type) => Line($"rS;d{type};m{UniversalTime.DayOfYear}.{UniversalTime.Year};");

    /// <summary>The reward of a new day: of the player's own, as two of those can lie in the same universal one.</summary>
    public static void Awarded_Daily(int coins, int tokens, Won won = Won.Now)
    {
        var today = GameSaveManager.TimeNow();
        Money.Do(Line($"rD;m{today.DayOfYear}.{today.Year};t{tokens};c{coins};s0"), won);
    }

    /// <summary>Something that brings coins or tokens and is no reward, or takes some and buys nothing.</summary>
    /// <param name="occasion">As for a bonus card: what can bring it only once.</param>
    public static bool Purchased(string item, int coins, int tokens, string? occasion = null, Node? from = null)
    {
        // Two equal ones may come in the same moment, and are two.
        var moment = UniversalTime.Ticks;
        while (occasion is null && findTransaction(Line($"pI;d{item};i{moment:X16};"))) moment++;
        return Money.Do(Line($"pI;d{item};i{occasion ?? Line($"{moment:X16}")};t{tokens};c{coins}"), from: from);
    }

    /// <summary>Books a line that somebody else has written, and does what it says.</summary>
    public static void addTransaction(string transaction) => Money.Do(transaction);

    /// <summary>Only writes. <see cref="Money"/> moves the purse with it.</summary>
    internal static void Book(string transaction)
    {
        transaction = transaction.Replace("\0", "");
        if (transaction.Length == 0) return;
        Now.Ledger.Add(new Booked(transaction));
        Now.Dirty = true;
    }

    /// <summary>Whether a line holds this text.</summary>
    public static bool findTransaction(string transaction) => Now.Ledger.Exists(line => line.Text.Contains(transaction, StringComparison.Ordinal));

    private static DateTime UniversalTime => GameSaveManager.TimeNow().ToUniversalTime();

    private static string Line(FormattableString text) => text.ToString(CultureInfo.InvariantCulture);

    /// <summary>Tells the lines about one puzzle apart, also when the oldest of them are gone.</summary>
    private static int NextNumber(string puzzle)
    {
        var highest = 0;
        foreach (var line in Now.Ledger)
            if (line.Text.StartsWith(puzzle, StringComparison.Ordinal)) highest = Math.Max(highest, new transaction_to_process(line.Text).number);
        return highest + 1;
    }

    /// <summary>A line of the ledger.</summary>
    /// <param name="Computer">Where it was booked; null until it is saved, and empty where an earlier version didn't tell.</param>
    /// <param name="Moment">When it was first saved there.</param>
    private readonly record struct Booked(string Text, string? Computer = null, long Moment = 0);

    private sealed class Books
    {
        public List<Booked> Ledger = [];

        /// <summary>The last line of each run of the game that is gone from the ledger, without its text.</summary>
        public List<Booked> Dropped = [];

        public List<string> Withdrawn = [];

        /// <summary>What this computer was called when its lines were last looked at.</summary>
        public string Name = "";

        public bool Dirty, DirtyDel;
    }
}
