namespace Gridwise.Rules.Bridges;

/// <summary>Finds the next bridges. First by counting: an island may need all bridges that are possible for it, or all but one.
/// Otherwise by the rule that all islands have to be connected.</summary>
public static class BridgesHint
{
    private static readonly Side[] sides = [Side.North, Side.South, Side.East, Side.West];

    /// <summary>Finds a lane, and the number of bridges to add to it. False if every island has its bridges.</summary>
    /// <param name="solution">The number of bridges in each lane, for boards where nothing can be deduced.</param>
    public static bool TryFind(BridgeBoard board, ReadOnlySpan<byte> solution, Random random, out int lane, out int amount) =>
        CountExact(board, out lane, out amount)
        || CountOneLess(board, out lane, out amount)
        || JoinGroups(board, solution, out lane, out amount)
        || TakeFromSolution(board, solution, random, out lane, out amount);

    /// <summary>Builds bridges of the solution until there are this many. The same puzzle and seed always give the same ones.</summary>
    public static void Reveal(BridgeBoard board, ReadOnlySpan<byte> solution, int count, int seed)
    {
        var random = new SeededRandom(seed);
        while (board.Count < count && TryFind(board, solution, random, out var lane, out var amount))
            board.Add(lane, amount);
    }

    private static bool CountExact(BridgeBoard board, out int lane, out int amount)
    {
        for (var island = 0; island < board.Map.Islands; island++)
            if (board.Remaining(island) > 0 && board.Spare(island) == 0 && FindRoom(board, island, 1, out lane, out amount))
                return true;
        (lane, amount) = (-1, 0);
        return false;
    }

    /// <summary>If an island could take only one bridge more than it needs, each neighbour with room for two bridges gets at least one.</summary>
    private static bool CountOneLess(BridgeBoard board, out int lane, out int amount)
    {
        amount = 1;
        for (var island = 0; island < board.Map.Islands; island++)
            if (board.Remaining(island) > 0 && board.Spare(island) == 1 && FindRoom(board, island, BridgeBoard.Most, out lane, out _))
                return true;
        lane = -1;
        return false;
    }

    private static bool FindRoom(BridgeBoard board, int island, int least, out int lane, out int room)
    {
        for (var side = Side.North; side <= Side.West; side++)
        {
            lane = board.Map.LaneOf(island, side);
            if (lane < 0)
                continue;
            room = board.Room(lane);
            if (room >= least)
                return true;
        }
        (lane, room) = (-1, 0);
        return false;
    }

    /// <summary>Only accepts bridges that are in the solution, as the player's mistakes can make wrong ones seem necessary.</summary>
    private static bool JoinGroups(BridgeBoard board, ReadOnlySpan<byte> solution, out int lane, out int amount)
    {
        var groups = new IslandGroups(board);
        for (lane = 0; lane < solution.Length; lane++)
        {
            amount = groups.Forced(lane);
            if (amount > 0 && board[lane] + amount <= solution[lane])
                return true;
        }
        (lane, amount) = (-1, 0);
        return false;
    }

    private static bool TakeFromSolution(BridgeBoard board, ReadOnlySpan<byte> solution, Random random, out int lane, out int amount)
    {
        (lane, amount) = (-1, 0);
        var unfinished = Enumerable.Range(0, board.Map.Islands).Where(island => board.Remaining(island) > 0).ToArray();
        if (unfinished.Length == 0)
            return false;
        var chosen = unfinished[random.Next(unfinished.Length)];
        foreach (var side in sides)
        {
            lane = board.Map.LaneOf(chosen, side);
            if (lane < 0)
                continue;
            amount = solution[lane] - board[lane];
            if (amount > 0)
                return true;
        }
        return false;
    }
}
