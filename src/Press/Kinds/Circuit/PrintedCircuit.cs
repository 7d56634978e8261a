using Gridwise.Rules;
using Gridwise.Rules.Circuit;

namespace Gridwise.Press.Kinds.Circuit;

/// <summary>Circuits in three sizes, each with a unique solution. Their hardness is the number of guesses that the solver needs.</summary>
public sealed class PrintedCircuit : PrintedKind
{
    /// <summary>How many boards are generated at most to find one that is as hard as the page demands.</summary>
    private const int MostTries = 7;

    private const double NearEnough = 0.12;

    /// <summary>Boards that need more guesses than this are too hard.</summary>
    private const int MostSteps = 400;

    // Path colors, sorted by how easy they are to tell apart.
    private static readonly int[] colors = [1, 2, 3, 4, 6, 7, 8, 9, 13, 5, 10, 14, 12, 11, 15];

    public override PuzzleType Type => PuzzleType.Circuit;

    public override IReadOnlyList<PrintedSize> Sizes { get; } = [new(0, 7), new(1, 9), new(2, 11)];

    public override PrintedPuzzle Print(PrintedSize size, PrintContext desk)
    {
        var side = size.Side;
        var (data, hardness) = (Array.Empty<byte>(), double.MaxValue);
        for (var tries = 0; tries < MostTries && Math.Abs(hardness - desk.Demand) > NearEnough; tries++)
        {
            var (drawn, steps) = Draw(side, desk.Random);
            var reached = Hardness(steps, side);
            if (Math.Abs(reached - desk.Demand) < Math.Abs(hardness - desk.Demand))
                (data, hardness) = (drawn, reached);
        }
        return new([new("Width", (long)side), new("Height", (long)side), new("Data", data)], "", hardness)
        {
            Describe = () =>
                new()
                {
                    ["size"] = side,
                    ["solution"] = Letters(data, side, static _ => true),
                    ["given"] = Letters(data, side, static cell => cell.StartEnd),
                },
        };
    }

    private static string Letters(byte[] data, int side, Func<CellData, bool> shows) =>
        string.Concat(CircuitContent.Read(data, side, side)!.Select(cell => shows(cell) ? (char)('A' + cell.PathID - 1) : '.'));

    /// <summary>Generates boards until one has a unique solution, and isn't already solved at the easiest difficulty.</summary>
    private static (byte[] Data, int Steps) Draw(int side, SeededRandom random)
    {
        while (true)
        {
            var wires = WireLayout.Make(side, side + random.Next(1, side / 4 + 2), random);
            if (wires.Any(static wire => wire.Length > CircuitContent.LongestPath))
                continue;
            var numbers = colors[..wires.Count];
            random.Mix(numbers.AsSpan());
            var bulbs = new int[side * side];
            for (var i = 0; i < wires.Count; i++)
            {
                if (random.Next(2) == 0)
                    Array.Reverse(wires[i]);
                bulbs[wires[i][0]] = bulbs[wires[i][^1]] = numbers[i];
            }
            if (!WireSearch.HasOneSolution(side, bulbs, MostSteps, out var steps))
                continue;

            var data = CircuitContent.Write(numbers.Zip(wires), side, side);
            var solution = CircuitContent.Read(data, side, side)!;
            var revealed = CircuitReveal.Paths(solution, CircuitReveal.Count(side, PuzzleDifficulty.Easy));
            if (solution.Count(cell => revealed.Contains(cell.PathID)) * 3 < solution.Length * 2)
                return (data, steps);
        }
    }

    private static double Hardness(int steps, int side) =>
        Math.Min(
            1,
            steps
                / (
                    side switch
                    {
                        7 => 5.0,
                        9 => 26,
                        _ => 80,
                    }
                )
        );
}
