using Gridwise.Rules;
using Gridwise.Rules.NoughtsCrosses;

namespace Gridwise.Press.Kinds.NoughtsCrosses;

/// <summary>Noughts and crosses of three sizes, each solved by one step of logic alone: two equal symbols force the third of their line.</summary>
public sealed class PrintedNoughtsCrosses : PrintedKind
{
    // The shares of symbols that a gentle, a middling and a demanding board give away.
    private static readonly double[] shares = [0.38, 0.3, 0.22];

    private const double MostGiven = 0.4;

    public override PuzzleType Type => PuzzleType.NoughtsCrosses;

    public override IReadOnlyList<PrintedSize> Sizes { get; } = [new(0, 6), new(1, 8), new(2, 10)];

    public override PrintedPuzzle Print(PrintedSize size, PrintDesk desk)
    {
        var random = desk.Random;
        byte[] solution, cells;
        int filled, given;
        do
        {
            solution = SymbolGrid.Make(size.Side, random);
            cells = [.. solution.Select(symbol => symbol == NoughtsContent.Hole ? symbol : (byte)(symbol | NoughtsContent.Given))];
            filled = cells.Count(NoughtsContent.IsGiven);
            given = Thin(cells, size.Side, (int)(filled * shares[random.Next(shares.Length)]), random);
        }
        while (given > filled * MostGiven);
        var hardness = Hardness((double)given / filled, (double)Rounds(cells, size.Side) / size.Side);

        return new([new("Size", (long)size.Side), new("Grid", NoughtsContent.Write(cells))], "", hardness)
        {
            Describe = () => new()
            {
                ["kind"] = Facts.Sign,
                ["size"] = size.Side,
                ["difficulty"] = Difficulties.Name(hardness),
                ["solution"] = string.Concat(solution.Select(Letter)),
                ["given"] = string.Concat(cells.Select(cell => NoughtsContent.IsOpen(cell) ? '.' : Letter(cell))),
            },
        };
    }

    private static char Letter(byte cell) => cell == NoughtsContent.Hole ? '#' : (cell & NoughtsContent.O) != 0 ? 'O' : 'X';

    private static double Hardness(double givenShare, double roundsPerSide) =>
        (Math.Clamp((MostGiven - givenShare) / 0.2, 0, 1) + Math.Clamp(roundsPerSide - 0.5, 0, 1)) / 2;

    /// <summary>Opens cells whose symbols can still be found, until only so many are given; tells how many are.</summary>
    private static int Thin(byte[] cells, int side, int wanted, SeededRandom random)
    {
        var order = Enumerable.Range(0, cells.Length).Where(cell => NoughtsContent.IsGiven(cells[cell])).ToArray();
        random.Mix(order.AsSpan());
        var given = order.Length;
        foreach (var cell in order)
        {
            if (given <= wanted) break;
            cells[cell] ^= NoughtsContent.Given;
            if (Rounds(cells, side, cell) > 0) given--;
            else cells[cell] ^= NoughtsContent.Given;
        }
        return given;
    }

    /// <summary>In how many rounds, each placing all that is forced, a solver reaches the goal cell, or fills the board when there is none; 0 when never.</summary>
    private static int Rounds(byte[] cells, int side, int? goal = null)
    {
        var player = PlayerSymbol.Start(cells);
        var open = cells.Count(NoughtsContent.IsOpen);
        var forced = new List<(int Cell, byte Symbol)>();
        for (var rounds = 1; ; rounds++)
        {
            forced.Clear();
            for (var cell = 0; cell < cells.Length; cell++)
            {
                var symbol = NoughtsDeduction.Forced(cells, player, side, cell);
                if (symbol == PlayerSymbol.Blank) continue;
                if (cell == goal) return rounds;
                forced.Add((cell, symbol));
            }
            if (forced.Count == 0) return 0;
            foreach (var (cell, symbol) in forced) player[cell] = symbol;
            open -= forced.Count;
            if (open == 0) return rounds;
        }
    }
}
