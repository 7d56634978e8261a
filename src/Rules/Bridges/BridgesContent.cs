namespace Gridwise.Rules.Bridges;

/// <summary>Reads and writes the stored puzzle: an unused byte, the number of islands, and for each its position and its bridges in the solution.</summary>
public static class BridgesContent
{
    /// <summary>The maximum size of the board.</summary>
    public const int LargestWidth = 10;
    public const int LargestHeight = 14;

    private const int Header = 2;

    /// <summary>Reads the islands and the number of bridges in each lane. False if they don't fit a board of this size.</summary>
    public static bool TryRead(ReadOnlySpan<byte> stored, int width, int height, out IslandMap map, out byte[] solution)
    {
        (map, solution) = (new([]), []);
        if (width is < 1 or > LargestWidth || height is < 1 or > LargestHeight)
            return false;
        if (stored.Length < Header || stored.Length < Header + 2 * stored[1])
            return false;
        var islands = new (byte X, byte Y)[stored[1]];
        var bridges = new byte[islands.Length];
        for (var island = 0; island < islands.Length; island++)
        {
            var place = stored[Header + 2 * island];
            islands[island] = ((byte)(place >> 4), (byte)(place & 15));
            bridges[island] = stored[Header + 2 * island + 1];
            if (islands[island].X >= width || islands[island].Y >= height)
                return false;
        }
        if (islands.Distinct().Count() < islands.Length)
            return false;
        map = new(islands);
        return TryReadBridges(bridges, map, out solution);
    }

    public static byte[] Write(IslandMap map, ReadOnlySpan<byte> solution)
    {
        var stored = new byte[Header + 2 * map.Islands];
        stored[1] = (byte)map.Islands;
        var bridges = WriteBridges(map, solution);
        for (var island = 0; island < map.Islands; island++)
        {
            var (x, y) = map.Place(island);
            stored[Header + 2 * island] = (byte)(x << 4 | y);
            stored[Header + 2 * island + 1] = bridges[island];
        }
        return stored;
    }

    /// <summary>Converts bridges to the format of saves: one byte per island, with two bits for each side, north first.</summary>
    public static byte[] WriteBridges(IslandMap map, ReadOnlySpan<byte> onLanes)
    {
        var bytes = new byte[map.Islands];
        for (var island = 0; island < bytes.Length; island++)
        for (var side = Side.North; side <= Side.West; side++)
            if (map.LaneOf(island, side) is var lane and >= 0)
                bytes[island] |= (byte)(onLanes[lane] << Shift(side));
        return bytes;
    }

    /// <summary>Reads the number of bridges in each lane. False if the bytes of two islands contradict each other, or if bridges lead nowhere,
    /// cross each other or are too many.</summary>
    public static bool TryReadBridges(ReadOnlySpan<byte> bytes, IslandMap map, out byte[] onLanes)
    {
        onLanes = new byte[map.Lanes];
        if (bytes.Length < map.Islands)
            return false;
        for (var lane = 0; lane < onLanes.Length; lane++)
        {
            var side = map[lane].Upright ? Side.South : Side.East;
            onLanes[lane] = (byte)(bytes[map[lane].Near] >> Shift(side) & 3);
            if (onLanes[lane] > BridgeBoard.Most)
                return false;
            foreach (var other in map.Crossing(lane))
                if (onLanes[lane] > 0 && onLanes[other] > 0)
                    return false;
        }
        return WriteBridges(map, onLanes).AsSpan().SequenceEqual(bytes[..map.Islands]);
    }

    private static int Shift(Side side) => 6 - 2 * (int)side;
}
