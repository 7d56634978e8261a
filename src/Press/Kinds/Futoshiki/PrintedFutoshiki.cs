using Gridwise.Rules;
using Gridwise.Rules.Futoshiki;

namespace Gridwise.Press.Kinds.Futoshiki;

/// <summary>Futoshiki in four sizes, each solvable without guessing. Hard boards take longer, and none of their signs and digits can be left out.</summary>
public sealed class PrintedFutoshiki : PrintedKind
{
    /// <summary>How many boards are generated at most to find one with the wanted effort.</summary>
    private const int MostDraws = 4;

    public override PuzzleType Type => PuzzleType.Futoshiki;

    public override IReadOnlyList<PrintedSize> Sizes { get; } = [new(0, 4), new(0, 5), new(1, 6), new(2, 7)];

    public override PrintedPuzzle Print(PrintedSize size, PrintContext desk)
    {
        var counts = SignCounts.For(size.Side);
        var wanted = counts.Wanted(desk.Demand);
        var board = Draw(size.Side, counts, wanted, double.Lerp(counts.Least, counts.Most, desk.Demand), desk.Random);
        var hardness = counts.Hardness(board.Effort, isBare: wanted == 0);
        var grid = board.Write();
        return new([new("Size", (long)size.Side), new("Grid", grid)], "", hardness)
        {
            Describe = () =>
                new()
                {
                    ["size"] = size.Side,
                    ["solution"] = string.Concat(grid.Select(FutoshikiContent.Digit)),
                    ["given"] = string.Concat(grid.Select(cell => FutoshikiContent.IsGiven(cell) ? (char)('0' + FutoshikiContent.Digit(cell)) : '.')),
                    ["right"] = Signs(grid, Symbol.LessThan_Right, Symbol.GreaterThan_Right),
                    ["below"] = Signs(grid, Symbol.LessThan_Below, Symbol.GreaterThan_Below),
                },
        };
    }

    /// <summary>Generates a board and adjusts it until its effort is close to the wanted one. If that fails, it tries another board.</summary>
    private static SignBoard Draw(int side, SignCounts counts, int wanted, double effort, SeededRandom random)
    {
        SignBoard? best = null;
        for (var draws = 0; best is null || draws < MostDraws && !best.IsNear(effort); draws++)
        {
            var board = new SignBoard(side, random.Next(counts.Digits + 1), random);
            if (board.Digits > counts.Digits)
                continue;
            board.Thin(wanted);
            if (wanted > 0)
                board.Adjust(effort);
            else if (!board.Bare())
                continue;
            if (best is null || Math.Abs(board.Effort - effort) < Math.Abs(best.Effort - effort))
                best = board;
        }
        return best;
    }

    /// <summary>How each cell compares with its neighbour on one side; a dot if there is no sign.</summary>
    private static string Signs(byte[] grid, Symbol less, Symbol greater) =>
        string.Concat(
            grid.Select(cell =>
                FutoshikiContent.Signs(cell) is var signs && (signs & less) != 0 ? '<'
                : (signs & greater) != 0 ? '>'
                : '.'
            )
        );
}
