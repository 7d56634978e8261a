using Gridwise.Press.Kinds;

namespace Gridwise.Press.Words;

/// <summary>Determines how suitable an answer is for an issue, and with which clue.
/// This follows from the number of the issue alone, so that long answers and clues are only repeated after some months,
/// although each issue is printed independently.</summary>
public sealed class AnswerSeason(PrintContext desk)
{
    /// <summary>The cost limits for answers in a grid. The first only allows the best; the second also short answers that belong to the other series of issues
    /// or would soon be repeated; the third also answers whose clue is too easy or too hard for the page.</summary>
    private const int Suited = 49;
    private const int InSeason = 99;
    private const int Unsuited = 199;

    private const int Level = 100;

    /// <summary>The costs of answers that aren't in season. Those of the other series of issues (months or special issues) are preferred to those that this
    /// series uses in another month. A long answer is never used twice.</summary>
    private const int ShortOfOthers = 100;
    private const int Short = 200;
    private const int LongOfOthers = 300;
    private const int Long = 400;
    private const int Twice = 10_000;

    /// <summary>The number of months after which a clue may be repeated, which is at least 180 days.</summary>
    private const int Round = 7;

    /// <summary>Added to the cost of a short answer that is in season next month, too, as it would soon be repeated.</summary>
    private const int BackSoon = 60;

    /// <summary>Added to the cost of an answer that the issue already has in a grid without clues.
    /// It may still be used if a crossword can't be filled otherwise.</summary>
    private const int HadWithoutClue = 150;

    /// <summary>Added to a short answer's cost for each step in <see cref="stepsWithoutClue"/>; grids without clues only.</summary>
    public const int NextBest = 25;

    /// <summary>The months of a round in which an answer has each of its two or four clues.
    /// There are at least 60 days between two uses of a long answer.</summary>
    private static readonly int[] two = [0, 3];
    private static readonly int[] four = [0, 2, 3, 5];

    /// <summary>The cost of a short answer in grids without clues, in steps for each month of its round.
    /// Each answer has one best month, as otherwise those with common letters would be in every second grid.
    /// The next best are months without a season before or after them.</summary>
    private static readonly int[] stepsWithoutClue = [1, 3, 3, 2, 3, 0, 3];

    /// <summary>For special issues, the answers are arranged in a circle, and each issue starts this far behind the previous one.
    /// With this value, the first crosswords and codewords, which are published together, all use different parts of the circle.</summary>
    private const double Step = 0.4035;

    /// <summary>The costs of answers at the end of the circle, which increase evenly from its start.
    /// A special issue has more long answers than a month, and needs up to two fifths of the circle.</summary>
    private const int FarShort = 90;
    private const int FarLong = 250;

    /// <summary>The cost limit for each attempt at filling a grid.
    /// Short answers from the other series are allowed after a few attempts, those with an unsuitable clue only if there is no other way.</summary>
    public static IReadOnlyList<int> Levels(bool isPressed) => isPressed ? [Unsuited, Unsuited, Unsuited] : [Suited, Suited, InSeason, InSeason, InSeason];

    /// <summary>Whether an answer may be used on its own, without a grid.
    /// Months and special issues have different ones, and a long answer isn't used in crosswords shortly before or after.</summary>
    public static bool IsFor(ClueAnswer answer, int month, bool isSpecial) =>
        IsForSpecials(answer) == isSpecial && (isSpecial || answer.Letters.Length < WordStock.LongAnswer || SeasonsOf(answer).Contains(MonthOf(answer, month)));

    /// <summary>The cost of an answer with its clue; 0 for the best.</summary>
    public int CostWithClue(ClueAnswer answer)
    {
        var clue = desk.IsSpecial ? -1 : Array.IndexOf(SeasonsOf(answer), MonthOf(answer));
        return CostOf(answer) + (clue < 0 || ClueAnswer.IsSharp(clue) == WantsSharp(answer) ? 0 : Level);
    }

    /// <summary>The cost of an answer; 0 for the best.</summary>
    public int CostOf(ClueAnswer answer)
    {
        var isLong = answer.Letters.Length >= WordStock.LongAnswer;
        // The answer isn't in season, so its clues would be repeated too soon.
        if (!desk.IsSpecial && !SeasonsOf(answer).Contains(MonthOf(answer)))
            return isLong ? Long : Short;
        var times = desk.TimesPrinted(answer.Letters);
        if (isLong && times > 0)
            return Twice;
        // The introduction appears together with several special issues, so it uses the answers of the months.
        var isOfOthers = IsForSpecials(answer) != (desk.IsSpecial && desk.Turn >= 0);
        if (desk.IsSpecial)
        {
            // A short answer with only two clues is only used in every second issue. Otherwise, issues that are published together would have the same clue.
            if (!isLong && answer.Clues.Count == two.Length && desk.Turn % 2 != 0)
                return LongOfOthers;
            if (ClueInSpecial(answer) < 0)
                return LongOfOthers;
            if (isOfOthers)
                return (isLong ? LongOfOthers : ShortOfOthers) + Level / 2 * times;
            return (int)((isLong ? FarLong : FarShort) * Fraction(answer.Lot / 65536.0 - desk.Turn * Step)) + Short * times;
        }
        return (
                isOfOthers
                    ? isLong
                        ? LongOfOthers
                        : Suited + 1
                    : !isLong && SeasonsOf(answer).Contains(MonthOf(answer) + 1)
                        ? BackSoon
                        : 0
            )
            + Short * times
            + (desk.TimesWithoutClue(answer.Letters) > 0 ? HadWithoutClue : 0);
    }

    /// <summary>The cost of an answer in a grid without clues; 0 for the best.</summary>
    public int CostWithoutClue(ClueAnswer answer) =>
        answer.Letters.Length >= WordStock.LongAnswer
            ? CostOf(answer)
            : NextBest * stepsWithoutClue[MonthOf(answer)] + Short * (desk.TimesPrinted(answer.Letters) + desk.TimesWithoutClue(answer.Letters));

    /// <summary>Records a word that was printed without a clue.</summary>
    public void Note(string word)
    {
        if (word.Length < WordStock.LongAnswer)
            desk.NoteWithoutClue(word);
        else
            desk.Note(word);
    }

    /// <summary>The index of the clue whose last and next uses are furthest away.</summary>
    public int ClueOf(ClueAnswer answer)
    {
        if (desk.IsSpecial)
            return ClueInSpecial(answer);
        var times = desk.TimesPrinted(answer.Letters);
        var (month, seasons) = (MonthOf(answer), SeasonsOf(answer));
        return Enumerable.Range(0, seasons.Length).OrderByDescending(RestOf).ElementAt(times % seasons.Length);

        int RestOf(int clue)
        {
            var away = Math.Abs(seasons[clue] - month);
            return away == 0 ? Round : Math.Min(away, Round - away);
        }
    }

    /// <summary>The index of the clue for an answer in a special issue; -1 if there is none left.</summary>
    private int ClueInSpecial(ClueAnswer answer)
    {
        var (times, pairs, kind) = (desk.TimesPrinted(answer.Letters), answer.Clues.Count / 2, WantsSharp(answer) ? 1 : 0);
        // Start with another pair of clues than the next issue, and than the next one in the same series.
        for (var pair = 0; pair < pairs; pair++)
            if (2 * (Math.Abs(desk.Turn + desk.Turn / 2 + pair) % pairs) + kind is var clue && !IsOnDailyPages(answer, clue) && times-- == 0)
                return clue;
        return -1;
    }

    /// <summary>Whether daily pages may use this clue at about the time when the special issue is published.</summary>
    private bool IsOnDailyPages(ClueAnswer answer, int clue) =>
        desk.ComesWith >= 0
        && answer.Letters.Length < WordStock.LongAnswer
        && Math.Abs((SeasonsOf(answer)[clue] - MonthOf(answer, desk.ComesWith) + Round + Round / 2) % Round - Round / 2) <= 1;

    /// <summary>Whether the answer gets a hard clue. The harder the page, the more answers do.</summary>
    private bool WantsSharp(ClueAnswer answer) => answer.IsAmong(0.04 + 0.92 * desk.Demand);

    /// <summary>Whether an answer is for special issues rather than months.
    /// Most three-letter words are for months, as small crosswords need nearly all of them.</summary>
    private static bool IsForSpecials(ClueAnswer answer) =>
        answer.Lot * 31 % 100
        < answer.Letters.Length switch
        {
            3 => 15,
            < WordStock.LongAnswer => 40,
            _ => 45,
        };

    private static int[] SeasonsOf(ClueAnswer answer) => answer.Clues.Count > 2 ? four : two;

    /// <summary>The number of the month within the answer's round.</summary>
    private int MonthOf(ClueAnswer answer) => MonthOf(answer, desk.Turn);

    private static int MonthOf(ClueAnswer answer, int month) => ((month + answer.Lot) % Round + Round) % Round;

    private static double Fraction(double number) => number - Math.Floor(number);
}
