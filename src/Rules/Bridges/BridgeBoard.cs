namespace Gridwise.Rules.Bridges;

/// <summary>The bridges that stand between islands, and what the rules still allow.</summary>
public sealed class BridgeBoard
{
    /// <summary>More can't join the same two islands.</summary>
    public const int Most = 2;

    private readonly byte[] numbers, bridges;
    private readonly sbyte[] open, crossing;

    /// <param name="solution">The bridges of each lane that give the islands their numbers. None of them stands yet.</param>
    public BridgeBoard(IslandMap map, ReadOnlySpan<byte> solution)
    {
        Map = map;
        (numbers, open) = (new byte[map.Islands], new sbyte[map.Islands]);
        (bridges, crossing) = (new byte[map.Lanes], new sbyte[map.Lanes]);
        for (var lane = 0; lane < solution.Length; lane++)
        {
            numbers[map[lane].Near] += solution[lane];
            numbers[map[lane].Far] += solution[lane];
        }
        Place([]);
    }

    public IslandMap Map { get; }

    /// <summary>The bridges on a lane.</summary>
    public int this[int lane] => bridges[lane];

    /// <summary>The bridges on each lane.</summary>
    public ReadOnlySpan<byte> Bridges => bridges;

    /// <summary>How many bridges stand; a double one counts twice.</summary>
    public int Count { get; private set; }

    /// <summary>How many bridges an island wants.</summary>
    public int Number(int island) => numbers[island];

    /// <summary>The bridges an island still lacks; below 0 when it has too many.</summary>
    public int Remaining(int island) => open[island];

    /// <summary>Whether every island has as many bridges as it wants.</summary>
    public bool IsFull => open.AsSpan().IndexOfAnyExcept((sbyte)0) < 0;

    /// <summary>Whether a bridge lies across a lane.</summary>
    public bool IsCrossed(int lane) => crossing[lane] > 0;

    /// <summary>Puts these bridges on the lanes, in place of all that stood.</summary>
    public void Place(ReadOnlySpan<byte> onLanes)
    {
        Count = 0;
        bridges.AsSpan().Clear();
        crossing.AsSpan().Clear();
        for (var island = 0; island < open.Length; island++) open[island] = (sbyte)numbers[island];
        for (var lane = 0; lane < onLanes.Length; lane++)
            if (onLanes[lane] > 0) Add(lane, onLanes[lane]);
    }

    /// <summary>Adds bridges to a lane, or takes them away, whatever the rules say.</summary>
    public void Add(int lane, int change)
    {
        var stood = bridges[lane] > 0;
        Count += change;
        bridges[lane] = (byte)(bridges[lane] + change);
        open[Map[lane].Near] -= (sbyte)change;
        open[Map[lane].Far] -= (sbyte)change;
        var stands = bridges[lane] > 0;
        if (stood == stands) return;
        foreach (var other in Map.Crossing(lane)) crossing[other] += (sbyte)(stands ? 1 : -1);
    }

    /// <summary>How many more bridges the rules allow on a lane.</summary>
    public int Room(int lane)
    {
        if (crossing[lane] > 0) return 0;
        var (near, far, _) = Map[lane];
        return Math.Max(0, Math.Min(Most - bridges[lane], Math.Min(open[near], open[far])));
    }

    /// <summary>How many more bridges an island could take than it lacks. At 0 all of them must come.</summary>
    public int Spare(int island)
    {
        var room = -open[island];
        for (var side = Side.North; side <= Side.West; side++)
            if (Map.LaneOf(island, side) is var lane and >= 0) room += Room(lane);
        return room;
    }
}
