using System.Text.Json.Nodes;
using Gridwise.Rules;
using Gridwise.Rules.Bridges;

namespace Gridwise.Press.Kinds.Bridges;

/// <summary>Bridges on upright boards. Counting the ways that are open to one island at a time solves each of them.</summary>
public sealed class PrintedBridges : PrintedKind
{
    public override PuzzleType Type => PuzzleType.Bridges;

    public override IReadOnlyList<PrintedSize> Sizes { get; } = [new(0, 10), new(1, 11), new(1, 13), new(2, 14)];

    public override PrintedPuzzle Print(PrintedSize size, PrintDesk desk)
    {
        var (width, islands) = size.Side switch { 10 => (7, 16), 11 => (8, 20), 13 => (9, 26), _ => (10, 32) };
        var grower = new IslandGrower(width, size.Side, islands, desk.Random);
        Draft? best = null;
        // Demanding ones are rare.
        var choice = desk.Demand > 0.5 ? 5 : 3;
        for (var found = 0; found < choice;)
        {
            // The more bridges are double, the more their numbers say.
            var (map, solution) = grower.Grow(60 - (int)(50 * desk.Demand));
            var rounds = Prove(map, solution, desk.Random);
            if (rounds == 0) continue;
            found++;
            var hardness = Math.Clamp((rounds - 1) * 1.5 / width, 0, 1);
            if (best is null || Math.Abs(hardness - desk.Demand) < Math.Abs(best.Hardness - desk.Demand)) best = new(map, solution, hardness);
        }
        return Finish(best!, width, size.Side);
    }

    /// <summary>Doubles a bridge wherever a reader gets stuck, until there is one solution. Gives the rounds a reader needs, or 0 when nothing helps.</summary>
    private static int Prove(IslandMap map, byte[] solution, SeededRandom random)
    {
        while (true)
        {
            var board = new BridgeBoard(map, solution);
            var rounds = BridgesProof.Rounds(board);
            if (rounds > 0) return rounds;
            var (doubled, open) = (-1, 0);
            for (var lane = 0; lane < solution.Length; lane++)
                if (solution[lane] == 1 && board.Room(lane) > 0 && random.Next(++open) == 0) doubled = lane;
            if (doubled < 0) return 0;
            solution[doubled] = 2;
        }
    }

    private PrintedPuzzle Finish(Draft draft, int width, int height)
    {
        var (map, solution, hardness) = draft;
        return new([new("Width", (long)width), new("Height", (long)height), new("Data", BridgesContent.Write(map, solution))], "", hardness)
        {
            Describe = () => new()
            {
                ["kind"] = Facts.Sign,
                ["width"] = width,
                ["height"] = height,
                ["difficulty"] = Difficulties.Name(hardness),
                ["islands"] = Each(map.Islands, island => new JsonArray(map.Place(island).X, map.Place(island).Y, new BridgeBoard(map, solution).Number(island))),
                ["bridges"] = Each(map.Lanes, lane => new JsonArray(map[lane].Near, map[lane].Far, solution[lane])),
            },
        };

        static JsonArray Each(int count, Func<int, JsonNode> describe) => [.. Enumerable.Range(0, count).Select(describe)];
    }

    private sealed record Draft(IslandMap Map, byte[] Solution, double Hardness);
}
