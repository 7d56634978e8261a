using Gridwise.Rules;
using Gridwise.Rules.Bridges;

namespace Gridwise.Press.Kinds.Bridges;

/// <summary>Generates islands, each at the end of a bridge from an existing one, so that all of them are connected.</summary>
internal sealed class IslandGrower(int width, int height, int wanted, SeededRandom random)
{
    private const int DrawsPerIsland = 10;

    /// <summary>The percentage of free lanes between existing islands that get a bridge, too.</summary>
    private const int Extra = 40;

    private readonly Ground[] cells = new Ground[width * height];
    private readonly List<int> islands = [];
    private readonly bool[] tried = new bool[4 * wanted];

    private enum Ground : byte
    {
        Water,
        HorizontalBridge,
        VerticalBridge,
        Island,
    }

    /// <summary>Generates islands all over the board, and the number of bridges in each lane. The parameter is the percentage of double bridges.</summary>
    public (IslandMap Map, byte[] Bridges) Grow(int doubled)
    {
        do
        {
            cells.AsSpan().Clear();
            islands.Clear();
            tried.AsSpan().Clear();
            Settle(random.Next(cells.Length));
            for (var draw = 0; draw < DrawsPerIsland * wanted && islands.Count < wanted; draw++)
            {
                var (island, side) = (random.Next(islands.Count), random.Next(4));
                // A side that was tried has its bridge, or will never have room for one.
                if (!tried[4 * island + side])
                    Sprout(islands[island], (Side)side);
                tried[4 * island + side] = true;
            }
        } while (!IsSpread());

        islands.Sort();
        var places = new (byte X, byte Y)[islands.Count];
        for (var island = 0; island < places.Length; island++)
            places[island] = ((byte)(islands[island] % width), (byte)(islands[island] / width));
        var map = new IslandMap(places);
        var bridges = new byte[map.Lanes];
        for (var lane = 0; lane < bridges.Length; lane++)
        {
            var (near, _, isUpright) = map[lane];
            if (isUpright ? cells[islands[near] + width] == Ground.VerticalBridge : cells[islands[near] + 1] == Ground.HorizontalBridge)
                bridges[lane] = 1;
        }
        for (var lane = 0; lane < bridges.Length; lane++)
        {
            if (bridges[lane] == 0 && (random.Next(100) >= Extra || IsCrossed(lane)))
                continue;
            bridges[lane] = (byte)(random.Next(100) < doubled ? 2 : 1);
        }
        return (map, bridges);

        bool IsCrossed(int lane)
        {
            foreach (var other in map.Crossing(lane))
                if (bridges[other] > 0)
                    return true;
            return false;
        }
    }

    /// <summary>Builds a bridge from an island across open water to a new island.
    /// The new one may also lie on an existing bridge, which it then splits.</summary>
    private void Sprout(int island, Side side)
    {
        var (x, y) = (island % width, island / width);
        var (step, room) = side switch
        {
            Side.North => (-width, y),
            Side.East => (1, width - 1 - x),
            Side.South => (width, height - 1 - y),
            _ => (-1, x),
        };
        Span<int> ends = stackalloc int[BridgesContent.LargestHeight];
        var count = 0;
        for (var end = island + step; room > 0 && cells[end] != Ground.Island; end += step, room--)
        {
            if (!IsBesideIsland(end))
                ends[count++] = end;
            if (cells[end] != Ground.Water)
                break;
        }
        if (count == 0)
            return;
        var chosen = ends[random.Next(count)];
        for (var cell = island + step; cell != chosen; cell += step)
            cells[cell] = side is Side.North or Side.South ? Ground.VerticalBridge : Ground.HorizontalBridge;
        Settle(chosen);
    }

    private void Settle(int island)
    {
        islands.Add(island);
        cells[island] = Ground.Island;
    }

    /// <summary>Whether the cell is next to an island. A bridge between the two would be invisible.</summary>
    private bool IsBesideIsland(int cell) =>
        cell % width > 0 && cells[cell - 1] == Ground.Island
        || cell % width < width - 1 && cells[cell + 1] == Ground.Island
        || cell >= width && cells[cell - width] == Ground.Island
        || cell < cells.Length - width && cells[cell + width] == Ground.Island;

    /// <summary>Whether there are islands on all four edges, with at most two empty rows or columns in a row.</summary>
    private bool IsSpread()
    {
        int rows = 0;
        int columns = 0;
        foreach (var island in islands)
        {
            rows |= 1 << island / width;
            columns |= 1 << island % width;
        }
        return Covers(rows, height) && Covers(columns, width);

        static bool Covers(int used, int count) => (used & 1) != 0 && used >> count - 1 != 0 && ((used | used << 1 | used << 2) + 1 & (1 << count) - 1) == 0;
    }
}
