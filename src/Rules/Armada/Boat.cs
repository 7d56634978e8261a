namespace Gridwise.Rules.Armada;

/// <summary>A complete boat. The first cell is its left or upper end.</summary>
public readonly record struct Boat(int First, int Length, bool Upright)
{
    /// <summary>The boat's cells on a board of this width.</summary>
    public IEnumerable<int> Cells(int width)
    {
        for (var place = 0; place < Length; place++)
            yield return First + place * (Upright ? width : 1);
    }

    /// <summary>The shape of one of its cells, counted from the first.</summary>
    public aCellState ShapeAt(int place) =>
        (Upright, place == 0, place == Length - 1) switch
        {
            (_, true, true) => aCellState.Buoy_Single,
            (false, true, _) => aCellState.Boat_Left,
            (false, _, true) => aCellState.Boat_Right,
            (false, _, _) => aCellState.Boat_MiddleH,
            (true, true, _) => aCellState.Boat_Top,
            (true, _, true) => aCellState.Boat_Bottom,
            _ => aCellState.Boat_MiddleV,
        };

    /// <summary>Finds all boats with two visible ends, the horizontal ones first. Ignores runs that are longer than any boat.</summary>
    public static List<Boat> Find(ReadOnlySpan<aCellState> cells, int width)
    {
        var boats = new List<Boat>();
        for (var cell = 0; cell < cells.Length; cell++)
        {
            if (cells[cell] == aCellState.Buoy_Single)
                boats.Add(new(cell, 1, false));
            else if (cells[cell] == aCellState.Boat_Left)
                Follow(cells[..(cell - cell % width + width)], cell, 1, aCellState.Boat_MiddleH, aCellState.Boat_Right);
        }
        for (var cell = 0; cell < cells.Length; cell++)
            if (cells[cell] == aCellState.Boat_Top)
                Follow(cells, cell, width, aCellState.Boat_MiddleV, aCellState.Boat_Bottom);
        return boats;

        void Follow(ReadOnlySpan<aCellState> within, int first, int step, aCellState middle, aCellState end)
        {
            var (length, cell) = (2, first + step);
            for (; cell < within.Length && within[cell] == middle; cell += step)
                length++;
            if (cell < within.Length && within[cell] == end && length <= ArmadaContent.LongestBoat)
                boats.Add(new(first, length, step > 1));
        }
    }
}
