using Gridwise.Press.Kinds;
using Gridwise.Press.Words;

namespace Gridwise.Press.Composer;

/// <summary>Deals the cards of all stocks to the issues. After use, a card goes to the end of its stock, and only returns after all other suitable cards were used.</summary>
internal sealed class StockRows
{
    /// <summary>The number of months between two cards with the same subject, if there are enough others.</summary>
    private const int Rest = 5;

    private const int MostLeft = 15;

    private readonly Dictionary<Deck, Card[]> rows;
    private int dealt;

    public StockRows(IEnumerable<PrintedKind> kinds)
    {
        var subjects = new Dictionary<string, Subject>(StringComparer.OrdinalIgnoreCase);
        rows = kinds.OfType<ICardKind>().SelectMany(static kind => ((PrintedKind)kind).Sizes, static (kind, size) => kind.DeckOf(size)).Distinct()
            .ToDictionary(static deck => deck, deck => Enumerable.Range(0, deck.Count).Select(card => new Card(SubjectOf(deck, card), HolidayCalendar.Of(deck, card), card - deck.Count, deck is not Deck<ClueAnswer>)).ToArray());

        Subject SubjectOf(Deck deck, int card)
        {
            // An answer such as CAMEL doesn't count as showing a camel's picture.
            if (deck is Deck<ClueAnswer>) return new();
            var name = deck.NameOf(card);
            if (!subjects.TryGetValue(name, out var subject)) subjects[name] = subject = new();
            subject.Left++;
            return subject;
        }
    }

    /// <summary>Deals the suitable card that hasn't been used for the longest time. Null for a kind without cards.</summary>
    /// <param name="issue">The issue's id.</param>
    /// <param name="month">The number of the month, counted from the first issue.</param>
    /// <param name="greatDay">The holiday on the page's date, if there is one.</param>
    public DealtCard? Deal(PuzzleOrder order, double demand, int issue, int month, bool isSpecial, string? greatDay = null)
    {
        if (order.Kind is not ICardKind kind) return null;
        var deck = kind.DeckOf(order.Size);
        var row = rows[deck];
        var (chosen, least) = (-1, long.MaxValue);
        for (var number = 0; number < row.Length; number++)
        {
            var rank = row[number].Rank(issue, month, isSpecial, greatDay);
            if (rank < least && kind.Suits(number, order.Size, demand) && kind.IsFor(number, order.Size, month, isSpecial)) (chosen, least) = (number, rank);
        }
        if (chosen < 0) return null;
        var round = row[chosen].Shown;
        row[chosen].Show(issue, month, isSpecial, ++dealt);
        return new(deck, chosen, round, Spares(row, month, greatDay)) { StaysOnPage = greatDay is not null && row[chosen].KeptFor == greatDay };
    }

    /// <summary>Cards that can replace the dealt one, best first. These are cards last used half a round ago, which won't return for as long. Each is only preferred in every third month, as otherwise the easiest one would always be chosen.</summary>
    private static IEnumerable<int> Spares(Card[] row, int month, string? greatDay) =>
        Enumerable.Range(0, row.Length).OrderBy(number => row[number].Last).Index()
            .OrderBy(place => HolidayCalendar.Place(row[place.Item].KeptFor, greatDay, month))
            .ThenBy(place => Math.Abs(place.Index - row.Length / 2) + ((place.Item + month) % 3 == 0 ? 0 : row.Length / 3)).Select(static place => place.Item);

    /// <summary>Marks cards used before this class existed, so that they come last in the first round.</summary>
    public void Pass(Func<Deck, int, bool> wasShown, int month)
    {
        foreach (var (deck, row) in rows)
            for (var number = 0; number < row.Length; number++)
                if (wasShown(deck, number)) row[number].Pass(month, ++dealt);
    }

    /// <summary>The subject of one or more cards, and when any of them was last used.</summary>
    private sealed class Subject
    {
        public int LastMonth { get; set; } = -1000;

        public int LastIssue { get; set; }

        /// <summary>The number of its cards that haven't been used yet.</summary>
        public int Left { get; set; }
    }

    /// <param name="keptFor">The holiday for which the card is reserved, if any.</param>
    /// <param name="last">Its place in the order of use: that of the last use, or its place in the stock if it hasn't been used.</param>
    /// <param name="rests">Whether it may only return within some months if no other card suits. Answers are too few for that.</param>
    private sealed class Card(Subject subject, string? keptFor, int last, bool rests)
    {
        private int inMonths, inSpecials, lastMonth = -1000;

        public int Shown => inMonths + inSpecials;

        public int Last => last;

        public string? KeptFor => keptFor;

        public void Show(int issue, int month, bool isSpecial, int place)
        {
            if (Shown == 0) subject.Left--;
            subject.LastIssue = issue;
            if (isSpecial) inSpecials++;
            else inMonths++;
            lastMonth = month;
            Pass(month, place);
        }

        public void Pass(int month, int place) => (subject.LastMonth, last) = (month, place);

        /// <summary>The card's rank; the lowest is dealt next. These criteria decide, each if all previous ones are equal:
        /// whether it is reserved for this holiday, or for another one; whether this issue already has its subject;
        /// how often it was used in this series of issues, and how often in all; whether its subject was used recently;
        /// how many cards of the subject haven't been used yet (most first, as otherwise they would all remain for the end); how long it hasn't been used.</summary>
        public long Rank(int issue, int month, bool isSpecial, string? greatDay)
        {
            var place = HolidayCalendar.Place(keptFor, greatDay, month);
            var isRecent = rests && month - lastMonth <= Rest;
            if (place == 0 && (subject.LastIssue == issue || isRecent)) place = 2;
            var early = Math.Clamp(subject.LastMonth + Rest - month, 0, Rest);
            return (((((((long)place << 1 | (subject.LastIssue == issue ? 1u : 0)) << 1 | (isRecent ? 1u : 0)) << 8 | (uint)(isSpecial ? inSpecials : inMonths)) << 8 | (uint)Shown) << 3 | (uint)early) << 4 | (uint)(MostLeft - Math.Min(subject.Left, MostLeft))) << 32 | (uint)(last + (1 << 30));
        }
    }
}
