using System.Runtime.CompilerServices;
using Gridwise.Rules;

namespace Gridwise.Press.Kinds.PicturePath;

/// <summary>Connects the numbers as a player would, who only sees them and their colors.
/// Every cell belongs to a path: if only one possible path is left for a cell, it is certain, and all those that cross it are impossible.</summary>
public sealed class PathProof
{
    private readonly int cells;

    // The cells of all possible paths, one path after the other, and the index at which each begins.
    private readonly List<int> squares = [];
    private readonly List<int> starts = [];

    // For each cell, the possible paths through it.
    private readonly List<int>[] over;
    private readonly int[] left;
    private readonly bool[] gone;
    private readonly bool[] settled;
    private readonly Queue<int> toLookAt = [];

    /// <summary>The number of cells that no certain path covers.</summary>
    private int uncovered;

    /// <summary>The cell to compare with others next, when single cells lead no further.</summary>
    private int next;

    /// <param name="ways">All possible paths between two numbers of the same length and color.</param>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public PathProof(int cells, IEnumerable<int[]> ways)
    {
        this.cells = cells;
        (over, left) = (new List<int>[cells], new int[cells]);
        for (var cell = 0; cell < cells; cell++)
            over[cell] = [];
        foreach (var way in ways)
        {
            foreach (var cell in way)
                over[cell].Add(starts.Count);
            starts.Add(squares.Count);
            squares.AddRange(way);
        }
        starts.Add(squares.Count);
        (gone, settled) = (new bool[starts.Count], new bool[starts.Count]);
        for (var cell = 0; cell < cells; cell++)
        {
            left[cell] = over[cell].Count;
            if (left[cell] == 1)
                toLookAt.Enqueue(cell);
            if (left[cell] > 0)
                uncovered++;
        }
        Settle();
        while (FindNeeded())
        {
            // Single cells lead no further, so the player has to compare them with others.
            Effort += 2 * uncovered;
            Settle();
        }
    }

    /// <summary>How many cells a player looks at until all numbers are connected.</summary>
    public double Effort { get; private set; }

    /// <summary>The cells that more than one path can still reach. If there are none, the solution is unique.</summary>
    public IEnumerable<int> Open => Enumerable.Range(0, cells).Where(cell => left[cell] > 1);

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void Settle()
    {
        while (toLookAt.Count > 0)
        {
            var (open, found) = (uncovered, 0);
            for (var now = toLookAt.Count; now > 0; now--)
            {
                var cell = toLookAt.Dequeue();
                var way = over[cell].Find(way => !gone[way]);
                if (settled[way])
                    continue;
                settled[way] = true;
                found++;
                uncovered -= starts[way + 1] - starts[way];
                for (var i = starts[way]; i < starts[way + 1]; i++)
                    foreach (var other in over[squares[i]])
                        if (other != way)
                            Drop(other);
            }
            Effort += SolvingEffort.ToFind(found, open);
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void Drop(int way)
    {
        if (gone[way])
            return;
        gone[way] = true;
        for (var i = starts[way]; i < starts[way + 1]; i++)
            if (--left[squares[i]] == 1)
                toLookAt.Enqueue(squares[i]);
    }

    /// <summary>If all possible paths of a cell also go through another one, every other path through that other cell is impossible.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private bool FindNeeded()
    {
        var found = false;
        Span<int> met = stackalloc int[cells];
        for (var looked = 0; looked < cells && !found; looked++)
        {
            var cell = next;
            next = (next + 1) % cells;
            if (left[cell] < 2)
                continue;
            met.Clear();
            foreach (var way in over[cell])
            {
                if (gone[way])
                    continue;
                for (var i = starts[way]; i < starts[way + 1]; i++)
                    met[squares[i]]++;
            }
            for (var near = 0; near < cells; near++)
            {
                if (near == cell || met[near] != left[cell] || left[near] == left[cell])
                    continue;
                foreach (var way in over[near])
                {
                    if (gone[way] || squares.IndexOf(cell, starts[way], starts[way + 1] - starts[way]) >= 0)
                        continue;
                    Drop(way);
                    found = true;
                }
            }
        }
        return found;
    }
}
