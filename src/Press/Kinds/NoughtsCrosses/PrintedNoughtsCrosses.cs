using System.Collections.Concurrent;
using Gridwise.Rules;
using Gridwise.Rules.NoughtsCrosses;

namespace Gridwise.Press.Kinds.NoughtsCrosses;

/// <summary>Noughts and crosses in three sizes, solved by a single rule: two equal symbols force the third in their line.</summary>
public sealed class PrintedNoughtsCrosses : PrintedKind
{
    // The share of symbols that are given on an easy, a medium and a hard board.
    private static readonly double[] shares = [0.38, 0.3, 0.22];

    private const double MostGiven = 0.4;

    private static readonly ConcurrentDictionary<int, int[][]> pairs = [];

    public override PuzzleType Type => PuzzleType.NoughtsCrosses;

    public override IReadOnlyList<PrintedSize> Sizes { get; } = [new(0, 6), new(1, 8), new(2, 10)];

    public override PrintedPuzzle Print(PrintedSize size, PrintContext desk)
    {
        var random = desk.Random;
        byte[] solution;
        byte[] cells;
        int filled;
        int given;
        do
        {
            solution = SymbolGrid.Make(size.Side, random);
            cells = [.. solution.Select(symbol => symbol == NoughtsContent.Hole ? symbol : (byte)(symbol | NoughtsContent.Given))];
            filled = cells.Count(NoughtsContent.IsGiven);
            given = Thin(cells, size.Side, (int)(filled * shares[random.Next(shares.Length)]), random);
        } while (given > filled * MostGiven);
        var hardness = Hardness((double)given / filled, (double)Rounds(cells, size.Side) / size.Side);

        return new([new("Size", (long)size.Side), new("Grid", NoughtsContent.Write(cells))], "", hardness)
        {
            Describe = () =>
                new()
                {
                    ["size"] = size.Side,
                    ["solution"] = string.Concat(solution.Select(Letter)),
                    ["given"] = string.Concat(cells.Select(cell => NoughtsContent.IsOpen(cell) ? '.' : Letter(cell))),
                },
        };
    }

    private static char Letter(byte cell) =>
        cell == NoughtsContent.Hole ? '#'
        : (cell & NoughtsContent.O) != 0 ? 'O'
        : 'X';

    private static double Hardness(double givenShare, double roundsPerSide) =>
        (Math.Clamp((MostGiven - givenShare) / 0.2, 0, 1) + Math.Clamp(roundsPerSide - 0.5, 0, 1)) / 2;

    /// <summary>Hides symbols that can still be deduced, until only this many are given. Returns how many are.</summary>
    private static int Thin(byte[] cells, int side, int wanted, SeededRandom random)
    {
        var order = Enumerable.Range(0, cells.Length).Where(cell => NoughtsContent.IsGiven(cells[cell])).ToArray();
        random.Mix(order.AsSpan());
        var given = order.Length;
        var (pairsOf, shown, open) = (pairs.GetOrAdd(side, NoughtsDeduction.PairsOf), new byte[cells.Length], new List<int>());
        foreach (var cell in order)
        {
            if (given <= wanted)
                break;
            for (var other = 0; other < cells.Length; other++)
                shown[other] = NoughtsDeduction.Shown(cells[other], PlayerSymbol.Blank);
            shown[cell] = PlayerSymbol.Blank;
            if (!Finds(cell, shown, [.. open], pairsOf))
                continue;
            cells[cell] ^= NoughtsContent.Given;
            open.Add(cell);
            given--;
        }
        return given;
    }

    /// <summary>Whether a cell's symbol can be deduced, perhaps after those of other hidden cells.</summary>
    private static bool Finds(int cell, byte[] shown, Span<int> open, int[][] pairsOf)
    {
        while (NoughtsDeduction.Forced(shown, pairsOf[cell]) == PlayerSymbol.Blank)
        {
            var left = 0;
            foreach (var other in open)
            {
                shown[other] = NoughtsDeduction.Forced(shown, pairsOf[other]);
                if (shown[other] == PlayerSymbol.Blank)
                    open[left++] = other;
            }
            if (left == open.Length)
                return false;
            open = open[..left];
        }
        return true;
    }

    /// <summary>How many rounds a solver needs to fill the board if it places everything that is forced in each round.</summary>
    private static int Rounds(byte[] cells, int side)
    {
        var player = PlayerSymbol.Start(cells);
        var open = cells.Count(NoughtsContent.IsOpen);
        var forced = new List<(int Cell, byte Symbol)>();
        var rounds = 0;
        for (; open > 0; rounds++)
        {
            forced.Clear();
            for (var cell = 0; cell < cells.Length; cell++)
                if (NoughtsDeduction.Forced(cells, player, side, cell) is not PlayerSymbol.Blank and var symbol)
                    forced.Add((cell, symbol));
            foreach (var (cell, symbol) in forced)
                player[cell] = symbol;
            open -= forced.Count;
        }
        return rounds;
    }
}
