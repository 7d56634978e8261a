using Gridwise.Effort.Readers;
using Gridwise.Puzzles.Bridges;
using Gridwise.Rules.Bridges;

namespace Gridwise.Effort.Boards;

/// <summary>Converts Bridges. Each cell is a lane with up to two bridges.</summary>
internal static class BridgesRiddle
{
    public static Riddle Of(PuzzleData_Bridges model)
    {
        var (board, map) = (model.Board, model.Board.Map);
        int[] lanes = [.. Enumerable.Range(0, map.Lanes)];
        int[] solution = [.. lanes.Select(lane => board[lane] - model.BridgesWrong(lane))];
        // Existing bridges are correct, but there may be more.
        int[] start = [.. lanes.Select(lane => 7 & ~((1 << board[lane]) - 1))];
        List<Rule> rules =
        [
            .. Enumerable
                .Range(0, map.Islands)
                .Select(island => new Total([.. lanes.Where(lane => map[lane].Near == island || map[lane].Far == island)], board.Number(island), 0, false)),
        ];
        foreach (var lane in lanes)
        foreach (var other in map.Crossing(lane))
            if (other > lane)
                rules.Add(new Fits([lane, other], static bridges => bridges[0] == 0 || bridges[1] == 0));
        rules.Add(new OnePiece(map, lanes, [.. Enumerable.Range(0, map.Islands).Select(board.Number)]));
        return new Sheet(start, solution, rules);
    }

    /// <summary>All islands must be connected: a bridge must not complete a group that is cut off from the others.</summary>
    private sealed class OnePiece(IslandMap map, int[] lanes, int[] numbers) : Rule(lanes)
    {
        public override void Look(Span<int> marks)
        {
            for (var lane = 0; lane < marks.Length; lane++)
            {
                if (int.IsPow2(marks[lane]))
                    continue;
                for (var rest = marks[lane]; rest != 0; rest &= rest - 1)
                {
                    var before = marks[lane];
                    marks[lane] = rest & -rest;
                    var closes = Closes(marks, map[lane].Near) || Closes(marks, map[lane].Far);
                    marks[lane] = closes ? before & ~(rest & -rest) : before;
                }
            }
        }

        /// <summary>Whether all islands that can be reached from this one are complete, and at least one island can't be reached.</summary>
        private bool Closes(Span<int> marks, int island)
        {
            var reached = new bool[numbers.Length];
            var ahead = new Stack<int>([island]);
            reached[island] = true;
            var count = 1;
            while (ahead.TryPop(out var next))
            {
                var bridges = 0;
                for (var side = Side.North; side <= Side.West; side++)
                {
                    if (map.LaneOf(next, side) is not (>= 0 and var lane))
                        continue;
                    var sure = int.TrailingZeroCount(marks[lane]);
                    bridges += sure;
                    var other = map[lane].Near == next ? map[lane].Far : map[lane].Near;
                    if (sure == 0 || reached[other])
                        continue;
                    reached[other] = true;
                    count++;
                    ahead.Push(other);
                }
                if (bridges < numbers[next])
                    return false;
            }
            return count < numbers.Length;
        }
    }
}
