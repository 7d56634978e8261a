using Gridwise.Press.Kinds;
using Gridwise.Rules;

namespace Gridwise.Press.Composer;

/// <summary>Deals the kinds of puzzle like cards, so that all turn up equally often and each page gets a mix of categories.</summary>
internal sealed class KindDeck(IReadOnlyList<PrintedKind> kinds, SeededRandom random)
{
    /// <summary>How far down a card may be drawn from before its turn.</summary>
    private const int Reach = 9;

    /// <summary>After so many pages without it, a kind is due.</summary>
    private const int LongestRest = 3;

    private readonly List<PrintedKind> cards = [];
    private readonly PrintedKind[][] categories = [.. kinds.GroupBy(kind => kind.Facts.Category).OrderBy(category => category.Key).Select(category => Mixed(category, random))];
    private readonly Dictionary<(PrintedKind, double), int> dealtAt = [];
    private readonly Dictionary<PrintedKind, int> lastPage = [];
    private int page;

    public void NextPage() => page++;

    /// <summary>Notes a page whose kinds were not dealt here.</summary>
    public void Pass(IEnumerable<PuzzleType> onPage)
    {
        page++;
        if (cards.Count < kinds.Count) Mix();
        foreach (var kind in kinds.Where(kind => onPage.Contains(kind.Type)))
        {
            lastPage[kind] = page;
            cards.Remove(kind);
        }
    }

    /// <summary>The next kind that fills a tile of this shape and isn't on the page yet. Where there are too few kinds, one that falls short of this.</summary>
    /// <param name="demand">How demanding the page is. Each kind turns up at every demand, so that those who come on Sundays alone see all of them, too.</param>
    /// <param name="category">What the page still lacks.</param>
    public PrintedKind Deal(TileShapes shape, IReadOnlyCollection<PrintedKind> onPage, double demand, PuzzleCategory? category = null)
    {
        if (cards.Count < kinds.Count) Mix();
        var fitting = Enumerable.Range(0, cards.Count).Where(at => cards[at].Facts.Miniatures.HasFlag(shape) && !onPage.Contains(cards[at]) && (category is null || cards[at].Facts.Category == category)).ToList();
        // Kinds that are overdue come first, the longest away before the others.
        var card = fitting.Where(at => page - lastPage.GetValueOrDefault(cards[at]) >= LongestRest).OrderBy(at => lastPage.GetValueOrDefault(cards[at])).FirstOrDefault(-1);
        if (card < 0) card = fitting.Where(static at => at < Reach).OrderBy(at => dealtAt.GetValueOrDefault((cards[at], demand))).ThenBy(static at => at).FirstOrDefault(-1);
        if (card < 0) card = cards.FindIndex(kind => kind.Facts.Miniatures.HasFlag(shape) && !onPage.Contains(kind));
        if (card < 0) card = cards.FindIndex(kind => !onPage.Contains(kind));
        if (card < 0) card = 0;
        var dealt = cards[card];
        cards.RemoveAt(card);
        lastPage[dealt] = page;
        dealtAt[(dealt, demand)] = dealtAt.GetValueOrDefault((dealt, demand)) + 1;
        return dealt;
    }

    /// <summary>Lays all kinds once more below the others.</summary>
    private void Mix()
    {
        // Each category is spread evenly over the deck, from a start of its own.
        var places = new List<(double Place, PrintedKind Kind)>(kinds.Count);
        foreach (var category in categories)
        {
            MixNearby(category);
            var start = random.NextDouble();
            for (var i = 0; i < category.Length; i++) places.Add(((i + start) / category.Length, category[i]));
        }
        cards.AddRange(places.OrderBy(place => place.Place).Select(place => place.Kind));
    }

    /// <summary>Changes the order so little that no kind is long in coming back.</summary>
    private void MixNearby(PrintedKind[] category)
    {
        const int near = 3;
        for (var start = random.Next(near); start < category.Length; start += near) random.Mix(category.AsSpan(start, Math.Min(near, category.Length - start)));
    }

    private static PrintedKind[] Mixed(IEnumerable<PrintedKind> category, SeededRandom random)
    {
        var kinds = category.ToArray();
        random.Mix<PrintedKind>(kinds);
        return kinds;
    }
}
