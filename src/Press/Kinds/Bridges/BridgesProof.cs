using Gridwise.Rules.Bridges;

namespace Gridwise.Press.Kinds.Bridges;

/// <summary>Solves a board as a reader does, by what the numbers force. What it builds is certain, so a board it fills has one solution.</summary>
internal static class BridgesProof
{
    /// <summary>How often a reader looks through the whole board, each time building all that is forced, until it is solved; 0 when that never happens.</summary>
    public static int Rounds(BridgeBoard board)
    {
        Span<int> spare = stackalloc int[board.Map.Islands], forced = stackalloc int[board.Map.Lanes];
        for (var rounds = 0; ; rounds++)
        {
            var open = false;
            for (var island = 0; island < spare.Length; island++)
            {
                spare[island] = board.Spare(island);
                open |= board.Remaining(island) > 0;
            }
            if (!open) return rounds;

            var any = false;
            for (var lane = 0; lane < forced.Length; lane++)
            {
                var room = board.Room(lane);
                forced[lane] = room == 0 ? 0 : room - Math.Min(spare[board.Map[lane].Near], spare[board.Map[lane].Far]);
                any |= forced[lane] > 0;
            }
            if (!any) return 0;
            for (var lane = 0; lane < forced.Length; lane++)
                if (forced[lane] > 0) board.Add(lane, forced[lane]);
        }
    }
}
