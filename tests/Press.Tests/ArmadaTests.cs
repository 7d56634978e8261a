using System.Text.Json.Nodes;
using Gridwise.Press.Kinds;

namespace Gridwise.Press.Tests;

public sealed class ArmadaTests
{
    /// <summary>Finds all ways to place the boats that match the numbers and the given cells.</summary>
    [Theory]
    [InlineData(7, 30)]
    [InlineData(8, 24)]
    [InlineData(10, 8)]
    public void A_printed_fleet_can_lie_in_one_way_only(int side, int count)
    {
        var kind = PrintedKinds.Find("armada")!;
        for (var seed = 0; seed < count; seed++)
        {
            var sea = JsonNode.Parse(kind.Print(kind.Sizes.Single(size => size.Side == side), PrintContext.ForOne(seed, seed % 2)).Describe().ToJsonString())!;
            var search = new FleetSearch(side, Numbers(sea["rows"]!), Numbers(sea["columns"]!), Numbers(sea["fleet"]!), (string)sea["given"]!);
            Assert.Equal([(string)sea["solution"]!], search.Solutions());
        }
    }

    private static int[] Numbers(JsonNode numbers) => [.. numbers.AsArray().Select(number => (int)number!)];

    private sealed class FleetSearch(int side, int[] rows, int[] columns, int[] fleet, string given)
    {
        private readonly char[] cells = [.. Enumerable.Repeat('~', side * side)];
        private readonly HashSet<string> found = [];

        public IEnumerable<string> Solutions()
        {
            Place(0, 0);
            return found;
        }

        private void Place(int boat, int from)
        {
            if (boat == fleet.Length)
            {
                if (given.Zip(cells).All(pair => pair.First is '.' || pair.First == pair.Second))
                    found.Add(new(cells));
                return;
            }
            // Place boats of the same length in order, so that each solution is found once.
            for (var cell = boat > 0 && fleet[boat - 1] == fleet[boat] ? from : 0; cell < cells.Length; cell++)
            {
                Try(boat, cell, 1, "LMR");
                if (fleet[boat] > 1)
                    Try(boat, cell, side, "TMB");
            }
        }

        private void Try(int boat, int first, int step, string shapes)
        {
            var length = fleet[boat];
            int x = first % side;
            int y = first / side;
            if ((step == 1 ? x : y) + length > side)
                return;
            var places = Enumerable.Range(0, length).Select(place => first + place * step).ToArray();
            var shape = length == 1 ? "O" : shapes[0] + new string(shapes[1], length - 2) + shapes[2];
            if (places.Where((cell, i) => given[cell] != '.' && given[cell] != shape[i]).Any())
                return;
            if (
                step == 1
                    ? rows[y] < length || places.Any(cell => columns[cell % side] == 0)
                    : columns[x] < length || places.Any(cell => rows[cell / side] == 0)
            )
                return;
            if (places.Any(IsBesideBoat))
                return;
            Change(-1, i => shape[i]);
            Place(boat + 1, first);
            Change(1, _ => '~');

            void Change(int more, Func<int, char> shown)
            {
                for (var i = 0; i < length; i++)
                {
                    cells[places[i]] = shown(i);
                    rows[places[i] / side] += more;
                    columns[places[i] % side] += more;
                }
            }
        }

        private bool IsBesideBoat(int cell)
        {
            for (var y = Math.Max(0, cell / side - 1); y <= Math.Min(side - 1, cell / side + 1); y++)
            for (var x = Math.Max(0, cell % side - 1); x <= Math.Min(side - 1, cell % side + 1); x++)
                if (cells[y * side + x] != '~')
                    return true;
            return false;
        }
    }
}
