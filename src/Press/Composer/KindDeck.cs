using Gridwise.Press.Kinds;
using Gridwise.Rules;

namespace Gridwise.Press.Composer;

/// <summary>Deals the kinds of puzzle like cards, so that all turn up equally often and each page gets a mix of categories.</summary>
internal sealed class KindDeck(IReadOnlyList<PrintedKind> kinds, SeededRandom random)
{
    private readonly Queue<PrintedKind> cards = [];

    public PrintedKind Deal()
    {
        if (cards.Count == 0) Mix();
        return cards.Dequeue();
    }

    private void Mix()
    {
        // Each category is spread evenly over the deck, from a start of its own.
        var places = new List<(double Place, PrintedKind Kind)>(kinds.Count);
        foreach (var category in kinds.GroupBy(kind => kind.Facts.Category).OrderBy(category => category.Key))
        {
            var members = category.ToArray();
            random.Mix<PrintedKind>(members);
            var start = random.NextDouble();
            for (var i = 0; i < members.Length; i++) places.Add(((i + start) / members.Length, members[i]));
        }
        foreach (var (_, kind) in places.OrderBy(place => place.Place)) cards.Enqueue(kind);
    }
}
