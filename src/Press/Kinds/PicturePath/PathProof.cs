using Gridwise.Rules.PicturePath;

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
    private readonly List<bool> gone = [];
    private readonly Queue<int> toLookAt = [];

    /// <param name="numbers">By cell, 0 between the ends of paths.</param>
    /// <param name="colors">Of the numbers; those that look alike are one.</param>
    public PathProof(int side, int[] numbers, int[] colors, PathWalker walker)
    {
        cells = side * side;
        (over, left) = (new List<int>[cells], new int[cells]);
        for (var cell = 0; cell < cells; cell++) over[cell] = [];
        for (var start = 0; start < cells; start++)
        {
            var (from, number) = (start, numbers[start]);
            if (number < 2) continue;
            // Each way is found from its lower end.
            walker.Walk(from, number, cell => numbers[cell] == 0, cell => cell > from && numbers[cell] == number && colors[cell] == colors[from], Add);
        }
        for (var cell = 0; cell < cells; cell++)
        {
            left[cell] = over[cell].Count;
            if (left[cell] == 1) toLookAt.Enqueue(cell);
        }
        Choice = (double)starts.Count / Math.Max(1, numbers.Count(static number => number > 1) / 2);
        starts.Add(squares.Count);
        Settle();
        while (FindNeeded()) Settle();
    }

    /// <summary>How many ways there are to a path at the start, on average.</summary>
    public double Choice { get; }

    /// <summary>How often a player had to see that all ways of one square lead over another.</summary>
    public int Demanding { get; private set; }

    /// <summary>Squares that more than one way can still reach. None means that the solution is the only one.</summary>
    public IEnumerable<int> Open => Enumerable.Range(0, cells).Where(cell => left[cell] > 1);

    private bool Add(ReadOnlySpan<int> way)
    {
        foreach (var cell in way) over[cell].Add(starts.Count);
        starts.Add(squares.Count);
        squares.AddRange(way);
        gone.Add(false);
        return true;
    }

    private void Settle()
    {
        while (toLookAt.TryDequeue(out var cell))
        {
            var way = over[cell].Find(way => !gone[way]);
            for (var i = starts[way]; i < starts[way + 1]; i++)
                foreach (var other in over[squares[i]])
                    if (other != way) Drop(other);
        }
    }

    private void Drop(int way)
    {
        if (gone[way]) return;
        gone[way] = true;
        for (var i = starts[way]; i < starts[way + 1]; i++)
            if (--left[squares[i]] == 1) toLookAt.Enqueue(squares[i]);
    }

    /// <summary>Where all ways of a square lead over another, no way can use that one and leave the first.</summary>
    private bool FindNeeded()
    {
        var found = false;
        Span<int> met = stackalloc int[cells];
        for (var cell = 0; cell < cells && !found; cell++)
        {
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
        if (found) Demanding++;
        return found;
    }
}
