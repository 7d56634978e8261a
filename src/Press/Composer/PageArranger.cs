using Gridwise.Press.Kinds;
using Gridwise.Rules;

namespace Gridwise.Press.Composer;

/// <summary>Places the puzzles of a page on suitable tiles, so that no two of the same kind are next to each other.
/// It uses local search with random restarts.</summary>
internal sealed class PageArranger(SeededRandom random, PrintedKind? lastLead)
{
    /// <summary>Returns the page with each puzzle on its tile.</summary>
    /// <param name="lastLead">The kind on the largest tile of the previous page. Afterwards, that of this page.</param>
    public static PagePlan Arrange(DealtPage page, ref PrintedKind? lastLead)
    {
        var (tiles, places, puzzles) = (page.Template.Tiles, page.Template.Places, page.Puzzles.ToArray());
        new PageArranger(new(page.Id), lastLead).Arrange(puzzles, places);
        lastLead = puzzles[Lead(places)].Order.Kind;
        return new(
            page.Id,
            page.Number,
            page.Date,
            page.Demand,
            tiles,
            [.. places.Select((tile, place) => new PageSlot(tile, puzzles[place].Order, puzzles[place].Card))]
        );
    }

    private void Arrange(DealtPuzzle[] puzzles, IReadOnlyList<PageTile> places)
    {
        var neighbours = Neighbours(places);
        var best = puzzles.ToArray();
        var bestCost = double.MaxValue;
        for (var attempt = 0; attempt < 12 && bestCost > 0; attempt++)
        {
            random.Mix<DealtPuzzle>(puzzles);
            var cost = Settle(puzzles, places, neighbours);
            if (cost >= bestCost)
                continue;
            bestCost = cost;
            puzzles.CopyTo(best, 0);
        }
        best.CopyTo(puzzles, 0);
    }

    /// <summary>Swaps pairs of puzzles as long as that reduces the cost.</summary>
    private double Settle(DealtPuzzle[] puzzles, IReadOnlyList<PageTile> places, List<(int One, int Other, int Weight)> neighbours)
    {
        var cost = Cost(puzzles, places, neighbours);
        for (var better = true; better; )
        {
            better = false;
            for (var i = 0; i < puzzles.Length; i++)
            {
                for (var j = 0; j < i; j++)
                {
                    (puzzles[i], puzzles[j]) = (puzzles[j], puzzles[i]);
                    var swapped = Cost(puzzles, places, neighbours);
                    if (swapped < cost)
                    {
                        cost = swapped;
                        better = true;
                    }
                    else
                    {
                        (puzzles[i], puzzles[j]) = (puzzles[j], puzzles[i]);
                    }
                }
            }
        }
        return cost;
    }

    private double Cost(DealtPuzzle[] puzzles, IReadOnlyList<PageTile> places, List<(int One, int Other, int Weight)> neighbours)
    {
        var cost = 0.0;
        for (var i = 0; i < puzzles.Length; i++)
        {
            if (!puzzles[i].Order.Kind.Facts.Miniatures.HasFlag(places[i].Usual.Shape))
                cost += 500;
            if (!puzzles[i].Order.Kind.Facts.Miniatures.HasFlag(places[i].Tall.Shape))
                cost += 40;
            if (places[i].Usual.Shape == TileShapes.Big)
                cost += 6 * (1 - puzzles[i].Order.Scale);
        }
        foreach (var (one, other, weight) in neighbours)
        {
            if (puzzles[one].Order.Kind != puzzles[other].Order.Kind)
                continue;
            cost += weight * (puzzles[one].Order.Size.Class == puzzles[other].Order.Size.Class ? 20 : 3);
        }
        if (puzzles[Lead(places)].Order.Kind == lastLead)
            cost += 10;
        return cost;
    }

    /// <summary>All pairs of adjacent tiles. The weight is higher for the usual grid than for the tall one.</summary>
    private static List<(int One, int Other, int Weight)> Neighbours(IReadOnlyList<PageTile> places)
    {
        var pairs = new List<(int, int, int)>();
        for (var i = 0; i < places.Count; i++)
        {
            for (var j = 0; j < i; j++)
            {
                var weight = (places[i].Usual.Touches(places[j].Usual) ? 4 : 0) + (places[i].Tall.Touches(places[j].Tall) ? 1 : 0);
                if (weight > 0)
                    pairs.Add((i, j, weight));
            }
        }
        return pairs;
    }

    /// <summary>The index of the largest tile.</summary>
    private static int Lead(IReadOnlyList<PageTile> places)
    {
        var lead = 0;
        for (var i = 1; i < places.Count; i++)
        {
            if (places[i].Usual.Width * places[i].Usual.Height > places[lead].Usual.Width * places[lead].Usual.Height)
                lead = i;
        }
        return lead;
    }
}
