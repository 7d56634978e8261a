using System.Text.Json.Nodes;
using Gridwise.Press.Kinds;

namespace Gridwise.Press.Tests;

public sealed class BridgesTests
{
    /// <summary>Tries every way to build bridges, island by island, from nothing but the islands.</summary>
    [Theory]
    [InlineData(10)]
    [InlineData(11)]
    [InlineData(13)]
    [InlineData(14)]
    public void Printed_islands_hang_together_and_can_be_joined_in_one_way_only(int side)
    {
        var (kind, apart) = (PrintedKinds.Find("bridges")!, 0);
        for (var seed = 0; seed < 60; seed++)
        {
            var text = kind.Print(kind.Sizes.Single(size => size.Side == side), PrintContext.ForOne(seed, seed % 3 / 2.0)).Describe().ToJsonString();
            var board = JsonNode.Parse(text)!;
            var islands = board["islands"]!.AsArray().Select(Numbers).OrderBy(island => island[1]).ThenBy(island => island[0]).ToArray();
            var printed = board["bridges"]!.AsArray().Select(Numbers).Where(bridge => bridge[2] > 0).ToArray();
            Assert.DoesNotContain(islands, island => islands.Any(other => Math.Abs(island[0] - other[0]) + Math.Abs(island[1] - other[1]) == 1));

            Assert.True(HangTogether(board["islands"]!.AsArray().Count, printed));

            var ways = new List<(int[] From, int[] To, int Bridges)[]>();
            Build(islands, 0, [], ways);
            Assert.Single(ways, way =>
                HangTogether(islands.Length, way.Select(bridge => new[] { Array.IndexOf(islands, bridge.From), Array.IndexOf(islands, bridge.To) }))
            );
            // Only weekend puzzles require the player to rule out solutions that leave the islands unconnected.
            Assert.True(ways.Count == 1 || seed % 3 == 2);
            apart += ways.Count - 1;
        }
        Assert.True(apart > 0);
    }

    private static bool HangTogether(int islands, IEnumerable<int[]> bridges)
    {
        var reached = new HashSet<int> { 0 };
        while (bridges.Any(bridge => reached.Contains(bridge[0]) != reached.Contains(bridge[1]) && (reached.Add(bridge[0]) | reached.Add(bridge[1])))) { }
        return reached.Count == islands;
    }

    private static void Build(int[][] islands, int next, List<(int[] From, int[] To, int Bridges)> built, List<(int[] From, int[] To, int Bridges)[]> ways)
    {
        if (next == islands.Length)
        {
            ways.Add([.. built]);
            return;
        }
        var island = islands[next];
        var east = islands.FirstOrDefault(other => other[1] == island[1] && other[0] > island[0]);
        var south = islands.FirstOrDefault(other => other[0] == island[0] && other[1] > island[1]);
        for (var toEast = 0; toEast <= (east is null ? 0 : 2); toEast++)
        {
            var toSouth = island[2] - toEast - Sum(island);
            if (toSouth < 0 || toSouth > (south is null ? 0 : 2))
                continue;
            var more = built.ToList();
            if (toEast > 0)
                more.Add((island, east!, toEast));
            if (toSouth > 0)
                more.Add((island, south!, toSouth));
            if (
                toEast > 0
                && built.Any(bridge =>
                    bridge.From[0] == bridge.To[0] && Between(bridge.From[0], island[0], east![0]) && Between(island[1], bridge.From[1], bridge.To[1])
                )
            )
                continue;
            Build(islands, next + 1, more, ways);
        }

        int Sum(int[] end) => built.Where(bridge => bridge.To == end).Sum(bridge => bridge.Bridges);

        static bool Between(int value, int from, int to) => from < value && value < to;
    }

    private static int[] Numbers(JsonNode? row) => [.. row!.AsArray().Select(number => (int)number!)];
}
