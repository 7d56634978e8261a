using Gridwise.Rules.Bridges;

namespace Gridwise.Press.Kinds.Bridges;

/// <summary>Solves a board as a reader does, by what the numbers force. What it builds is certain, so a board it fills has one solution.</summary>
internal static class BridgesProof
{
    /// <summary>How often a reader looks through the whole board, each time building all that is forced, until it is solved; 0 when that never happens.</summary>
    public static int Rounds(BridgeBoard board)
    {
        // How many more bridges each island could take than it lacks, and each lane could take at all.
        Span<int> spare = stackalloc int[board.Map.Islands], room = stackalloc int[board.Map.Lanes];
        for (var rounds = 0; ; rounds++)
        {
            var open = false;
            for (var island = 0; island < spare.Length; island++)
            {
                spare[island] = -board.Remaining(island);
                open |= spare[island] < 0;
            }
            if (!open) return rounds;
            for (var lane = 0; lane < room.Length; lane++)
            {
                room[lane] = board.Room(lane);
                spare[board.Map[lane].Near] += room[lane];
                spare[board.Map[lane].Far] += room[lane];
            }

            var any = false;
            for (var lane = 0; lane < room.Length; lane++)
            {
                var forced = room[lane] - Math.Min(spare[board.Map[lane].Near], spare[board.Map[lane].Far]);
                if (forced <= 0) continue;
                board.Add(lane, forced);
                any = true;
            }
            if (!any) return 0;
        }
    }
}
