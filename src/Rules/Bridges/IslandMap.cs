namespace Gridwise.Rules.Bridges;

/// <summary>The positions of the islands, and the lanes for bridges: one between any two islands that are next to each other in a row or column.</summary>
public sealed class IslandMap
{
    private const int Sides = 4;
    private const int NoLane = -1;
    private const int MostRows = 16;
    private const int RowLength = 16;

    private readonly (byte X, byte Y)[] islands;
    private readonly Lane[] lanes;
    private readonly short[] lanesOfIslands;

    // The crossing lanes of all lanes in one list, and for each lane, where its part of the list starts.
    private readonly short[] crossings;
    private readonly short[] firstCrossings;

    public IslandMap(ReadOnlySpan<(byte X, byte Y)> islands)
    {
        this.islands = islands.ToArray();
        lanesOfIslands = new short[Sides * islands.Length];
        lanesOfIslands.AsSpan().Fill(NoLane);

        Span<int> order = stackalloc int[islands.Length];
        for (var island = 0; island < order.Length; island++)
            order[island] = islands[island].Y << 16 | islands[island].X << 8 | island;
        order.Sort();

        // The last island found in each row and column, scanning from the upper left.
        Span<int> inRow = stackalloc int[MostRows];
        Span<int> inColumn = stackalloc int[RowLength];
        inRow.Fill(-1);
        inColumn.Fill(-1);
        var found = new Lane[2 * islands.Length];
        var count = 0;
        foreach (var place in order)
        {
            var (x, y, island) = (place >> 8 & 15, place >> 16, place & 255);
            if (inRow[y] >= 0)
                Join(inRow[y], island, Side.East);
            if (inColumn[x] >= 0)
                Join(inColumn[x], island, Side.South);
            inRow[y] = inColumn[x] = island;
        }
        lanes = found[..count];
        (crossings, firstCrossings) = Crossings();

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

    /// <summary>The lane on one side of an island, or -1.</summary>
    public int LaneOf(int island, Side side) => lanesOfIslands[Sides * island + (int)side];

    /// <summary>Whether a lane passes over a cell without an island.</summary>
    public bool LeadsOver(int lane, int x, int y)
    {
        var (near, far) = (islands[lanes[lane].Near], islands[lanes[lane].Far]);
        return lanes[lane].Upright ? x == near.X && near.Y < y && y < far.Y : y == near.Y && near.X < x && x < far.X;
    }

    /// <summary>The lanes that cross this one. Two crossing lanes can't both have bridges.</summary>
    public ReadOnlySpan<short> Crossing(int lane) => crossings.AsSpan(firstCrossings[lane]..firstCrossings[lane + 1]);

    private (short[] Crossings, short[] First) Crossings()
    {
        // The lanes over each cell: first the horizontal one, then the vertical one.
        Span<short> over = stackalloc short[2 * MostRows * RowLength];
        Span<short> met = stackalloc short[over.Length];
        over.Fill(NoLane);
        for (var lane = 0; lane < lanes.Length; lane++)
        {
            var (from, to, step) = Cells(lane);
            for (var cell = from + step; cell < to; cell += step)
                over[2 * cell + (lanes[lane].Upright ? 1 : 0)] = (short)lane;
        }
        var (count, first) = (0, new short[lanes.Length + 1]);
        for (var lane = 0; lane < lanes.Length; lane++)
        {
            var (from, to, step) = Cells(lane);
            for (var cell = from + step; cell < to; cell += step)
                if (over[2 * cell + (lanes[lane].Upright ? 0 : 1)] is var other and >= 0)
                    met[count++] = other;
            first[lane + 1] = (short)count;
        }
        return (met[..count].ToArray(), first);
    }

    private (int From, int To, int Step) Cells(int lane)
    {
        var (near, far) = (islands[lanes[lane].Near], islands[lanes[lane].Far]);
        return (near.Y * RowLength + near.X, far.Y * RowLength + far.X, lanes[lane].Upright ? RowLength : 1);
    }
}

/// <summary>A straight line between two islands where bridges can be built.</summary>
/// <param name="Near">The island at the western or northern end.</param>
/// <param name="Upright">Whether the lane is vertical.</param>
public readonly record struct Lane(byte Near, byte Far, bool Upright);
