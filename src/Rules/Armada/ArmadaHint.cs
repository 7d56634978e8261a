namespace Gridwise.Rules.Armada;

/// <summary>The next logical step on a board, deduced from the numbers and the visible boats.</summary>
/// <param name="Cells">The cells to mark, in the order in which they are shown.</param>
/// <param name="Boat">Whether the cells are boat cells. Otherwise, they are water.</param>
/// <param name="FromSolution">Whether the step comes from the solution, because none could be deduced.</param>
/// <param name="AroundBoat">Whether the cells are the water around a boat.</param>
public sealed record ArmadaHint(IReadOnlyList<int> Cells, bool Boat, bool FromSolution = false, bool AroundBoat = false)
{
    // The eight neighbours of a cell, clockwise from the upper left.
    private static readonly (int X, int Y)[] around = [(-1, -1), (0, -1), (1, -1), (1, 0), (1, 1), (0, 1), (-1, 1), (-1, 0)];

    /// <summary>Finds the next step on a board without mistakes. Null if all cells are marked.</summary>
    public static ArmadaHint? Find(ArmadaMarks chart) => FindByReason(chart) ?? TakeFromSolution(chart);

    /// <summary>Finds the next step that can be deduced. Null if there is none.</summary>
    public static ArmadaHint? FindByReason(ArmadaMarks chart)
    {
        var sea = chart.Sea;
        var lines = sea.Numbers.Count;
        for (var line = 0; line < lines; line++)
            if (FillLine(chart, line, false) is { } water)
                return water;
        for (var cell = 0; cell < sea.Count; cell++)
            if (chart.IsBoat(cell) && WaterAround(chart, cell) is { Count: > 0 } water)
                return new(water, false, AroundBoat: true);
        for (var cell = 0; cell < sea.Count; cell++)
            if (chart[cell] == aCellState.Blank && chart.BoatInto(cell) >= 0)
                return new([cell], true);
        // For boats, the columns are checked first.
        for (var line = 0; line < lines; line++)
            if (FillLine(chart, (line + sea.Height) % lines, true) is { } boats)
                return boats;
        return null;
    }

    /// <summary>Fills a line's blank cells: with water if it has all its boat cells, or with boats if it needs all blank cells.</summary>
    public static ArmadaHint? FillLine(ArmadaMarks chart, int line, bool boat)
    {
        var (first, step, length) = chart.Sea.CellsOf(line);
        var (blank, missing) = (0, chart.Sea.Numbers[line]);
        for (var (cell, end) = (first, first + step * length); cell != end; cell += step)
        {
            if (chart[cell] == aCellState.Blank)
                blank++;
            else if (chart.IsBoat(cell))
                missing--;
        }
        return blank > 0 && missing == (boat ? blank : 0)
            ? new([.. Enumerable.Range(1, length).Select(place => first + step * (length - place)).Where(cell => chart[cell] == aCellState.Blank)], boat)
            : null;
    }

    /// <summary>The cells around a boat cell that must be water, as boats never touch, not even diagonally.
    /// A cell into which the boat may continue isn't included.</summary>
    public static List<int> WaterAround(ArmadaMarks chart, int cell)
    {
        var water = new List<int>();
        foreach (var (x, y) in around)
        {
            var isWater = (x, y) switch
            {
                (0, -1) => chart[cell] == aCellState.Boat_Top || chart.IsBoatHorizontal(cell),
                (0, 1) => chart[cell] == aCellState.Boat_Bottom || chart.IsBoatHorizontal(cell),
                (-1, 0) => chart[cell] == aCellState.Boat_Left || chart.IsBoatVertical(cell),
                (1, 0) => chart[cell] == aCellState.Boat_Right || chart.IsBoatVertical(cell),
                _ => true,
            };
            if (isWater && chart.Sea.Beside(cell, x, y) is var beside and >= 0 && chart[beside] == aCellState.Blank)
                water.Add(beside);
        }
        return water;
    }

    private static ArmadaHint? TakeFromSolution(ArmadaMarks chart)
    {
        var open = Enumerable.Range(0, chart.Sea.Count).Where(cell => chart[cell] == aCellState.Blank).ToArray();
        var boat = Array.FindIndex(open, chart.Sea.IsBoat);
        return open.Length == 0 ? null
            : boat >= 0 ? new([open[boat]], true, true)
            : new(open, false, true);
    }
}
