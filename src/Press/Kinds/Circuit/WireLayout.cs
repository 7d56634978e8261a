using Gridwise.Rules;

namespace Gridwise.Press.Kinds.Circuit;

/// <summary>Covers a square board with wires. A wire never runs alongside itself: two of its cells are only neighbours if they follow each other.</summary>
internal sealed class WireLayout
{
    private const int None = -1;

    private readonly int side;
    private readonly (int From, int To)[] edges;

    // The two cells that each cell is connected to, and the id of its wire, which is the index of one of the wire's cells.
    private readonly int[] first;
    private readonly int[] second;
    private readonly int[] wire;

    private WireLayout(int side)
    {
        this.side = side;
        var cells = side * side;
        edges =
        [
            .. Enumerable.Range(0, cells).Where(cell => cell % side < side - 1).Select(static cell => (cell, cell + 1)),
            .. Enumerable.Range(0, cells - side).Select(cell => (cell, cell + side)),
        ];
        (first, second, wire) = (new int[cells], new int[cells], [.. Enumerable.Range(0, cells)]);
        Array.Fill(first, None);
        Array.Fill(second, None);
    }

    /// <summary>Generates the wires, each as a list of its cells from one end to the other.</summary>
    public static List<int[]> Make(int side, int wires, SeededRandom random)
    {
        var layout = new WireLayout(side);
        layout.JoinAll(random);
        var (kept, cost) = (layout.Copy(), layout.Cost(wires));
        while (cost > 0)
        {
            // Local search: cut out a few cells, connect the ends again, and keep the result if it is no worse.
            for (var cuts = random.Next(2, 7); cuts > 0; cuts--)
                layout.Cut(random.Next(side * side));
            layout.JoinAll(random);
            var now = layout.Cost(wires);
            if (now <= cost)
                (kept, cost) = (layout.Copy(), now);
            else
                layout.Restore(kept);
        }
        return layout.Wires();
    }

    private void JoinAll(SeededRandom random)
    {
        // Only the ends of wires can be connected, and there are few of them, so move their edges to the front.
        var open = 0;
        for (var edge = 0; edge < edges.Length; edge++)
            if (IsEnd(edges[edge].From) && IsEnd(edges[edge].To))
                (edges[open], edges[edge], open) = (edges[edge], edges[open], open + 1);
        random.Mix(edges.AsSpan(0, open));
        foreach (var (from, to) in edges.AsSpan(0, open))
        {
            if (wire[from] == wire[to] || !IsEnd(from) || !IsEnd(to) || WouldTouch(from, to))
                continue;
            Name(to, wire[from]);
            Link(from, to);
            Link(to, from);
        }
    }

    private bool IsEnd(int cell) => first[cell] == None || second[cell] == None;

    /// <summary>Whether the connected wire would run alongside itself.</summary>
    private bool WouldTouch(int from, int to)
    {
        for (var (cell, came) = (to, None); cell != None; (cell, came) = (Next(cell, came), cell))
        {
            var x = cell % side;
            if (
                x > 0 && Meets(cell - 1)
                || x < side - 1 && Meets(cell + 1)
                || cell >= side && Meets(cell - side)
                || cell < wire.Length - side && Meets(cell + side)
            )
                return true;

            bool Meets(int near) => wire[near] == wire[from] && !(near == from && cell == to);
        }
        return false;
    }

    /// <summary>Removes a cell from its wire.</summary>
    private void Cut(int cell)
    {
        foreach (var near in new[] { first[cell], second[cell] })
        {
            if (near == None)
                continue;
            if (first[near] == cell)
                first[near] = None;
            else
                second[near] = None;
            Name(near, near);
        }
        (first[cell], second[cell], wire[cell]) = (None, None, cell);
    }

    private void Link(int cell, int to)
    {
        if (first[cell] == None)
            first[cell] = to;
        else
            second[cell] = to;
    }

    /// <summary>Sets the id of the wire that ends at this cell.</summary>
    private void Name(int end, int name)
    {
        for (var (cell, came) = (end, None); cell != None; (cell, came) = (Next(cell, came), cell))
            wire[cell] = name;
    }

    private int Next(int cell, int came) => first[cell] == came ? second[cell] : first[cell];

    private int Cost(int wires)
    {
        var (ends, tooShort) = (0, 0);
        for (var cell = 0; cell < wire.Length; cell++)
        {
            if (first[cell] != None && second[cell] != None)
                continue;
            ends++;
            var next = first[cell] == None ? second[cell] : first[cell];
            if (next == None)
                (ends, tooShort) = (ends + 1, tooShort + 2);
            else if (first[next] == None || second[next] == None)
                tooShort++;
        }
        return Math.Abs(ends / 2 - wires) + tooShort;
    }

    private int[][] Copy() =>
        [
            [.. first],
            [.. second],
            [.. wire],
        ];

    private void Restore(int[][] copy)
    {
        copy[0].CopyTo(first, 0);
        copy[1].CopyTo(second, 0);
        copy[2].CopyTo(wire, 0);
    }

    private List<int[]> Wires()
    {
        var wires = new List<int[]>();
        var seen = new HashSet<int>();
        for (var end = 0; end < wire.Length; end++)
        {
            if (first[end] != None && second[end] != None || !seen.Add(wire[end]))
                continue;
            var cells = new List<int>();
            for (var (cell, came) = (end, None); cell != None; (cell, came) = (Next(cell, came), cell))
                cells.Add(cell);
            wires.Add([.. cells]);
        }
        return wires;
    }
}
