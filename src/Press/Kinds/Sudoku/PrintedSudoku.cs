using Gridwise.Rules;
using Gridwise.Rules.Sudoku;

namespace Gridwise.Press.Kinds.Sudoku;

/// <summary>Sudoku of three sizes. The printed digits alone have one solution; the easier difficulties add more digits.</summary>
public sealed class PrintedSudoku : PrintedKind
{
    public override PuzzleType Type => PuzzleType.Sudoku;

    public override IReadOnlyList<PrintedSize> Sizes { get; } = [new(0, 4), new(1, 6), new(2, 9)];

    public override bool Graded => true;

    public override PrintedPuzzle Print(PrintedSize size, PrintDesk desk)
    {
        var random = desk.Random;
        var clues = ClueCounts.For(size.Side);
        var (board, needed) = Draw(SudokuShape.For(size.Side), clues, random);
        var hardness = clues.Hardness(board.Clues, board.Rounds, needed);

        var levels = new byte[board.Given.Length];
        Mark(levels, board.Given, SudokuContent.Always);
        board.Ease(clues.AtMedium);
        Mark(levels, board.Given, SudokuContent.FromMedium);
        board.Ease(clues.AtEasy);
        Mark(levels, board.Given, SudokuContent.OnlyEasy);

        var solution = board.Solution.ToArray();
        var grid = SudokuContent.Write(solution, levels);
        return new([new("Size", (long)size.Side), new("Grid", grid)], "", hardness)
        {
            Describe = () => new()
            {
                ["kind"] = Facts.Sign,
                ["size"] = size.Side,
                ["difficulty"] = Difficulties.Name(hardness),
                ["solution"] = Text(solution),
                ["given"] = Given(grid, PuzzleDifficulty.Hard),
                ["givenAtMedium"] = Given(grid, PuzzleDifficulty.Medium),
                ["givenAtEasy"] = Given(grid, PuzzleDifficulty.Easy),
            },
        };
    }

    /// <summary>Aims at a gentle, a middling or a demanding board in turn of chance.</summary>
    private static (ClueBoard Board, Reasoning Needed) Draw(SudokuShape shape, ClueCounts clues, SeededRandom random)
    {
        var aim = random.Next(3);
        for (var tries = 1; ; tries++)
        {
            var board = new ClueBoard(shape, random);
            board.Thin(aim switch { 0 => clues.Gentle, 1 => clues.Middling, _ => 0 }, Reasoning.Singles, inPairs: true);
            if (aim == 2) board.Thin(0, Reasoning.Pairs, inPairs: false);
            var needed = board.Grade(Reasoning.Pairs);
            if (aim < 2 || needed > Reasoning.Singles || tries == clues.DemandingTries) return (board, needed);
        }
    }

    private static void Mark(byte[] levels, byte[] given, byte level)
    {
        for (var cell = 0; cell < levels.Length; cell++)
        {
            if (given[cell] != 0 && levels[cell] == SudokuContent.Hidden) levels[cell] = level;
        }
    }

    private static string Given(byte[] grid, PuzzleDifficulty difficulty) =>
        string.Concat(grid.Select(cell => SudokuContent.IsGiven(cell, difficulty) ? (char)('0' + SudokuContent.Digit(cell)) : '.'));

    internal static string Text(IEnumerable<byte> digits) => string.Concat(digits.Select(digit => (char)('0' + digit)));
}
