using Gridwise.Press.Kinds;
using Gridwise.Rules;

namespace Gridwise.Press.Composer;

/// <summary>Deals the kinds of puzzle like cards from a deck, so that all appear equally often, and each page has a mix of categories.</summary>
internal sealed class KindDeck(IReadOnlyList<PrintedKind> kinds, SeededRandom random)
{
    /// <summary>The number of cards from the top among which a suitable one may be taken early.</summary>
    private const int Reach = 9;

    /// <summary>The number of pages without a kind after which it is overdue.</summary>
    private const int LongestRest = 3;

    /// <summary>The number of published pages without a kind after which it must be newer than they are.</summary>
    private const int LongestAbsence = 14;

    private readonly List<PrintedKind> cards = [];
    private readonly PrintedKind[][] categories =
    [
        .. kinds.GroupBy(kind => kind.Facts.Category).OrderBy(category => category.Key).Select(category => Mixed(category, random)),
    ];
    private readonly Dictionary<(PrintedKind, double), int> dealtAt = [];
    private readonly Dictionary<PrintedKind, int> lastPage = [];
    private int page;

    public void NextPage() => page++;

    /// <summary>Updates the deck after a page whose kinds weren't chosen here.</summary>
    public void Pass(IEnumerable<PuzzleType> onPage)
    {
        page++;
        if (cards.Count < kinds.Count)
            Mix();
        foreach (var kind in kinds.Where(kind => onPage.Contains(kind.Type)))
        {
            lastPage[kind] = page;
            cards.Remove(kind);
        }
        // A newer kind has gathered cards during these pages, and would be on most of the next ones.
        cards.RemoveAll(kind => page - lastPage.GetValueOrDefault(kind) > LongestAbsence);
    }

    /// <summary>Chooses the next kind for a tile of this shape that isn't on the page yet. If there is none, the conditions are relaxed.</summary>
    /// <param name="demand">How hard the page is meant to be.
    /// Each kind appears at every level, so that people who only read on Sundays also see all of them.</param>
    /// <param name="category">A category that the page still needs.</param>
    public PrintedKind Deal(TileShapes shape, IReadOnlyCollection<PrintedKind> onPage, double demand, PuzzleCategory? category = null)
    {
        if (cards.Count < kinds.Count)
            Mix();
        var fitting = Enumerable
            .Range(0, cards.Count)
            .Where(at => cards[at].Facts.Miniatures.HasFlag(shape) && !onPage.Contains(cards[at]) && (category is null || cards[at].Facts.Category == category))
            .ToList();
        // First take overdue kinds, starting with the one that has been away longest.
        var card = fitting
            .Where(at => page - lastPage.GetValueOrDefault(cards[at]) >= LongestRest)
            .OrderBy(at => lastPage.GetValueOrDefault(cards[at]))
            .FirstOrDefault(-1);
        if (card < 0)
            card = fitting
                .Where(static at => at < Reach)
                .OrderBy(at => dealtAt.GetValueOrDefault((cards[at], demand)))
                .ThenBy(static at => at)
                .FirstOrDefault(-1);
        if (card < 0)
            card = fitting.FirstOrDefault(-1);
        if (card < 0)
            card = cards.FindIndex(kind => kind.Facts.Miniatures.HasFlag(shape) && !onPage.Contains(kind));
        if (card < 0)
            card = cards.FindIndex(kind => !onPage.Contains(kind));
        if (card < 0)
            card = 0;
        var dealt = cards[card];
        cards.RemoveAt(card);
        lastPage[dealt] = page;
        dealtAt[(dealt, demand)] = dealtAt.GetValueOrDefault((dealt, demand)) + 1;
        return dealt;
    }

    /// <summary>Adds all kinds to the bottom of the deck again.</summary>
    private void Mix()
    {
        // Distribute each category evenly, with its own random offset.
        var places = new List<(double Place, PrintedKind Kind)>(kinds.Count);
        foreach (var category in categories)
        {
            MixNearby(category);
            var start = random.NextDouble();
            for (var i = 0; i < category.Length; i++)
                places.Add(((i + start) / category.Length, category[i]));
        }
        cards.AddRange(places.OrderBy(place => place.Place).Select(place => place.Kind));
    }

    /// <summary>Only shuffles neighbouring cards, so that no kind is away for long.</summary>
    private void MixNearby(PrintedKind[] category)
    {
        const int near = 3;
        for (var start = random.Next(near); start < category.Length; start += near)
            random.Mix(category.AsSpan(start, Math.Min(near, category.Length - start)));
    }

    private static PrintedKind[] Mixed(IEnumerable<PrintedKind> category, SeededRandom random)
    {
        var kinds = category.ToArray();
        random.Mix<PrintedKind>(kinds);
        return kinds;
    }
}
