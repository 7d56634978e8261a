using Gridwise.Rules;
using Gridwise.Rules.Bridges;

namespace Gridwise.Press.Kinds.Bridges;

/// <summary>Solves a board as a reader does, by what the numbers force. What it builds is certain, so a board it fills has one solution.</summary>
internal static class BridgesProof
{
    /// <summary>How much a reader looks at until the board is solved, and how often counting led no further; an effort of 0 when he doesn't get to the end.</summary>
    /// <param name="withGroups">Whether he may use that all islands hang together.</param>
    public static (double Effort, int Groups) Solve(BridgeBoard board, bool withGroups)
    {
        // How many more bridges each island could take than it lacks, and each lane could take at all.
        var map = board.Map;
        Span<int> spare = stackalloc int[map.Islands], room = stackalloc int[map.Lanes];
        for (var (effort, groups) = (0.0, 0); ;)
        {
            var open = 0;
            for (var island = 0; island < spare.Length; island++)
            {
                spare[island] = -board.Remaining(island);
                open += spare[island] < 0 ? 1 : 0;
            }
            if (open == 0) return (effort, groups);
            for (var lane = 0; lane < room.Length; lane++)
            {
                room[lane] = board.Room(lane);
                if (room[lane] == 0) continue;
                var (near, far, _) = map[lane];
                spare[near] += room[lane];
                spare[far] += room[lane];
            }

            var found = 0;
            for (var lane = 0; lane < room.Length; lane++)
            {
                if (room[lane] == 0) continue;
                var (near, far, _) = map[lane];
                var forced = room[lane] - Math.Min(spare[near], spare[far]);
                if (forced <= 0) continue;
                board.Add(lane, forced);
                found++;
            }
            if (found == 0)
            {
                if (!withGroups || !JoinGroups(board)) return (0, groups);
                // Everything was looked at in vain, and once more with groups in mind.
                effort += 2 * open;
                groups++;
                continue;
            }
            effort += Looks.ToFind(found, open);
        }
    }

    private static bool JoinGroups(BridgeBoard board)
    {
        var groups = new IslandGroups(board);
        for (var lane = 0; lane < board.Map.Lanes; lane++)
        {
            if (groups.Forced(lane) is not (> 0 and var forced)) continue;
            board.Add(lane, forced);
            return true;
        }
        return false;
    }
}
