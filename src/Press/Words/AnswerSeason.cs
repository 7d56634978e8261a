using Gridwise.Press.Kinds;

namespace Gridwise.Press.Words;

/// <summary>Tells which answers are in season for an issue, and with which clue. It only depends on the place in its row. So a long answer gets its rest and then another clue, although each issue is printed by itself.</summary>
public sealed class AnswerSeason(PrintDesk desk)
{
    /// <summary>Cost limits for a grid's answers: only the best; also short ones that are kept for the other row of issues or are soon back; also those whose clue doesn't suit the page.</summary>
    private const int Suited = 49, InSeason = 99, Unsuited = 199;

    private const int Level = 100;

    /// <summary>The cost of answers out of season. Those that are kept for the other row of issues come before those that this row has in another season; a long one never comes twice.</summary>
    private const int ShortOfOthers = 100, Short = 200, LongOfOthers = 300, Long = 400, Twice = 10_000;

    /// <summary>A clue returns after so many months; 180 days lie between.</summary>
    private const int Round = 7;

    /// <summary>Added to a short answer's cost if the next month is a season of it, too: it would soon be back.</summary>
    private const int BackSoon = 60;

    /// <summary>Added to an answer's cost if the issue has it in a grid without clues. A crossword that can't be filled otherwise may still use it.</summary>
    private const int HadWithoutClue = 150;

    /// <summary>Added to a short answer's cost for each step in <see cref="stepsWithoutClue"/>; grids without clues only.</summary>
    public const int NextBest = 25;

    /// <summary>When in a round an answer has each of its two or four clues. Between two seasons of a long one lie 60 days.</summary>
    private static readonly int[] two = [0, 3], four = [0, 2, 3, 5];

    /// <summary>How little a short answer is wanted in each month of its round in grids without clues. One month is best for it, since those that cross well would stand in every second grid; then those follow that have no season beside them.</summary>
    private static readonly int[] stepsWithoutClue = [1, 3, 3, 2, 3, 0, 3];

    /// <summary>The answers of special issues lie on a circle, and each issue begins so far behind the one before it. Of the first crosswords and codewords, which come together, none begins where another still is.</summary>
    private const double Step = 0.4035;

    /// <summary>The cost of answers at the far end of the circle. A special issue holds more long answers than any month: two fifths of the circle are enough for it.</summary>
    private const int FarShort = 90, FarLong = 250;

    /// <summary>The cost limit for each try to fill a grid. Short answers that are kept for the other row of issues are soon allowed, those whose clue doesn't suit the page only where it can't be helped.</summary>
    public static IReadOnlyList<int> Levels(bool isPressed) => isPressed ? [Unsuited, Unsuited, Unsuited] : [Suited, Suited, InSeason, InSeason, InSeason];

    /// <summary>Whether an answer may be shown by itself. Special issues have others than months, and a long one rests in the crosswords before and after.</summary>
    public static bool IsFor(ClueAnswer answer, int month, bool isSpecial) =>
        IsForSpecials(answer) == isSpecial && (isSpecial || answer.Letters.Length < WordStock.LongAnswer || SeasonsOf(answer).Contains(MonthOf(answer, month)));

    /// <summary>How little an answer is wanted together with its clue: 0 for the best.</summary>
    public int CostWithClue(ClueAnswer answer)
    {
        var clue = desk.IsSpecial ? -1 : Array.IndexOf(SeasonsOf(answer), MonthOf(answer));
        return CostOf(answer) + (clue < 0 || ClueAnswer.IsSharp(clue) == WantsSharp(answer) ? 0 : Level);
    }

    /// <summary>How little an answer is wanted: 0 for the best.</summary>
    public int CostOf(ClueAnswer answer)
    {
        var isLong = answer.Letters.Length >= WordStock.LongAnswer;
        // Out of season its clues would return too soon.
        if (!desk.IsSpecial && !SeasonsOf(answer).Contains(MonthOf(answer))) return isLong ? Long : Short;
        var times = desk.TimesPrinted(answer.Letters);
        if (isLong && times > 0) return Twice;
        // The introduction comes together with several special issues: its few answers are those of the months.
        var isOfOthers = IsForSpecials(answer) != (desk.IsSpecial && desk.Turn >= 0);
        if (desk.IsSpecial)
        {
            // A short answer with a single pair of clues is only for every second issue, or issues that come out together would share a clue.
            if (!isLong && answer.Clues.Count == two.Length && desk.Turn % 2 != 0) return LongOfOthers;
            if (ClueInSpecial(answer) < 0) return LongOfOthers;
            if (isOfOthers) return (isLong ? LongOfOthers : ShortOfOthers) + Level / 2 * times;
            return (int)((isLong ? FarLong : FarShort) * Fraction(answer.Lot / 65536.0 - desk.Turn * Step)) + Short * times;
        }
        return (isOfOthers ? isLong ? LongOfOthers : Suited + 1 : !isLong && SeasonsOf(answer).Contains(MonthOf(answer) + 1) ? BackSoon : 0) + Short * times + (desk.TimesWithoutClue(answer.Letters) > 0 ? HadWithoutClue : 0);
    }

    /// <summary>How little an answer is wanted in a grid without clues.</summary>
    public int CostWithoutClue(ClueAnswer answer) => answer.Letters.Length >= WordStock.LongAnswer ? CostOf(answer)
        : NextBest * stepsWithoutClue[MonthOf(answer)] + Short * (desk.TimesPrinted(answer.Letters) + desk.TimesWithoutClue(answer.Letters));

    /// <summary>Notes a word that was printed without a clue.</summary>
    public void Note(string word)
    {
        if (word.Length < WordStock.LongAnswer) desk.NoteWithoutClue(word);
        else desk.Note(word);
    }

    /// <summary>The number of the clue that has rested longest, and will rest longest.</summary>
    public int ClueOf(ClueAnswer answer)
    {
        if (desk.IsSpecial) return ClueInSpecial(answer);
        var times = desk.TimesPrinted(answer.Letters);
        var (month, seasons) = (MonthOf(answer), SeasonsOf(answer));
        return Enumerable.Range(0, seasons.Length).OrderByDescending(RestOf).ElementAt(times % seasons.Length);

        int RestOf(int clue)
        {
            var away = Math.Abs(seasons[clue] - month);
            return away == 0 ? Round : Math.Min(away, Round - away);
        }
    }

    /// <summary>The number of the clue that a special issue has for an answer; -1 when there is none left.</summary>
    private int ClueInSpecial(ClueAnswer answer)
    {
        var (times, pairs, kind) = (desk.TimesPrinted(answer.Letters), answer.Clues.Count / 2, WantsSharp(answer) ? 1 : 0);
        // Neither the next issue nor the next of the same series begins with the same pair.
        for (var pair = 0; pair < pairs; pair++)
            if (2 * (Math.Abs(desk.Turn + desk.Turn / 2 + pair) % pairs) + kind is var clue && !IsOnDailyPages(answer, clue) && times-- == 0) return clue;
        return -1;
    }

    /// <summary>Whether daily pages can ask for an answer with this clue while a special issue is new.</summary>
    private bool IsOnDailyPages(ClueAnswer answer, int clue) =>
        desk.ComesWith >= 0 && answer.Letters.Length < WordStock.LongAnswer && Math.Abs((SeasonsOf(answer)[clue] - MonthOf(answer, desk.ComesWith) + Round + Round / 2) % Round - Round / 2) <= 1;

    /// <summary>The more demanding a page is, the more of its answers have a sharp clue.</summary>
    private bool WantsSharp(ClueAnswer answer) => answer.IsAmong(0.04 + 0.92 * desk.Demand);

    /// <summary>Small crosswords need nearly all of the shortest.</summary>
    private static bool IsForSpecials(ClueAnswer answer) => answer.Lot * 31 % 100 < answer.Letters.Length switch { 3 => 15, < WordStock.LongAnswer => 40, _ => 45 };

    private static int[] SeasonsOf(ClueAnswer answer) => answer.Clues.Count > 2 ? four : two;

    /// <summary>The month in the answer's own round.</summary>
    private int MonthOf(ClueAnswer answer) => MonthOf(answer, desk.Turn);

    private static int MonthOf(ClueAnswer answer, int month) => ((month + answer.Lot) % Round + Round) % Round;

    private static double Fraction(double number) => number - Math.Floor(number);
}
