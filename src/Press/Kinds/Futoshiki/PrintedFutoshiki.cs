using Gridwise.Rules;
using Gridwise.Rules.Futoshiki;

namespace Gridwise.Press.Kinds.Futoshiki;

/// <summary>Futoshiki of four sizes. Each is solved without guessing, and a demanding one shows no sign and no digit that could be left out, and has a long way to go.</summary>
public sealed class PrintedFutoshiki : PrintedKind
{
    /// <summary>How many boards are drawn at most in search of one that fits the day.</summary>
    private const int MostDraws = 4;

    public override PuzzleType Type => PuzzleType.Futoshiki;

    public override IReadOnlyList<PrintedSize> Sizes { get; } = [new(0, 4), new(0, 5), new(1, 6), new(2, 7)];

    public override PrintedPuzzle Print(PrintedSize size, PrintDesk desk)
    {
        var counts = SignCounts.For(size.Side);
        var wanted = counts.Wanted(desk.Demand);
        var board = Draw(size.Side, counts, wanted, double.Lerp(counts.Least, counts.Most, desk.Demand), desk.Random);
        var hardness = counts.Hardness(board.Effort, isBare: wanted == 0);
        var grid = board.Write();
        return new([new("Size", (long)size.Side), new("Grid", grid)], "", hardness)
        {
            Describe = () => new()
            {
                ["size"] = size.Side,
                ["solution"] = string.Concat(grid.Select(FutoshikiContent.Digit)),
                ["given"] = string.Concat(grid.Select(cell => FutoshikiContent.IsGiven(cell) ? (char)('0' + FutoshikiContent.Digit(cell)) : '.')),
                ["right"] = Signs(grid, Symbol.LessThan_Right, Symbol.GreaterThan_Right),
                ["below"] = Signs(grid, Symbol.LessThan_Below, Symbol.GreaterThan_Below),
            },
        };
    }

    /// <summary>Changes a board until its way fits the day, and draws another only where that fails.</summary>
    private static SignBoard Draw(int side, SignCounts counts, int wanted, double effort, SeededRandom random)
    {
        SignBoard? best = null;
        for (var draws = 0; best is null || draws < MostDraws && !best.IsNear(effort); draws++)
        {
            var board = new SignBoard(side, random.Next(counts.Digits + 1), random);
            if (board.Digits > counts.Digits) continue;
            board.Thin(wanted);
            if (wanted > 0) board.Adjust(effort);
            else if (!board.Bare()) continue;
            if (best is null || Math.Abs(board.Effort - effort) < Math.Abs(best.Effort - effort)) best = board;
        }
        return best;
    }

    /// <summary>How each cell compares with its neighbour on one side; a dot where no sign tells.</summary>
    private static string Signs(byte[] grid, Symbol less, Symbol greater) => string.Concat(grid.Select(cell =>
        FutoshikiContent.Signs(cell) is var signs && (signs & less) != 0 ? '<' : (signs & greater) != 0 ? '>' : '.'));
}
