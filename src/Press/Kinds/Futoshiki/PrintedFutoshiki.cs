using Gridwise.Rules;
using Gridwise.Rules.Futoshiki;

namespace Gridwise.Press.Kinds.Futoshiki;

/// <summary>Futoshiki of four sizes. Each is solved without guessing, and a demanding one shows no sign and no digit that could be left out, and has a long way to go.</summary>
public sealed class PrintedFutoshiki : PrintedKind
{
    public override PuzzleType Type => PuzzleType.Futoshiki;

    public override IReadOnlyList<PrintedSize> Sizes { get; } = [new(0, 4), new(0, 5), new(1, 6), new(2, 7)];

    public override PrintedPuzzle Print(PrintedSize size, PrintDesk desk)
    {
        var counts = SignCounts.For(size.Side);
        var wanted = counts.Wanted(desk.Demand);
        // Of several boards, the one whose way fits the day.
        var board = Enumerable.Range(0, counts.Draws(wanted)).Select(_ => Draw(size.Side, counts, wanted, desk.Random)).MinBy(board => Math.Abs(board.Effort - double.Lerp(counts.Least, counts.Most, desk.Demand)))!;
        var hardness = counts.Hardness(board.Effort, isBare: wanted == 0);
        var grid = board.Write();
        return new([new("Size", (long)size.Side), new("Grid", grid)], "", hardness)
        {
            Describe = () => new()
            {
                ["kind"] = Facts.Sign,
                ["size"] = size.Side,
                ["difficulty"] = Difficulties.Name(hardness),
                ["solution"] = string.Concat(grid.Select(FutoshikiContent.Digit)),
                ["given"] = string.Concat(grid.Select(cell => FutoshikiContent.IsGiven(cell) ? (char)('0' + FutoshikiContent.Digit(cell)) : '.')),
                ["right"] = Signs(grid, Symbol.LessThan_Right, Symbol.GreaterThan_Right),
                ["below"] = Signs(grid, Symbol.LessThan_Below, Symbol.GreaterThan_Below),
            },
        };
    }

    private static SignBoard Draw(int side, SignCounts counts, int wanted, SeededRandom random)
    {
        while (true)
        {
            var board = new SignBoard(side, random.Next(counts.Digits + 1), random);
            if (board.Digits > counts.Digits) continue;
            board.Thin(wanted);
            if (wanted > 0 || board.IsBare()) return board;
        }
    }

    /// <summary>How each cell compares with its neighbour on one side; a dot where no sign tells.</summary>
    private static string Signs(byte[] grid, Symbol less, Symbol greater) => string.Concat(grid.Select(cell =>
        FutoshikiContent.Signs(cell) is var signs && (signs & less) != 0 ? '<' : (signs & greater) != 0 ? '>' : '.'));
}
