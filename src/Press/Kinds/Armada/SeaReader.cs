using Gridwise.Rules.Armada;

namespace Gridwise.Press.Kinds.Armada;

/// <summary>Solves a sea as a reader does. What it marks is certain, so a sea it completes has one solution.</summary>
/// <param name="countsFleet">Whether it also asks where the longest missing boat could lie.</param>
internal sealed class SeaReader(Chart chart, bool countsFleet)
{
    private readonly Sea sea = chart.Sea;

    /// <summary>How often it has looked through the whole sea.</summary>
    public int Rounds { get; private set; }

    /// <summary>How often only the fleet led on.</summary>
    public int FleetSteps { get; private set; }

    /// <summary>Marks all that can be known and gives how many cells stay open.</summary>
    public int Read()
    {
        while (LookThrough() || countsFleet && PlaceLongest()) { }
        var open = 0;
        foreach (var state in chart.Cells) open += state == aCellState.Blank ? 1 : 0;
        return open;
    }

    private bool LookThrough()
    {
        var found = false;
        for (var line = 0; line < sea.Numbers.Count; line++)
            found |= Take(ArmadaHint.FillLine(chart, line, false)) || Take(ArmadaHint.FillLine(chart, line, true));
        for (var cell = 0; cell < sea.Count; cell++)
        {
            if (chart.IsBoat(cell)) found |= Mark(ArmadaHint.WaterAround(chart, cell), false);
            else if (chart[cell] == aCellState.Blank && chart.BoatInto(cell) >= 0) found |= chart.Mark(cell, true);
        }
        if (found) Rounds++;
        return found;
    }

    private bool Take(ArmadaHint? step) => step is not null && Mark(step.Cells, step.Boat);

    private bool Mark(IEnumerable<int> cells, bool boat)
    {
        var found = false;
        foreach (var cell in cells) found |= chart.Mark(cell, boat);
        return found;
    }

    /// <summary>Looks where the longest missing boats could lie. With as many places as boats, all are taken; all places of a single boat may share some cells.</summary>
    private bool PlaceLongest()
    {
        var found = Boat.Find(chart.Cells, sea.Width);
        var missing = sea.Fleet.ToArray();
        foreach (var boat in found) missing[boat.Length]--;
        var length = Array.FindLastIndex(missing, static count => count > 0);
        if (length < 2) return false;

        var places = new List<Boat>();
        for (var cell = 0; cell < sea.Count; cell++)
            foreach (var place in new Boat[] { new(cell, length, false), new(cell, length, true) })
                if (!found.Contains(place) && Fits(place)) places.Add(place);
        bool marked;
        if (places.Count == missing[length])
        {
            marked = Mark(places.SelectMany(place => place.Cells(sea.Width)), true);
            marked |= Mark(places.SelectMany(place => Ends(place)), false);
        }
        else marked = missing[length] == 1 && Mark(places.Select(place => place.Cells(sea.Width)).Aggregate(static (common, cells) => common.Intersect(cells)), true);
        if (marked) FleetSteps++;
        return marked;
    }

    /// <summary>The cells before and behind a boat.</summary>
    private IEnumerable<int> Ends(Boat boat)
    {
        var (x, y) = boat.Upright ? (0, 1) : (1, 0);
        return new[] { sea.Beside(boat.First, -x, -y), sea.Beside(boat.First, x * boat.Length, y * boat.Length) }.Where(static cell => cell >= 0);
    }

    /// <summary>Whether a boat could lie here, by all that is seen.</summary>
    private bool Fits(Boat boat)
    {
        var (stepX, stepY) = boat.Upright ? (0, 1) : (1, 0);
        if (sea.Beside(boat.First, stepX * (boat.Length - 1), stepY * (boat.Length - 1)) < 0) return false;
        var blanks = 0;
        for (var place = -1; place <= boat.Length; place++)
        {
            for (var aside = -1; aside <= 1; aside++)
            {
                var cell = sea.Beside(boat.First, stepX * place + stepY * aside, stepY * place + stepX * aside);
                if (cell < 0) continue;
                if (aside != 0 || place < 0 || place == boat.Length)
                {
                    if (chart.IsBoat(cell)) return false;
                    continue;
                }
                if (chart[cell] == aCellState.Water || chart.IsLocked(cell) && chart[cell] != boat.ShapeAt(place)) return false;
                if (chart[cell] != aCellState.Blank) continue;
                blanks++;
                if (Missing(boat.Upright ? cell / sea.Width : sea.Height + cell % sea.Width) == 0) return false;
            }
        }
        return blanks <= Missing(boat.Upright ? sea.Height + boat.First % sea.Width : boat.First / sea.Width);
    }

    private int Missing(int line)
    {
        var missing = sea.Numbers[line];
        var (first, step, length) = sea.CellsOf(line);
        for (var place = 0; place < length; place++)
            if (chart.IsBoat(first + place * step)) missing--;
        return missing;
    }
}
