namespace Gridwise.Rules.Bridges;

/// <summary>The groups of islands that are already connected. In the end, all islands have to form one group, so no smaller group may be completed.
/// This helps where counting finds nothing more.</summary>
public sealed class IslandGroups
{
    private readonly BridgeBoard board;

    /// <summary>The group of each island, identified by one of its islands.</summary>
    private readonly int[] groups;

    // For each group: the number of its islands, the number of those that still need bridges, and the number of lanes that lead out of it.
    private readonly int[] size;
    private readonly int[] open;
    private readonly int[] exits;

    // For each lane, the number of bridges that are possible without isolating a group; for each island, how many more than it needs.
    private readonly int[] room;
    private readonly int[] spare;

    public IslandGroups(BridgeBoard board)
    {
        this.board = board;
        var map = board.Map;
        groups = new int[map.Islands];
        size = new int[map.Islands];
        open = new int[map.Islands];
        exits = new int[map.Islands];
        spare = new int[map.Islands];
        room = new int[map.Lanes];
        for (var island = 0; island < groups.Length; island++)
            groups[island] = island;
        for (var lane = 0; lane < map.Lanes; lane++)
            if (board[lane] > 0 && groups[map[lane].Near] != groups[map[lane].Far])
                groups.AsSpan().Replace(groups[map[lane].Far], groups[map[lane].Near]);
        for (var island = 0; island < groups.Length; island++)
        {
            size[groups[island]]++;
            if (board.Remaining(island) > 0)
                open[groups[island]]++;
            spare[island] = -board.Remaining(island);
        }
        for (var lane = 0; lane < room.Length; lane++)
        {
            var (near, far) = (map[lane].Near, map[lane].Far);
            room[lane] = board.Room(lane) - (Closes(near, far, board.Room(lane)) ? 1 : 0);
            spare[near] += room[lane];
            spare[far] += room[lane];
            if (room[lane] == 0 || groups[near] == groups[far])
                continue;
            exits[groups[near]]++;
            exits[groups[far]]++;
        }
    }

    /// <summary>The islands of the smallest group. Empty if all islands are connected.</summary>
    public IEnumerable<int> CutOff()
    {
        var smallest = groups.Distinct().MinBy(group => size[group]);
        return size[smallest] == groups.Length ? [] : Enumerable.Range(0, groups.Length).Where(island => groups[island] == smallest);
    }

    /// <summary>How many more bridges a lane must get.</summary>
    public int Forced(int lane)
    {
        if (room[lane] == 0)
            return 0;
        var (near, far) = (board.Map[lane].Near, board.Map[lane].Far);
        var isOnlyWay = groups[near] != groups[far] && (exits[groups[near]] == 1 || exits[groups[far]] == 1);
        return Math.Max(room[lane] - Math.Min(spare[near], spare[far]), isOnlyWay ? 1 : 0);
    }

    /// <summary>Whether this many bridges would complete a group that doesn't include all islands.</summary>
    private bool Closes(int near, int far, int bridges)
    {
        if (bridges == 0 || board.Remaining(near) != bridges || board.Remaining(far) != bridges)
            return false;
        var (one, other) = (groups[near], groups[far]);
        return one == other ? open[one] == 2 && size[one] < groups.Length : open[one] + open[other] == 2 && size[one] + size[other] < groups.Length;
    }
}
