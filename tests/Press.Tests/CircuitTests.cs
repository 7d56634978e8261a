using System.Text.Json.Nodes;

namespace Gridwise.Press.Tests;

public sealed class CircuitTests
{
    [Fact]
    public void Every_circuit_can_be_wired_in_one_way_alone()
    {
        var output = new StringWriter();
        BoardsCommand.Run(new(["circuits", "--size", "7", "--count", "25", "--demand", "100"], BoardsCommand.Usage), output, TextWriter.Null);
        foreach (var line in output.ToString().Split(Environment.NewLine, StringSplitOptions.RemoveEmptyEntries))
        {
            var board = JsonNode.Parse(line)!;
            Assert.Equal([(string)board["solution"]!], new WiringSearch((string)board["given"]!, 7).Solutions());
        }
    }

    /// <summary>Goes through the cells one by one, and tries every way to join each to its right and lower neighbours.</summary>
    private sealed class WiringSearch(string bulbs, int side)
    {
        private readonly List<string> found = [];

        /// <summary>Returns at most two solutions.</summary>
        public List<string> Solutions()
        {
            Search(0, [.. Enumerable.Range(0, bulbs.Length)], new int[bulbs.Length]);
            return found;
        }

        /// <param name="wires">For each cell, the number that identifies its wire.</param>
        /// <param name="joined">For each cell, how many neighbours it is joined to.</param>
        private void Search(int cell, int[] wires, int[] joined)
        {
            if (found.Count > 1)
                return;
            if (cell == bulbs.Length)
            {
                var colors = wires.Select(wire => bulbs.Where((_, other) => wires[other] == wire).Max()).ToArray();
                if (!TouchesItself(wires))
                    found.Add(new(colors));
                return;
            }
            var missing = (bulbs[cell] == '.' ? 2 : 1) - joined[cell];
            foreach (var (right, below) in new[] { (false, false), (true, false), (false, true), (true, true) })
            {
                if ((right ? 1 : 0) + (below ? 1 : 0) != missing || right && cell % side == side - 1 || below && cell + side >= bulbs.Length)
                    continue;
                var (now, counts) = ((int[])wires.Clone(), (int[])joined.Clone());
                if ((!right || Join(cell, cell + 1, now, counts)) && (!below || Join(cell, cell + side, now, counts)))
                    Search(cell + 1, now, counts);
            }
        }

        private bool Join(int cell, int next, int[] wires, int[] joined)
        {
            var (kept, gone) = (wires[cell], wires[next]);
            if (kept == gone || ++joined[next] > (bulbs[next] == '.' ? 2 : 1))
                return false;
            for (var other = 0; other < wires.Length; other++)
                if (wires[other] == gone)
                    wires[other] = kept;
            return bulbs.Where((bulb, other) => bulb != '.' && wires[other] == kept).Distinct().Count() < 2;
        }

        private bool TouchesItself(int[] wires)
        {
            // A wire that doesn't touch itself has one pair of neighbouring cells fewer than cells.
            var neighbours = new int[bulbs.Length];
            for (var cell = 0; cell < bulbs.Length; cell++)
            {
                if (cell % side < side - 1 && wires[cell] == wires[cell + 1])
                    neighbours[wires[cell]]++;
                if (cell + side < bulbs.Length && wires[cell] == wires[cell + side])
                    neighbours[wires[cell]]++;
            }
            return Enumerable.Range(0, bulbs.Length).Any(wire => neighbours[wire] > 0 && neighbours[wire] != wires.Count(other => other == wire) - 1);
        }
    }
}
