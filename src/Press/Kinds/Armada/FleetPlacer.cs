using Gridwise.Rules;
using Gridwise.Rules.Armada;

namespace Gridwise.Press.Kinds.Armada;

/// <summary>Places a fleet at random. Boats never touch each other.</summary>
internal static class FleetPlacer
{
    private static int[] FleetFor(int side) =>
        side switch
        {
            7 => [3, 3, 2, 2, 1, 1, 1],
            8 => [4, 3, 3, 2, 2, 1, 1, 1],
            _ => [4, 3, 3, 2, 2, 2, 1, 1, 1, 1],
        };

    public static aCellState[] Place(int side, SeededRandom random)
    {
        var fleet = FleetFor(side);
        while (true)
        {
            var cells = new aCellState[side * side];
            // The easiest difficulty reveals all cells along the edge, so at least half of the fleet's cells must lie further inside.
            if (fleet.All(length => PlaceBoat(cells, side, length, random)) && 2 * Inside(cells, side) >= fleet.Sum())
                return cells;
        }
    }

    private static bool PlaceBoat(aCellState[] cells, int side, int length, SeededRandom random)
    {
        var places = new List<Boat>();
        for (var cell = 0; cell < cells.Length; cell++)
        {
            if (IsFree(cells, side, cell, length, 1))
                places.Add(new(cell, length, false));
            if (length > 1 && IsFree(cells, side, cell, 1, length))
                places.Add(new(cell, length, true));
        }
        if (places.Count == 0)
            return false;
        var boat = places[random.Next(places.Count)];
        var place = 0;
        foreach (var cell in boat.Cells(side))
            cells[cell] = boat.ShapeAt(place++);
        return true;
    }

    /// <summary>Whether a rectangle lies on the board with only water in it and around it.</summary>
    private static bool IsFree(aCellState[] cells, int side, int cell, int width, int height)
    {
        var (x, y) = (cell % side, cell / side);
        if (x + width > side || y + height > side)
            return false;
        for (var row = Math.Max(0, y - 1); row < Math.Min(side, y + height + 1); row++)
        for (var column = Math.Max(0, x - 1); column < Math.Min(side, x + width + 1); column++)
            if (cells[row * side + column] != aCellState.Water)
                return false;
        return true;
    }

    private static int Inside(aCellState[] cells, int side) =>
        cells
            .Where((state, cell) => state != aCellState.Water && cell % side > 0 && cell % side < side - 1 && cell / side > 0 && cell / side < side - 1)
            .Count();
}
