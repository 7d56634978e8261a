namespace Gridwise.Rules.Bridges;

/// <summary>The bridges that have been built, and how many more the rules allow.</summary>
public sealed class BridgeBoard
{
    /// <summary>The maximum number of bridges between two islands.</summary>
    public const int Most = 2;

    private readonly byte[] numbers;
    private readonly byte[] bridges;
    private readonly sbyte[] open;
    private readonly sbyte[] crossing;

    /// <param name="solution">The number of bridges in each lane of the solution, from which the islands' numbers are calculated.
    /// The board itself starts empty.</param>
    public BridgeBoard(IslandMap map, ReadOnlySpan<byte> solution)
    {
        Map = map;
        (numbers, open) = (new byte[map.Islands], new sbyte[map.Islands]);
        (bridges, crossing) = (new byte[map.Lanes], new sbyte[map.Lanes]);
        Reset(solution);
    }

    /// <summary>Removes all bridges, and calculates the islands' numbers from another solution.</summary>
    public void Reset(ReadOnlySpan<byte> solution)
    {
        numbers.AsSpan().Clear();
        for (var lane = 0; lane < solution.Length; lane++)
        {
            numbers[Map[lane].Near] += solution[lane];
            numbers[Map[lane].Far] += solution[lane];
        }
        Place([]);
    }

    public IslandMap Map { get; }

    /// <summary>The number of bridges in a lane.</summary>
    public int this[int lane] => bridges[lane];

    /// <summary>The number of bridges in each lane.</summary>
    public ReadOnlySpan<byte> Bridges => bridges;

    /// <summary>The total number of bridges. A double bridge counts as two.</summary>
    public int Count { get; private set; }

    /// <summary>The number of bridges that an island needs.</summary>
    public int Number(int island) => numbers[island];

    /// <summary>The number of bridges that an island still needs. Negative if it has too many.</summary>
    public int Remaining(int island) => open[island];

    /// <summary>Whether every island has exactly the bridges that it needs.</summary>
    public bool IsFull => open.AsSpan().IndexOfAnyExcept((sbyte)0) < 0;

    /// <summary>Whether a bridge crosses a lane.</summary>
    public bool IsCrossed(int lane) => crossing[lane] > 0;

    /// <summary>Replaces all bridges by these.</summary>
    public void Place(ReadOnlySpan<byte> onLanes)
    {
        Count = 0;
        bridges.AsSpan().Clear();
        crossing.AsSpan().Clear();
        for (var island = 0; island < open.Length; island++)
            open[island] = (sbyte)numbers[island];
        for (var lane = 0; lane < onLanes.Length; lane++)
            if (onLanes[lane] > 0)
                Add(lane, onLanes[lane]);
    }

    /// <summary>Adds bridges to a lane or removes them, without checking the rules.</summary>
    public void Add(int lane, int change)
    {
        var stood = bridges[lane] > 0;
        Count += change;
        bridges[lane] = (byte)(bridges[lane] + change);
        open[Map[lane].Near] -= (sbyte)change;
        open[Map[lane].Far] -= (sbyte)change;
        var stands = bridges[lane] > 0;
        if (stood == stands)
            return;
        foreach (var other in Map.Crossing(lane))
            crossing[other] += (sbyte)(stands ? 1 : -1);
    }

    /// <summary>How many more bridges the rules allow in a lane.</summary>
    public int Room(int lane)
    {
        if (crossing[lane] > 0)
            return 0;
        var (near, far, _) = Map[lane];
        return Math.Max(0, Math.Min(Most - bridges[lane], Math.Min(open[near], open[far])));
    }

    /// <summary>How many more bridges an island could take than it needs. If 0, all possible bridges have to be built.</summary>
    public int Spare(int island)
    {
        var room = -open[island];
        for (var side = Side.North; side <= Side.West; side++)
            if (Map.LaneOf(island, side) is var lane and >= 0)
                room += Room(lane);
        return room;
    }
}
