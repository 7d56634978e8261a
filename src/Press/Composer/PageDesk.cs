using Gridwise.Press.Kinds;
using Gridwise.Rules;

namespace Gridwise.Press.Composer;

/// <summary>Picks the puzzles of page after page.</summary>
internal sealed class PageDesk(IReadOnlyList<PrintedKind> kinds, IReadOnlyList<PageTemplate> templates, SeededRandom random)
{
    private readonly KindDeck deck = new(kinds, random);
    private readonly List<PageTemplate> nextTemplates = [];
    private readonly bool hasPictures = kinds.Any(IsPicture);

    /// <summary>Notes a page that was laid out elsewhere.</summary>
    public void Pass(IEnumerable<PuzzleType> onPage) => deck.Pass(onPage);

    /// <param name="demand">How demanding the page is meant to be, 0 to 1; larger boards are chosen with it.</param>
    /// <param name="sizes">The sizes of a kind that may be used.</param>
    /// <param name="given">Puzzles that the page holds in any case.</param>
    public (PageTemplate Template, IReadOnlyList<PuzzleOrder> Orders) Deal(double demand, Func<PrintedKind, IReadOnlyList<PrintedSize>> sizes, params IReadOnlyList<PuzzleOrder> given)
    {
        deck.NextPage();
        var template = NextTemplate();
        // The tiles that fewest kinds fill are thought of first.
        TileShapes[] shapes = [.. template.Places.Select(static tile => tile.Usual.Shape).OrderDescending().Skip(given.Count)];
        var onPage = given.Where(order => sizes(order.Kind).Contains(order.Size)).Select(order => order.Kind).ToList();
        var before = onPage.Count;
        foreach (var (place, shape) in shapes.Index())
        {
            // No day goes without a picture.
            var lacksPicture = hasPictures && place == shapes.Length - 1 && !onPage.Exists(IsPicture);
            onPage.Add(deck.Deal(shape, onPage, demand, lacksPicture ? PuzzleCategory.Picture : null));
        }
        return (template, [.. given, .. onPage.Skip(before).GroupBy(kind => kind).SelectMany(group => Choose(group.Key, sizes(group.Key), group.Count(), demand))]);
    }

    private static bool IsPicture(PrintedKind kind) => kind.Facts.Category == PuzzleCategory.Picture;

    /// <summary>Every template once, in a new order, before any comes again.</summary>
    private PageTemplate NextTemplate()
    {
        if (nextTemplates.Count == 0)
        {
            var mixed = templates.ToArray();
            random.Mix<PageTemplate>(mixed);
            nextTemplates.AddRange(mixed);
        }
        var template = nextTemplates[^1];
        nextTemplates.RemoveAt(nextTemplates.Count - 1);
        return template;
    }

    /// <summary>Picks sizes for the puzzles of one kind: near the page's demand, yet not the same one over and over.</summary>
    private IEnumerable<PuzzleOrder> Choose(PrintedKind kind, IReadOnlyList<PrintedSize> sizes, int count, double demand)
    {
        var classes = sizes.GroupBy(size => size.Class).OrderBy(group => group.Average(size => size.Side)).Select(group => group.ToArray()).ToArray();
        var used = new int[classes.Length];
        for (var i = 0; i < count; i++)
        {
            // The real sizes come all week: it is the boards that grow harder.
            var wanted = (0.2 + 0.6 * demand) * (classes.Length - 1) + 1.2 * random.NextDouble() - 0.6;
            var pick = Enumerable.Range(0, classes.Length).MinBy(candidate => Math.Abs(candidate - wanted) + 0.9 * used[candidate]);
            used[pick]++;
            yield return new(kind, classes[pick][random.Next(classes[pick].Length)]);
        }
    }
}
