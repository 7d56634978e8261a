using System.Text.Json.Nodes;
using Gridwise.Rules;
using Gridwise.Rules.Bridges;

namespace Gridwise.Press.Kinds.Bridges;

/// <summary>Bridges on tall boards. They are solved by counting the options of one island at a time; the hardest also require the rule that all islands have to
/// be connected.</summary>
public sealed class PrintedBridges : PrintedKind
{
    /// <summary>The effort per island on the easiest and on the hardest boards.</summary>
    private const double Gentle = 1.2;
    private const double Demanding = 6.5;

    /// <summary>Above this demand, a board can't be solved by counting alone.</summary>
    private const double WithGroups = 0.8;

    /// <summary>How many boards are generated at most to find one with the wanted effort.</summary>
    private const int Choice = 2;

    /// <summary>How often a board's bridges are changed to bring its effort closer to the wanted one.</summary>
    private const int MostChanges = 40;

    public override PuzzleType Type => PuzzleType.Bridges;

    public override IReadOnlyList<PrintedSize> Sizes { get; } = [new(0, 10), new(1, 11), new(1, 13), new(2, 14)];

    public override PrintedPuzzle Print(PrintedSize size, PrintContext desk)
    {
        var (width, islands) = size.Side switch
        {
            10 => (7, 16),
            11 => (8, 20),
            13 => (9, 26),
            _ => (10, 32),
        };
        var grower = new IslandGrower(width, size.Side, islands, desk.Random);
        // Most boards should be easy, so the effort grows slowly at first.
        var wanted = islands * double.Lerp(Gentle, Demanding, desk.Demand * desk.Demand);
        Draft? best = null;
        for (var found = 0; found < Choice && !IsNear(best?.Effort ?? 0, wanted); )
        {
            // Double bridges give larger numbers, which make a board easier.
            var (map, solution) = grower.Grow(60 - (int)(50 * desk.Demand));
            var (effort, groups) = Prove(map, solution, desk.Demand > WithGroups, desk.Random);
            if (effort == 0 || desk.Demand > WithGroups && groups == 0)
                continue;
            found++;
            effort = Adjust(map, solution, effort, wanted, desk);
            if (best is null || Math.Abs(effort - wanted) < Math.Abs(best.Effort - wanted))
                best = new(map, solution, effort);
        }
        return Finish(best!, width, size.Side, Math.Sqrt(Math.Clamp((best!.Effort / islands - Gentle) / (Demanding - Gentle), 0, 1)));
    }

    private static bool IsNear(double effort, double wanted) => Math.Abs(effort - wanted) <= 0.05 * wanted;

    /// <summary>Changes random bridges between single and double until the effort is close to the wanted one.</summary>
    private static double Adjust(IslandMap map, byte[] solution, double effort, double wanted, PrintContext desk)
    {
        var board = new BridgeBoard(map, solution);
        // The effort at which each lane was last tried. As long as it stays the same, another try would fail, too.
        var triedAt = new double[solution.Length];
        for (var tries = 0; tries < MostChanges && !IsNear(effort, wanted); tries++)
        {
            var lane = desk.Random.Next(solution.Length);
            // Double bridges make a board easier.
            if (solution[lane] != (effort > wanted ? 1 : 2) || triedAt[lane] == effort)
                continue;
            triedAt[lane] = effort;
            solution[lane] ^= 3;
            board.Reset(solution);
            var proof = BridgesProof.Solve(board, desk.Demand > WithGroups);
            if (proof.Effort > 0 && Math.Abs(proof.Effort - wanted) < Math.Abs(effort - wanted) && (desk.Demand <= WithGroups || proof.Groups > 0))
                effort = proof.Effort;
            else
                solution[lane] ^= 3;
        }
        return effort;
    }

    /// <summary>Doubles a bridge whenever the solver gets stuck, until there is a unique solution. Returns its effort, or 0 if that fails.</summary>
    private static (double Effort, int Groups) Prove(IslandMap map, byte[] solution, bool withGroups, SeededRandom random)
    {
        var board = new BridgeBoard(map, solution);
        while (true)
        {
            var proof = BridgesProof.Solve(board, withGroups);
            if (proof.Effort > 0)
                return proof;
            var (doubled, open) = (-1, 0);
            for (var lane = 0; lane < solution.Length; lane++)
                if (solution[lane] == 1 && board.Room(lane) > 0 && random.Next(++open) == 0)
                    doubled = lane;
            if (doubled < 0)
                return proof;
            solution[doubled] = 2;
            board.Reset(solution);
        }
    }

    private PrintedPuzzle Finish(Draft draft, int width, int height, double hardness)
    {
        var (map, solution, _) = draft;
        return new([new("Width", (long)width), new("Height", (long)height), new("Data", BridgesContent.Write(map, solution))], "", hardness)
        {
            Describe = () =>
                new()
                {
                    ["width"] = width,
                    ["height"] = height,
                    ["islands"] = Each(map.Islands, island => new JsonArray(
                        map.Place(island).X,
                        map.Place(island).Y,
                        new BridgeBoard(map, solution).Number(island)
                    )),
                    ["bridges"] = Each(map.Lanes, lane => new JsonArray(map[lane].Near, map[lane].Far, solution[lane])),
                },
        };

        static JsonArray Each(int count, Func<int, JsonNode> describe) => [.. Enumerable.Range(0, count).Select(describe)];
    }

    private sealed record Draft(IslandMap Map, byte[] Solution, double Effort);
}
