using System.Runtime.CompilerServices;
using Gridwise.Rules;

namespace Gridwise.Press.Kinds.PicturePath;

/// <summary>Joins the numbers as a player does who sees them and their colors alone. Every square belongs to a path, so one that a single way still reaches settles that way, and ends all that cross it.</summary>
public sealed class PathProof
{
    private readonly int cells;

    // All ways that could join two numbers, one after the other, and where each begins.
    private readonly List<int> squares = [];
    private readonly List<int> starts = [];

    // For each square, the ways over it.
    private readonly List<int>[] over;
    private readonly int[] left;
    private readonly bool[] gone, settled;
    private readonly Queue<int> toLookAt = [];

    /// <summary>Squares that no settled way covers.</summary>
    private int uncovered;

    /// <summary>The square to look at next when one alone tells nothing.</summary>
    private int next;

    /// <param name="ways">All that could join two numbers of one length and color.</param>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public PathProof(int cells, IEnumerable<int[]> ways)
    {
        this.cells = cells;
        (over, left) = (new List<int>[cells], new int[cells]);
        for (var cell = 0; cell < cells; cell++) over[cell] = [];
        foreach (var way in ways)
        {
            foreach (var cell in way) over[cell].Add(starts.Count);
            starts.Add(squares.Count);
            squares.AddRange(way);
        }
        starts.Add(squares.Count);
        (gone, settled) = (new bool[starts.Count], new bool[starts.Count]);
        for (var cell = 0; cell < cells; cell++)
        {
            left[cell] = over[cell].Count;
            if (left[cell] == 1) toLookAt.Enqueue(cell);
            if (left[cell] > 0) uncovered++;
        }
        Settle();
        while (FindNeeded())
        {
            // Every square was looked at in vain, and once more together with others.
            Effort += 2 * uncovered;
            Settle();
        }
    }

    /// <summary>How many squares a player looks at until all are joined.</summary>
    public double Effort { get; private set; }

    /// <summary>Squares that more than one way can still reach. None means that the solution is the only one.</summary>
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
                if (settled[way]) continue;
                settled[way] = true;
                found++;
                uncovered -= starts[way + 1] - starts[way];
                for (var i = starts[way]; i < starts[way + 1]; i++)
                    foreach (var other in over[squares[i]])
                        if (other != way) Drop(other);
            }
            Effort += Looks.ToFind(found, open);
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void Drop(int way)
    {
        if (gone[way]) return;
        gone[way] = true;
        for (var i = starts[way]; i < starts[way + 1]; i++)
            if (--left[squares[i]] == 1) toLookAt.Enqueue(squares[i]);
    }

    /// <summary>Where all ways of a square lead over another, no way can use that one and leave the first.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private bool FindNeeded()
    {
        var found = false;
        Span<int> met = stackalloc int[cells];
        for (var looked = 0; looked < cells && !found; looked++)
        {
            var cell = next;
            next = (next + 1) % cells;
            if (left[cell] < 2) continue;
            met.Clear();
            foreach (var way in over[cell])
            {
                if (gone[way]) continue;
                for (var i = starts[way]; i < starts[way + 1]; i++) met[squares[i]]++;
            }
            for (var near = 0; near < cells; near++)
            {
                if (near == cell || met[near] != left[cell] || left[near] == left[cell]) continue;
                foreach (var way in over[near])
                {
                    if (gone[way] || squares.IndexOf(cell, starts[way], starts[way + 1] - starts[way]) >= 0) continue;
                    Drop(way);
                    found = true;
                }
            }
        }
        return found;
    }
}
