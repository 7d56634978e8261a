using Gridwise.Press.Kinds;
using Gridwise.Press.Words;

namespace Gridwise.Press.Composer;

/// <summary>The stocks as the magazine goes through them: whatever an issue shows goes to the end of its row, and comes again once all others that suit have been seen.</summary>
internal sealed class StockRows
{
    /// <summary>Two drawings of one thing lie so many months apart, where others are left.</summary>
    private const int Rest = 5;

    private const int MostLeft = 15;

    private readonly Dictionary<Deck, Card[]> rows;
    private int dealt;

    public StockRows(IEnumerable<PrintedKind> kinds)
    {
        var subjects = new Dictionary<string, Subject>(StringComparer.OrdinalIgnoreCase);
        rows = kinds.OfType<ICardKind>().SelectMany(static kind => ((PrintedKind)kind).Sizes, static (kind, size) => kind.DeckOf(size)).Distinct()
            .ToDictionary(static deck => deck, deck => Enumerable.Range(0, deck.Count).Select(card => new Card(SubjectOf(deck, card), GreatDays.Of(deck, card), card - deck.Count)).ToArray());

        Subject SubjectOf(Deck deck, int card)
        {
            // The word CAMEL keeps no picture of one away.
            if (deck is Deck<ClueAnswer>) return new();
            var name = deck.NameOf(card);
            if (!subjects.TryGetValue(name, out var subject)) subjects[name] = subject = new();
            subject.Left++;
            return subject;
        }
    }

    /// <summary>Takes what has rested longest among the cards that suit a puzzle; null for a kind that shows none.</summary>
    /// <param name="issue">The issue's id.</param>
    /// <param name="month">Counts the months.</param>
    /// <param name="greatDay">The great day on which the puzzle is printed, if it is one.</param>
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

    /// <summary>Cards that can replace the dealt one, best first: those shown about half a round ago, which won't come again for as long. Each is preferred in every third month only, so that it isn't always the easiest.</summary>
    private static IEnumerable<int> Spares(Card[] row, int month, string? greatDay) =>
        Enumerable.Range(0, row.Length).OrderBy(number => row[number].Last).Index()
            .OrderBy(place => GreatDays.Place(row[place.Item].KeptFor, greatDay, month))
            .ThenBy(place => Math.Abs(place.Index - row.Length / 2) + ((place.Item + month) % 3 == 0 ? 0 : row.Length / 3)).Select(static place => place.Item);

    /// <summary>Notes what was shown before there were these rows: it comes last in the first round.</summary>
    public void Pass(Func<Deck, int, bool> wasShown, int month)
    {
        foreach (var (deck, row) in rows)
            for (var number = 0; number < row.Length; number++)
                if (wasShown(deck, number)) row[number].Pass(month, ++dealt);
    }

    /// <summary>When any drawing of it was shown last.</summary>
    private sealed class Subject
    {
        public int LastMonth { get; set; } = -1000;

        public int LastIssue { get; set; }

        /// <summary>How many drawings of it nobody has seen yet.</summary>
        public int Left { get; set; }
    }

    /// <param name="keptFor">The great day that it waits for, if any.</param>
    /// <param name="last">Its place in the row: that of the last showing, and before all those its place in the stock.</param>
    private sealed class Card(Subject subject, string? keptFor, int last)
    {
        private int inMonths, inSpecials;

        public int Shown => inMonths + inSpecials;

        public int Last => last;

        public string? KeptFor => keptFor;

        public void Show(int issue, int month, bool isSpecial, int place)
        {
            if (Shown == 0) subject.Left--;
            subject.LastIssue = issue;
            if (isSpecial) inSpecials++;
            else inMonths++;
            Pass(month, place);
        }

        public void Pass(int month, int place) => (subject.LastMonth, last) = (month, place);

        /// <summary>How long it can wait: the lowest rank comes next. These decide, each where all before it are equal:
        /// whether it is kept for this great day, or for another one; whether this issue has its subject already, as nobody wants a second camel;
        /// how often this row of issues showed it; how often it was shown at all; whether its subject has rested;
        /// how many drawings of the subject nobody has seen yet, of which the most come first, or they would stand together at the end; how long it has waited.</summary>
        public long Rank(int issue, int month, bool isSpecial, string? greatDay)
        {
            var place = GreatDays.Place(keptFor, greatDay, month);
            if (place == 0 && subject.LastIssue == issue) place = 2;
            var early = Math.Clamp(subject.LastMonth + Rest - month, 0, Rest);
            return ((((((long)place << 1 | (subject.LastIssue == issue ? 1u : 0)) << 8 | (uint)(isSpecial ? inSpecials : inMonths)) << 8 | (uint)Shown) << 8 | (uint)early) << 4 | (uint)(MostLeft - Math.Min(subject.Left, MostLeft))) << 32 | (uint)(last + (1 << 30));
        }
    }
}
