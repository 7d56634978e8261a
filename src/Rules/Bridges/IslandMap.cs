namespace Gridwise.Rules.Bridges;

/// <summary>Where islands lie, and the lanes on which bridges can join them: one between any two that see each other along a row or a column.</summary>
public sealed class IslandMap
{
    private const int Sides = 4, NoLane = -1;

    private readonly (byte X, byte Y)[] islands;
    private readonly Lane[] lanes;
    private readonly short[] lanesOfIslands;

    public IslandMap(ReadOnlySpan<(byte X, byte Y)> islands)
    {
        this.islands = islands.ToArray();
        lanesOfIslands = new short[Sides * islands.Length];
        lanesOfIslands.AsSpan().Fill(NoLane);

        Span<int> order = stackalloc int[islands.Length];
        for (var island = 0; island < order.Length; island++) order[island] = islands[island].Y << 16 | islands[island].X << 8 | island;
        order.Sort();

        // The island that was met last in each row and column, on the way from the upper left.
        Span<int> inRow = stackalloc int[16], inColumn = stackalloc int[16];
        inRow.Fill(-1);
        inColumn.Fill(-1);
        var found = new Lane[2 * islands.Length];
        var count = 0;
        foreach (var place in order)
        {
            var (x, y, island) = (place >> 8 & 15, place >> 16, place & 255);
            if (inRow[y] >= 0) Join(inRow[y], island, Side.East);
            if (inColumn[x] >= 0) Join(inColumn[x], island, Side.South);
            inRow[y] = inColumn[x] = island;
        }
        lanes = found[..count];

        void Join(int near, int far, Side side)
        {
            lanesOfIslands[Sides * near + (int)side] = lanesOfIslands[Sides * far + ((int)side + 2) % Sides] = (short)count;
            found[count++] = new((byte)near, (byte)far, side == Side.South);
        }
    }

    public int Islands => islands.Length;

    public int Lanes => lanes.Length;

    public (byte X, byte Y) Place(int island) => islands[island];

    public Lane this[int lane] => lanes[lane];

    /// <summary>The lane that leaves an island on a side, or -1.</summary>
    public int LaneOf(int island, Side side) => lanesOfIslands[Sides * island + (int)side];

    /// <summary>Whether a lane runs over a cell of water.</summary>
    public bool LeadsOver(int lane, int x, int y)
    {
        var (near, far) = (islands[lanes[lane].Near], islands[lanes[lane].Far]);
        return lanes[lane].Upright ? x == near.X && near.Y < y && y < far.Y : y == near.Y && near.X < x && x < far.X;
    }

    /// <summary>Whether bridges on both lanes would cross each other.</summary>
    public bool Cross(int lane, int other)
    {
        if (lanes[lane].Upright == lanes[other].Upright) return false;
        var (upright, level) = lanes[lane].Upright ? (lane, other) : (other, lane);
        var (x, y) = (islands[lanes[upright].Near].X, islands[lanes[level].Near].Y);
        return LeadsOver(upright, x, y) && LeadsOver(level, x, y);
    }
}

/// <summary>A way between two islands.</summary>
/// <param name="Near">The island at its western or northern end.</param>
/// <param name="Upright">Whether it runs from north to south.</param>
public readonly record struct Lane(byte Near, byte Far, bool Upright);
