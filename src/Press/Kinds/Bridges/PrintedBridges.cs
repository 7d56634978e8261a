using System.Text.Json.Nodes;
using Gridwise.Rules;
using Gridwise.Rules.Bridges;

namespace Gridwise.Press.Kinds.Bridges;

/// <summary>Bridges on upright boards. Counting the ways that are open to one island at a time solves them; the most demanding ones also need the rule that all islands hang together.</summary>
public sealed class PrintedBridges : PrintedKind
{
    /// <summary>The effort for each island on the gentlest days, and on the most demanding ones.</summary>
    private const double Gentle = 1.2, Demanding = 6.5;

    /// <summary>Above this demand, counting alone doesn't solve a board.</summary>
    private const double WithGroups = 0.8;

    /// <summary>How many boards are drawn at most in search of one that fits the day.</summary>
    private const int Choice = 2;

    /// <summary>How often a board's bridges are changed to bring it closer to what is wanted.</summary>
    private const int MostChanges = 40;

    public override PuzzleType Type => PuzzleType.Bridges;

    public override IReadOnlyList<PrintedSize> Sizes { get; } = [new(0, 10), new(1, 11), new(1, 13), new(2, 14)];

    public override PrintedPuzzle Print(PrintedSize size, PrintDesk desk)
    {
        var (width, islands) = size.Side switch { 10 => (7, 16), 11 => (8, 20), 13 => (9, 26), _ => (10, 32) };
        var grower = new IslandGrower(width, size.Side, islands, desk.Random);
        // Most boards are gentle, so the effort grows slowly at first.
        var wanted = islands * double.Lerp(Gentle, Demanding, desk.Demand * desk.Demand);
        Draft? best = null;
        for (var found = 0; found < Choice && !IsNear(best?.Effort ?? 0, wanted);)
        {
            // The more bridges are double, the more their numbers say.
            var (map, solution) = grower.Grow(60 - (int)(50 * desk.Demand));
            var (effort, groups) = Prove(map, solution, desk.Demand > WithGroups, desk.Random);
            if (effort == 0 || desk.Demand > WithGroups && groups == 0) continue;
            found++;
            effort = Adjust(map, solution, effort, wanted, desk);
            if (best is null || Math.Abs(effort - wanted) < Math.Abs(best.Effort - wanted)) best = new(map, solution, effort);
        }
        return Finish(best!, width, size.Side, Math.Sqrt(Math.Clamp((best!.Effort / islands - Gentle) / (Demanding - Gentle), 0, 1)));
    }

    private static bool IsNear(double effort, double wanted) => Math.Abs(effort - wanted) <= 0.05 * wanted;

    /// <summary>Changes bridges between one and two until the way is about as long as wanted.</summary>
    private static double Adjust(IslandMap map, byte[] solution, double effort, double wanted, PrintDesk desk)
    {
        for (var tries = 0; tries < MostChanges && !IsNear(effort, wanted); tries++)
        {
            var lane = desk.Random.Next(solution.Length);
            // A double bridge tells more.
            if (solution[lane] != (effort > wanted ? 1 : 2)) continue;
            solution[lane] ^= 3;
            var proof = BridgesProof.Solve(new(map, solution), desk.Demand > WithGroups);
            if (proof.Effort > 0 && Math.Abs(proof.Effort - wanted) < Math.Abs(effort - wanted) && (desk.Demand <= WithGroups || proof.Groups > 0)) effort = proof.Effort;
            else solution[lane] ^= 3;
        }
        return effort;
    }

    /// <summary>Doubles a bridge wherever a reader gets stuck, until there is one solution. Gives his effort, or 0 when nothing helps.</summary>
    private static (double Effort, int Groups) Prove(IslandMap map, byte[] solution, bool withGroups, SeededRandom random)
    {
        while (true)
        {
            var board = new BridgeBoard(map, solution);
            var proof = BridgesProof.Solve(board, withGroups);
            if (proof.Effort > 0) return proof;
            var (doubled, open) = (-1, 0);
            for (var lane = 0; lane < solution.Length; lane++)
                if (solution[lane] == 1 && board.Room(lane) > 0 && random.Next(++open) == 0) doubled = lane;
            if (doubled < 0) return proof;
            solution[doubled] = 2;
        }
    }

    private PrintedPuzzle Finish(Draft draft, int width, int height, double hardness)
    {
        var (map, solution, _) = draft;
        return new([new("Width", (long)width), new("Height", (long)height), new("Data", BridgesContent.Write(map, solution))], "", hardness)
        {
            Describe = () => new()
            {
                ["width"] = width,
                ["height"] = height,
                ["islands"] = Each(map.Islands, island => new JsonArray(map.Place(island).X, map.Place(island).Y, new BridgeBoard(map, solution).Number(island))),
                ["bridges"] = Each(map.Lanes, lane => new JsonArray(map[lane].Near, map[lane].Far, solution[lane])),
            },
        };

        static JsonArray Each(int count, Func<int, JsonNode> describe) => [.. Enumerable.Range(0, count).Select(describe)];
    }

    private sealed record Draft(IslandMap Map, byte[] Solution, double Effort);
}
