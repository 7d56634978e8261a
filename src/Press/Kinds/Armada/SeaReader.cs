using Gridwise.Rules.Armada;

namespace Gridwise.Press.Kinds.Armada;

/// <summary>Solves a board by logic, as a player would. It only marks what is certain, so a board that it completes has a unique solution.</summary>
/// <param name="countsFleet">Whether it may also look for places for the longest missing boats.</param>
internal sealed class SeaReader(ArmadaMarks chart, bool countsFleet)
{
    private readonly ArmadaSolution sea = chart.Sea;

    /// <summary>How many passes over the board have found something.</summary>
    public int Rounds { get; private set; }

    /// <summary>How often only the fleet led any further.</summary>
    public int FleetSteps { get; private set; }

    /// <summary>Marks everything that can be deduced, and returns how many cells stay open.</summary>
    public int Read()
    {
        while (LookThrough() || countsFleet && PlaceLongest()) { }
        var open = 0;
        foreach (var state in chart.Cells)
            open += state == aCellState.Blank ? 1 : 0;
        return open;
    }

    private bool LookThrough()
    {
        var found = false;
        for (var line = 0; line < sea.Numbers.Count; line++)
            found |= Take(ArmadaHint.FillLine(chart, line, false)) || Take(ArmadaHint.FillLine(chart, line, true));
        for (var cell = 0; cell < sea.Count; cell++)
        {
            if (chart.IsBoat(cell))
                found |= Mark(ArmadaHint.WaterAround(chart, cell), false);
            else if (chart[cell] == aCellState.Blank && chart.BoatInto(cell) >= 0)
                found |= chart.Mark(cell, true);
        }
        if (found)
            Rounds++;
        return found;
    }

    private bool Take(ArmadaHint? step) => step is not null && Mark(step.Cells, step.Boat);

    private bool Mark(IEnumerable<int> cells, bool boat)
    {
        var found = false;
        foreach (var cell in cells)
            found |= chart.Mark(cell, boat);
        return found;
    }

    /// <summary>Looks for places for the longest missing boats.
    /// If there are only as many places as boats, it fills them all; if one boat is missing, it fills the cells that all of its places share.</summary>
    private bool PlaceLongest()
    {
        var found = Boat.Find(chart.Cells, sea.Width);
        var missing = sea.Fleet.ToArray();
        foreach (var boat in found)
            missing[boat.Length]--;
        var length = Array.FindLastIndex(missing, static count => count > 0);
        if (length < 2)
            return false;

        var places = new List<Boat>();
        for (var cell = 0; cell < sea.Count; cell++)
            foreach (var place in new Boat[] { new(cell, length, false), new(cell, length, true) })
                if (!found.Contains(place) && Fits(place))
                    places.Add(place);
        bool marked;
        if (places.Count == missing[length])
        {
            marked = Mark(places.SelectMany(place => place.Cells(sea.Width)), true);
            marked |= Mark(places.SelectMany(place => Ends(place)), false);
        }
        else
            marked =
                missing[length] == 1 && Mark(places.Select(place => place.Cells(sea.Width)).Aggregate(static (common, cells) => common.Intersect(cells)), true);
        if (marked)
            FleetSteps++;
        return marked;
    }

    /// <summary>The cells at both ends of a boat.</summary>
    private IEnumerable<int> Ends(Boat boat)
    {
        var (x, y) = boat.Upright ? (0, 1) : (1, 0);
        return new[] { sea.Beside(boat.First, -x, -y), sea.Beside(boat.First, x * boat.Length, y * boat.Length) }.Where(static cell => cell >= 0);
    }

    /// <summary>Whether a boat could lie here, as far as is known.</summary>
    private bool Fits(Boat boat)
    {
        var (stepX, stepY) = boat.Upright ? (0, 1) : (1, 0);
        if (sea.Beside(boat.First, stepX * (boat.Length - 1), stepY * (boat.Length - 1)) < 0)
            return false;
        var blanks = 0;
        for (var place = -1; place <= boat.Length; place++)
        {
            for (var aside = -1; aside <= 1; aside++)
            {
                var cell = sea.Beside(boat.First, stepX * place + stepY * aside, stepY * place + stepX * aside);
                if (cell < 0)
                    continue;
                if (aside != 0 || place < 0 || place == boat.Length)
                {
                    if (chart.IsBoat(cell))
                        return false;
                    continue;
                }
                if (chart[cell] == aCellState.Water || chart.IsLocked(cell) && chart[cell] != boat.ShapeAt(place))
                    return false;
                if (chart[cell] != aCellState.Blank)
                    continue;
                blanks++;
                if (Missing(boat.Upright ? cell / sea.Width : sea.Height + cell % sea.Width) == 0)
                    return false;
            }
        }
        return blanks <= Missing(boat.Upright ? sea.Height + boat.First % sea.Width : boat.First / sea.Width);
    }

    private int Missing(int line)
    {
        var missing = sea.Numbers[line];
        var (first, step, length) = sea.CellsOf(line);
        for (var place = 0; place < length; place++)
            if (chart.IsBoat(first + place * step))
                missing--;
        return missing;
    }
}
