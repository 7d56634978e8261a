using Gridwise.Press.Kinds;
using Gridwise.Rules;

namespace Gridwise.Press.Composer;

/// <summary>Lays out page after page of one issue: picks the puzzles and puts each on a tile that suits it, with no like ones side by side.</summary>
internal sealed class PageDesk(IReadOnlyList<PrintedKind> kinds, IReadOnlyList<PageTemplate> templates, SeededRandom random)
{
    private readonly KindDeck deck = new(kinds, random);
    private readonly List<PageTemplate> nextTemplates = [];
    private PrintedKind? lastLead;

    /// <param name="demand">How demanding the page is meant to be, 0 to 1; larger boards are chosen with it.</param>
    /// <param name="sizes">The sizes of a kind that may be used.</param>
    /// <param name="given">Puzzles that the page holds in any case.</param>
    public (IReadOnlyList<PageTile> Tiles, IReadOnlyList<PageSlot> Slots) LayOut(double demand, Func<PrintedKind, IReadOnlyList<PrintedSize>> sizes, params IReadOnlyList<PuzzleOrder> given)
    {
        deck.NextPage();
        var tiles = NextTemplate().Tiles;
        var places = tiles.Where(tile => tile is { IsSnippet: false, IsOffers: false }).ToArray();
        // The tiles that fewest kinds fill are thought of first.
        var onPage = given.Where(order => sizes(order.Kind).Contains(order.Size)).Select(order => order.Kind).ToList();
        var before = onPage.Count;
        foreach (var shape in places.Select(tile => tile.Usual.Shape).OrderDescending().Skip(given.Count)) onPage.Add(deck.Deal(shape, onPage, demand));
        PuzzleOrder[] orders = [.. given, .. onPage.Skip(before).GroupBy(kind => kind).SelectMany(group => Choose(group.Key, sizes(group.Key), group.Count(), demand))];
        Arrange(orders, places);
        lastLead = orders[Lead(places)].Kind;
        return (tiles, [.. places.Select((tile, i) => new PageSlot(tile, orders[i]))]);
    }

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

    private void Arrange(PuzzleOrder[] orders, PageTile[] places)
    {
        var neighbours = Neighbours(places);
        var best = orders.ToArray();
        var bestCost = double.MaxValue;
        for (var attempt = 0; attempt < 12 && bestCost > 0; attempt++)
        {
            random.Mix<PuzzleOrder>(orders);
            var cost = Settle(orders, places, neighbours);
            if (cost >= bestCost) continue;
            bestCost = cost;
            orders.CopyTo(best, 0);
        }
        best.CopyTo(orders, 0);
    }

    /// <summary>Swaps pairs as long as that makes the page better.</summary>
    private double Settle(PuzzleOrder[] orders, PageTile[] places, List<(int One, int Other, int Weight)> neighbours)
    {
        var cost = Cost(orders, places, neighbours);
        for (var better = true; better;)
        {
            better = false;
            for (var i = 0; i < orders.Length; i++)
            {
                for (var j = 0; j < i; j++)
                {
                    (orders[i], orders[j]) = (orders[j], orders[i]);
                    var swapped = Cost(orders, places, neighbours);
                    if (swapped < cost)
                    {
                        cost = swapped;
                        better = true;
                    }
                    else
                    {
                        (orders[i], orders[j]) = (orders[j], orders[i]);
                    }
                }
            }
        }
        return cost;
    }

    private double Cost(PuzzleOrder[] orders, PageTile[] places, List<(int One, int Other, int Weight)> neighbours)
    {
        var cost = 0.0;
        for (var i = 0; i < orders.Length; i++)
        {
            if (!orders[i].Kind.Facts.Miniatures.HasFlag(places[i].Usual.Shape)) cost += 500;
            if (!orders[i].Kind.Facts.Miniatures.HasFlag(places[i].Tall.Shape)) cost += 40;
            if (places[i].Usual.Shape == TileShapes.Big) cost += 6 * (1 - orders[i].Scale);
        }
        foreach (var (one, other, weight) in neighbours)
        {
            if (orders[one].Kind != orders[other].Kind) continue;
            cost += weight * (orders[one].Size.Class == orders[other].Size.Class ? 20 : 3);
        }
        if (kinds.Count > 1 && orders[Lead(places)].Kind == lastLead) cost += 10;
        return cost;
    }

    /// <summary>Pairs of tiles that touch; the usual grid counts more than the tall one.</summary>
    private static List<(int One, int Other, int Weight)> Neighbours(PageTile[] places)
    {
        var pairs = new List<(int, int, int)>();
        for (var i = 0; i < places.Length; i++)
        {
            for (var j = 0; j < i; j++)
            {
                var weight = (places[i].Usual.Touches(places[j].Usual) ? 4 : 0) + (places[i].Tall.Touches(places[j].Tall) ? 1 : 0);
                if (weight > 0) pairs.Add((i, j, weight));
            }
        }
        return pairs;
    }

    /// <summary>The largest tile, which catches the eye.</summary>
    private static int Lead(PageTile[] places)
    {
        var lead = 0;
        for (var i = 1; i < places.Length; i++)
        {
            if (places[i].Usual.Width * places[i].Usual.Height > places[lead].Usual.Width * places[lead].Usual.Height) lead = i;
        }
        return lead;
    }
}
