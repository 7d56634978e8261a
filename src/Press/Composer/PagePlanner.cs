using Gridwise.Press.Kinds;
using Gridwise.Rules;

namespace Gridwise.Press.Composer;

/// <summary>Chooses the puzzles of one page after the other.</summary>
internal sealed class PagePlanner(IReadOnlyList<PrintedKind> kinds, IReadOnlyList<PageTemplate> templates, SeededRandom random)
{
    private readonly KindDeck deck = new(kinds, random);
    private readonly List<PageTemplate> nextTemplates = [];
    private readonly bool hasPictures = kinds.Any(IsPicture);

    /// <summary>Updates the order of the kinds after a page that was planned elsewhere.</summary>
    public void Pass(IEnumerable<PuzzleType> onPage) => deck.Pass(onPage);

    /// <param name="demand">How hard the page is meant to be, from 0 to 1. Harder pages have larger boards.</param>
    /// <param name="sizes">Returns the sizes of a kind that may be used.</param>
    /// <param name="given">Puzzles that are always on the page.</param>
    public (PageTemplate Template, IReadOnlyList<PuzzleOrder> Orders) Deal(
        double demand,
        Func<PrintedKind, IReadOnlyList<PrintedSize>> sizes,
        params IReadOnlyList<PuzzleOrder> given
    )
    {
        deck.NextPage();
        var template = NextTemplate();
        // Start with the tiles that the fewest kinds can fill.
        TileShapes[] shapes = [.. template.Places.Select(static tile => tile.Usual.Shape).OrderDescending().Skip(given.Count)];
        var onPage = given.Where(order => sizes(order.Kind).Contains(order.Size)).Select(order => order.Kind).ToList();
        var before = onPage.Count;
        foreach (var (place, shape) in shapes.Index())
        {
            // Every page has at least one picture puzzle.
            var lacksPicture = hasPictures && place == shapes.Length - 1 && !onPage.Exists(IsPicture);
            onPage.Add(deck.Deal(shape, onPage, demand, lacksPicture ? PuzzleCategory.Picture : null));
        }
        return (
            template,
            [.. given, .. onPage.Skip(before).GroupBy(kind => kind).SelectMany(group => Choose(group.Key, sizes(group.Key), group.Count(), demand))]
        );
    }

    private static bool IsPicture(PrintedKind kind) => kind.Facts.Category == PuzzleCategory.Picture;

    /// <summary>Uses all templates once in random order before repeating any.</summary>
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

    /// <summary>Chooses sizes for the puzzles of one kind: suitable for how hard the page is, but with some variety.</summary>
    private IEnumerable<PuzzleOrder> Choose(PrintedKind kind, IReadOnlyList<PrintedSize> sizes, int count, double demand)
    {
        var classes = sizes.GroupBy(size => size.Class).OrderBy(group => group.Average(size => size.Side)).Select(group => group.ToArray()).ToArray();
        var used = new int[classes.Length];
        for (var i = 0; i < count; i++)
        {
            // Use larger sizes on easy days, too: the boards themselves get harder during the week.
            var wanted = (0.2 + 0.6 * demand) * (classes.Length - 1) + 1.2 * random.NextDouble() - 0.6;
            var pick = Enumerable.Range(0, classes.Length).MinBy(candidate => Math.Abs(candidate - wanted) + 0.9 * used[candidate]);
            used[pick]++;
            yield return new(kind, classes[pick][random.Next(classes[pick].Length)]);
        }
    }
}
