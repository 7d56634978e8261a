using Gridwise.Press.Kinds;
using Gridwise.Press.Words;

namespace Gridwise.Press.Composer;

/// <summary>Deals the cards of all stocks to the issues. After use, a card goes to the end of its stock,
/// and only returns after all other suitable cards were used.</summary>
internal sealed class StockRows
{
    /// <summary>The number of months between two cards with the same subject, if there are enough others.</summary>
    private const int Rest = 5;

    /// <summary>Subjects with more unused cards than this don't come any earlier.</summary>
    private const int MostLeft = 15;

    private readonly Dictionary<Deck, Card[]> rows;
    private int dealt;

    public StockRows(IEnumerable<PrintedKind> kinds)
    {
        var subjects = new Dictionary<string, Subject>(StringComparer.OrdinalIgnoreCase);
        rows = kinds
            .OfType<ICardKind>()
            .SelectMany(static kind => ((PrintedKind)kind).Sizes, static (kind, size) => kind.DeckOf(size))
            .Distinct()
            .ToDictionary(
                static deck => deck,
                deck =>
                    Enumerable
                        .Range(0, deck.Count)
                        .Select(card => new Card(SubjectOf(deck, card), HolidayCalendar.Of(deck, card), card - deck.Count, deck is not Deck<ClueAnswer>))
                        .ToArray()
            );

        Subject SubjectOf(Deck deck, int card)
        {
            // An answer such as CAMEL doesn't count as showing a camel's picture.
            if (deck is Deck<ClueAnswer>)
                return new();
            var name = deck.NameOf(card);
            if (!subjects.TryGetValue(name, out var subject))
                subjects[name] = subject = new();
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
        if (order.Kind is not ICardKind kind)
            return null;
        var deck = kind.DeckOf(order.Size);
        var row = rows[deck];
        var (chosen, least) = (-1, default(CardRank));
        for (var number = 0; number < row.Length; number++)
        {
            var rank = row[number].Rank(issue, month, isSpecial, greatDay);
            if ((chosen < 0 || rank.CompareTo(least) < 0) && kind.Suits(number, order.Size, demand) && kind.IsFor(number, order.Size, month, isSpecial))
                (chosen, least) = (number, rank);
        }
        if (chosen < 0)
            return null;
        var round = row[chosen].Shown;
        row[chosen].Show(issue, month, isSpecial, ++dealt);
        return new(deck, chosen, round, Spares(row, month, greatDay)) { StaysOnPage = greatDay is not null && row[chosen].KeptFor == greatDay };
    }

    /// <summary>Cards that can replace the dealt one, best first. These are cards last used half a round ago, which won't return for as long.
    /// Each is only preferred in every third month, as otherwise the easiest one would always be chosen.</summary>
    private static IEnumerable<int> Spares(Card[] row, int month, string? greatDay) =>
        Enumerable
            .Range(0, row.Length)
            .OrderBy(number => row[number].Last)
            .Index()
            .OrderBy(place => HolidayCalendar.Place(row[place.Item].KeptFor, greatDay, month))
            .ThenBy(place => Math.Abs(place.Index - row.Length / 2) + ((place.Item + month) % 3 == 0 ? 0 : row.Length / 3))
            .Select(static place => place.Item);

    /// <summary>Marks cards used before this class existed, so that they come last in the first round.</summary>
    public void Pass(Func<Deck, int, bool> wasShown, int month)
    {
        foreach (var (deck, row) in rows)
            for (var number = 0; number < row.Length; number++)
                if (wasShown(deck, number))
                    row[number].Pass(month, ++dealt);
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
        private int inMonths;
        private int inSpecials;
        private int lastMonth = -1000;

        public int Shown => inMonths + inSpecials;

        public int Last => last;

        public string? KeptFor => keptFor;

        public void Show(int issue, int month, bool isSpecial, int place)
        {
            if (Shown == 0)
                subject.Left--;
            subject.LastIssue = issue;
            if (isSpecial)
                inSpecials++;
            else
                inMonths++;
            lastMonth = month;
            Pass(month, place);
        }

        public void Pass(int month, int place) => (subject.LastMonth, last) = (month, place);

        public CardRank Rank(int issue, int month, bool isSpecial, string? greatDay)
        {
            var place = HolidayCalendar.Place(keptFor, greatDay, month);
            var isInIssue = subject.LastIssue == issue;
            var isRecent = rests && month - lastMonth <= Rest;
            if (place == 0 && (isInIssue || isRecent))
                place = 2;
            return new(
                place,
                isInIssue,
                isRecent,
                isSpecial ? inSpecials : inMonths,
                Shown,
                Math.Clamp(subject.LastMonth + Rest - month, 0, Rest),
                Math.Min(subject.Left, MostLeft),
                last
            );
        }
    }

    /// <summary>The order in which cards are dealt, the lowest rank first. Each criterion only decides if all previous ones are equal.</summary>
    /// <param name="Place">0 for a card that is reserved for this holiday, 2 for one that should wait for another day, otherwise 1.</param>
    /// <param name="IsInIssue">Whether this issue already has its subject.</param>
    /// <param name="IsRecent">Whether the card itself was used in the last months.</param>
    /// <param name="ShownInSeries">How often it was used in this series of issues, monthly or special.</param>
    /// <param name="Shown">How often it was used in all.</param>
    /// <param name="Early">The number of months that its subject should still wait.</param>
    /// <param name="Left">The number of the subject's unused cards. Most come first, as otherwise they would all remain for the end.</param>
    /// <param name="Last">Its place in the order of use.</param>
    private readonly record struct CardRank(int Place, bool IsInIssue, bool IsRecent, int ShownInSeries, int Shown, int Early, int Left, int Last)
        : IComparable<CardRank>
    {
        public int CompareTo(CardRank other)
        {
            var order = Place.CompareTo(other.Place);
            if (order == 0)
                order = IsInIssue.CompareTo(other.IsInIssue);
            if (order == 0)
                order = IsRecent.CompareTo(other.IsRecent);
            if (order == 0)
                order = ShownInSeries.CompareTo(other.ShownInSeries);
            if (order == 0)
                order = Shown.CompareTo(other.Shown);
            if (order == 0)
                order = Early.CompareTo(other.Early);
            if (order == 0)
                order = other.Left.CompareTo(Left);
            return order == 0 ? Last.CompareTo(other.Last) : order;
        }
    }
}
