using System.Numerics;

namespace Gridwise.Press.Kinds.Circuit;

internal sealed partial class WireSearch
{
    private enum Edge : byte
    {
        Unknown,
        Joined,
        Apart,
    }

    /// <summary>The state of a search: the possible colors of each cell, and which neighbours are connected.
    /// Operations return false on a contradiction.</summary>
    private sealed class Board
    {
        // The neighbours of each cell, with the number of the edge between them.
        private readonly (int Cell, int Edge)[][] near;
        private readonly int[] needs;

        // One of the two bulbs of each color.
        private readonly int[] starts;

        private readonly ushort[] colors;
        private readonly Edge[] edges;

        // For a cell at the end of a wire, the cell at its other end.
        private readonly int[] otherEnd;
        private readonly Queue<int> changed = new();

        public Board(int side, int[] bulbs)
        {
            near = [.. bulbs.Select((_, cell) => Neighbours(cell, side, bulbs.Length).ToArray())];
            needs = [.. bulbs.Select(static color => color == 0 ? 2 : 1)];
            starts = [.. Enumerable.Range(0, bulbs.Length).Where(cell => bulbs[cell] != 0).DistinctBy(cell => bulbs[cell])];
            var all = bulbs.Aggregate(0, static (colors, color) => color == 0 ? colors : colors | 1 << color);
            colors = [.. bulbs.Select(color => (ushort)(color == 0 ? all : 1 << color))];
            edges = new Edge[2 * bulbs.Length];
            otherEnd = [.. Enumerable.Range(0, bulbs.Length)];
            for (var cell = 0; cell < bulbs.Length; cell++)
                changed.Enqueue(cell);
        }

        public Board(Board other)
        {
            (near, needs, starts) = (other.near, other.needs, other.starts);
            (colors, edges, otherEnd) = ([.. other.colors], [.. other.edges], [.. other.otherEnd]);
        }

        /// <summary>Applies all rules until nothing changes any more.</summary>
        public bool Reason()
        {
            do
            {
                while (changed.TryDequeue(out var cell))
                    if (!Settle(cell))
                        return false;
                foreach (var bulb in starts)
                    if (!Reach(bulb))
                        return false;
            } while (changed.Count > 0);
            return true;
        }

        /// <summary>Connects two neighbours, or separates them.</summary>
        public bool Set(int edge, bool joined)
        {
            var cell = edge / 2;
            var other = Array.Find(near[cell], near => near.Edge == edge).Cell;
            edges[edge] = joined ? Edge.Joined : Edge.Apart;
            changed.Enqueue(cell);
            changed.Enqueue(other);
            if (!joined)
                return true;
            var (start, end) = (otherEnd[cell], otherEnd[other]);
            (otherEnd[start], otherEnd[end]) = (end, start);
            return start != other;
        }

        /// <summary>The undecided edge to guess next: one of the cell with the fewest colors left. -1 if everything is decided.</summary>
        public int TightestEdge()
        {
            var (tightest, fewest) = (-1, int.MaxValue);
            for (var cell = 0; cell < near.Length; cell++)
            {
                if (BitOperations.PopCount(colors[cell]) is var count && count >= fewest)
                    continue;
                foreach (var (_, edge) in near[cell])
                    if (edges[edge] == Edge.Unknown)
                        (tightest, fewest) = (edge, count);
            }
            return tightest;
        }

        /// <summary>Applies the rules to a cell and its neighbours.</summary>
        private bool Settle(int cell)
        {
            var (joined, open) = (0, 0);
            foreach (var (other, edge) in near[cell])
            {
                var common = (ushort)(colors[cell] & colors[other]);
                if (edges[edge] == Edge.Unknown)
                {
                    if (common == 0 || otherEnd[cell] == other)
                        Set(edge, false);
                    else if (colors[cell] == colors[other] && BitOperations.IsPow2(common) && !Set(edge, true))
                        return false;
                }
                if (edges[edge] == Edge.Unknown)
                    open++;
                else if (edges[edge] == Edge.Joined)
                {
                    joined++;
                    if (!Narrow(cell, common) || !Narrow(other, common))
                        return false;
                }
                else
                {
                    if (BitOperations.IsPow2(colors[cell]) && !Narrow(other, (ushort)(colors[other] & ~colors[cell])))
                        return false;
                    if (BitOperations.IsPow2(colors[other]) && !Narrow(cell, (ushort)(colors[cell] & ~colors[other])))
                        return false;
                }
            }
            var missing = needs[cell] - joined;
            if (missing < 0 || missing > open)
                return false;
            if (open == 0 || missing > 0 && missing < open)
                return true;
            foreach (var (_, edge) in near[cell])
                if (edges[edge] == Edge.Unknown && !Set(edge, missing > 0))
                    return false;
            return true;
        }

        private bool Narrow(int cell, ushort left)
        {
            if (left == colors[cell])
                return true;
            colors[cell] = left;
            changed.Enqueue(cell);
            foreach (var (other, _) in near[cell])
                changed.Enqueue(other);
            return left != 0;
        }

        /// <summary>Removes a bulb's color from all cells that its wire can't reach.</summary>
        private bool Reach(int bulb)
        {
            var color = colors[bulb];
            Span<bool> reached = stackalloc bool[near.Length];
            Span<int> way = stackalloc int[near.Length];
            (way[0], reached[bulb]) = (bulb, true);
            for (var (count, next) = (1, 0); next < count; next++)
            {
                foreach (var (other, edge) in near[way[next]])
                {
                    if (reached[other] || edges[edge] == Edge.Apart || (colors[other] & color) == 0)
                        continue;
                    reached[other] = true;
                    way[count++] = other;
                }
            }
            for (var cell = 0; cell < reached.Length; cell++)
                if (!reached[cell] && !Narrow(cell, (ushort)(colors[cell] & ~color)))
                    return false;
            return true;
        }

        /// <summary>The edge to the right of a cell has the number 2 x cell, the one below it 2 x cell + 1.</summary>
        private static IEnumerable<(int Cell, int Edge)> Neighbours(int cell, int side, int cells)
        {
            if (cell % side < side - 1)
                yield return (cell + 1, 2 * cell);
            if (cell + side < cells)
                yield return (cell + side, 2 * cell + 1);
            if (cell % side > 0)
                yield return (cell - 1, 2 * cell - 2);
            if (cell >= side)
                yield return (cell - side, 2 * (cell - side) + 1);
        }
    }
}
