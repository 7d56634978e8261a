using Gridwise.Rules;
using Gridwise.Rules.Bridges;

namespace Gridwise.Press.Kinds.Bridges;

/// <summary>Solves a board by logic, as a player would. It only builds bridges that are forced, so a board that it completes has a unique solution.</summary>
internal static class BridgesProof
{
    /// <summary>The effort that the solution takes, and how often counting alone got stuck. The effort is 0 if the board can't be solved this way.</summary>
    /// <param name="withGroups">Whether it may use the rule that all islands have to be connected.</param>
    public static (double Effort, int Groups) Solve(BridgeBoard board, bool withGroups)
    {
        // For each island, how many more bridges it could take than it needs; for each lane, how many more it has room for.
        var map = board.Map;
        Span<int> spare = stackalloc int[map.Islands];
        Span<int> room = stackalloc int[map.Lanes];
        for (var (effort, groups) = (0.0, 0); ; )
        {
            var open = Count(board, spare, room);
            if (open == 0)
                return (effort, groups);
            var found = BuildForced(board, spare, room);
            if (found == 0)
            {
                if (!withGroups || !JoinGroups(board))
                    return (0, groups);
                // Counting has found nothing, so everything is checked again for groups of islands.
                effort += 2 * open;
                groups++;
                continue;
            }
            effort += SolvingEffort.ToFind(found, open);
        }
    }

    /// <summary>Fills both lists, and returns how many islands still need bridges.</summary>
    private static int Count(BridgeBoard board, Span<int> spare, Span<int> room)
    {
        var open = 0;
        for (var island = 0; island < spare.Length; island++)
        {
            spare[island] = -board.Remaining(island);
            open += spare[island] < 0 ? 1 : 0;
        }
        if (open == 0)
            return 0;
        for (var lane = 0; lane < room.Length; lane++)
        {
            room[lane] = board.Room(lane);
            var (near, far, _) = board.Map[lane];
            spare[near] += room[lane];
            spare[far] += room[lane];
        }
        return open;
    }

    /// <summary>Builds the bridges that an island can't do without, and returns in how many lanes there were any.</summary>
    private static int BuildForced(BridgeBoard board, Span<int> spare, Span<int> room)
    {
        var found = 0;
        for (var lane = 0; lane < room.Length; lane++)
        {
            var (near, far, _) = board.Map[lane];
            if (room[lane] <= spare[near] && room[lane] <= spare[far])
                continue;
            board.Add(lane, room[lane] - Math.Min(spare[near], spare[far]));
            found++;
        }
        return found;
    }

    private static bool JoinGroups(BridgeBoard board)
    {
        var groups = new IslandGroups(board);
        for (var lane = 0; lane < board.Map.Lanes; lane++)
        {
            if (groups.Forced(lane) is not (> 0 and var forced))
                continue;
            board.Add(lane, forced);
            return true;
        }
        return false;
    }
}
