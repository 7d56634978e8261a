/*
 * Prints a Sudoku by drawing one hard board and adding digits to it twice, so that a single grid
 * serves all three difficulties. Print lets Draw choose the board, rates it, and calls Mark after
 * each stage to note at which level a digit first appears. The order matters, as Ease changes the
 * same board that was rated.
 */
using Gridwise.Rules;
using Gridwise.Rules.Sudoku;

namespace Gridwise.Press.Kinds.Sudoku;

/// <summary>Sudoku in three sizes. The given digits have a unique solution; the easier difficulties add more digits.</summary>
public sealed class PrintedSudoku : PrintedKind
{
    /// <summary>From this demand on (Thursday's), boards have as few digits as singles allow.</summary>
    private const double BareFrom = 0.45;

    public override PuzzleType Type => PuzzleType.Sudoku;

    public override IReadOnlyList<PrintedSize> Sizes { get; } = [new(0, 4), new(1, 6), new(2, 9)];

    public override bool Graded => true;

    public override PrintedPuzzle Print(PrintedSize size, PrintContext desk)
    {
        var clues = ClueCounts.For(size.Side);
        var (board, needed) = Draw(SudokuShape.For(size.Side), clues, desk);
        // Rated before the first Ease, so that only the digits of the hardest version count.
        var hardness = clues.Hardness(board.Clues, board.Rounds, needed);

        var levels = new byte[board.Given.Length];
        Mark(levels, board.Given, SudokuContent.Always);
        // Clues is read anew for each Ease, so the second goal builds on the count reached by
        // then: 26 digits with a step of 6 lead to 32, and from there to 38.
        board.Ease(board.Clues + clues.Step);
        Mark(levels, board.Given, SudokuContent.FromMedium);
        board.Ease(board.Clues + clues.Step);
        Mark(levels, board.Given, SudokuContent.OnlyEasy);

        var solution = board.Solution.ToArray();
        var grid = SudokuContent.Write(solution, levels);
        return new([new("Size", (long)size.Side), new("Grid", grid)], "", hardness)
        {
            Describe = () =>
                new()
                {
                    ["size"] = size.Side,
                    ["solution"] = Text(solution),
                    ["given"] = Given(grid, PuzzleDifficulty.Hard),
                    ["givenAtMedium"] = Given(grid, PuzzleDifficulty.Medium),
                    ["givenAtEasy"] = Given(grid, PuzzleDifficulty.Easy),
                },
        };
    }

    /// <summary>The harder the page, the fewer digits are given.
    /// For the hardest pages, it generates several boards and returns the one that needs the most advanced reasoning.</summary>
    private static (ClueBoard Board, Reasoning Needed) Draw(SudokuShape shape, ClueCounts clues, PrintContext desk)
    {
        var wanted = ClueCounts.Wanted(desk.Demand);
        if (wanted == Reasoning.Singles)
        {
            var easy = new ClueBoard(shape, desk.Random);
            // The goal falls evenly from Gentle to Bare and stays there from BareFrom on: between
            // 39 and 26, a demand of 0.3 is two thirds of the way and gives 30.
            easy.Thin((int)Math.Round(double.Lerp(clues.Gentle, clues.Bare, Math.Min(1, desk.Demand / BareFrom))), wanted);
            return (easy, easy.Grade(wanted));
        }
        (ClueBoard Board, Reasoning Needed)? best = null;
        // Stops at the first board that needs the wanted reasoning. DemandingTries is at least 1
        // for each size, so best is set after the loop.
        for (var tries = 0; tries < clues.DemandingTries && best?.Needed != wanted; tries++)
        {
            var board = new ClueBoard(shape, desk.Random);
            board.Thin(0, wanted);
            var needed = board.Grade(wanted);
            if (best is null || needed > best.Value.Needed)
                best = (board, needed);
        }
        return best!.Value;
    }

    /// <summary>
    /// Cells that already have a level keep it, so a later call marks just the digits added since
    /// the previous one.
    /// </summary>
    private static void Mark(byte[] levels, byte[] given, byte level)
    {
        for (var cell = 0; cell < levels.Length; cell++)
        {
            if (given[cell] != 0 && levels[cell] == SudokuContent.Hidden)
                levels[cell] = level;
        }
    }

    /// <summary>
    /// One character per cell, with a dot where the digit isn't given at this difficulty.
    /// </summary>
    private static string Given(byte[] grid, PuzzleDifficulty difficulty) =>
        string.Concat(grid.Select(cell => SudokuContent.IsGiven(cell, difficulty) ? (char)('0' + SudokuContent.Digit(cell)) : '.'));

    internal static string Text(IEnumerable<byte> digits) => string.Concat(digits.Select(digit => (char)('0' + digit)));
}
