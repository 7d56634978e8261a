using Gridwise.Content;
using Gridwise.Player.Content;
using Gridwise.Press.Kinds;
using Gridwise.Puzzles.Digits;
using Gridwise.Puzzles.NoughtsCrosses;
using Gridwise.Puzzles.Sudoku;
using Gridwise.Rules;

namespace Gridwise.Game.Tests.Games;

/// <summary>Begins, closes, reopens and solves printed boards of every size at every difficulty.</summary>
public sealed class PrintedNumberGamesTests
{
    public static TheoryData<string, int, PuzzleDifficulty> Boards
    {
        get
        {
            var boards = new TheoryData<string, int, PuzzleDifficulty>();
            foreach (var name in (ReadOnlySpan<string>)["sudoku", "killer", "noughts", "futoshiki", "crosssum", "kakuro"])
            foreach (var side in PrintedKinds.Find(name)!.Sizes.Select(static size => size.Side).Distinct())
            foreach (var difficulty in (ReadOnlySpan<PuzzleDifficulty>)[PuzzleDifficulty.Easy, PuzzleDifficulty.Medium, PuzzleDifficulty.Hard])
                boards.Add(name, side, difficulty);
            return boards;
        }
    }

    [Theory, MemberData(nameof(Boards))]
    public void A_printed_board_is_played_saved_and_solved(string name, int side, PuzzleDifficulty difficulty)
    {
        var board = new Printed(name, side);
        var model = board.Open(null, 0);
        model.SetDifficultyLevel(difficulty);
        var start = model.GetSave();
        model.PerformDifficultyReveal();
        Assert.True(model.Blank);
        var revealed = model.GetSave();
        // If the game was closed before the given cells were filled in, that happens at the next start.
        Assert.Equal(revealed, board.Open(null, -(int)difficulty).GetSave());

        Fill(model, 0, side * side / 2);
        Assert.False(model.Completed);
        var restored = board.Open(model.GetSave(), model.CompletedIncludingDifficulty);
        Assert.Equal(model.GetSave(), restored.GetSave());

        Fill(restored, 0, side * side);
        Assert.Equal((int)difficulty, restored.CompletedIncludingDifficulty);
        restored.GetProgressForAnalytics(out var filled, out var errors);
        Assert.Equal((100, 0), (filled, errors));
        Assert.True(board.Open(null, restored.CompletedIncludingDifficulty).Completed);

        // After restarting the puzzle, the same cells are given.
        restored.Restart();
        Assert.Equal(start, restored.GetSave());
        restored.PerformDifficultyReveal();
        Assert.Equal(revealed, restored.GetSave());
    }

    [Theory]
    [InlineData("sudoku")]
    [InlineData("killer")]
    [InlineData("noughts")]
    [InlineData("futoshiki")]
    [InlineData("crosssum")]
    [InlineData("kakuro")]
    public void A_save_of_the_wrong_length_leaves_the_start_position(string name)
    {
        var board = new Printed(name, PrintedKinds.Find(name)!.Sizes[0].Side);
        var fresh = board.Open(null, -(int)PuzzleDifficulty.Hard).GetSave()!;
        foreach (var save in new[] { [], [3], fresh[..^1], [.. fresh, 0] })
            Assert.Equal(fresh, board.Open(save, -(int)PuzzleDifficulty.Hard).GetSave());
    }

    private static void Fill(PuzzleData model, int from, int to)
    {
        if (model is PuzzleData_NoughtX noughts)
        {
            for (var cell = from; cell < to; cell++)
            {
                noughts.GetData(cell, out var startLetter, out var solX, out var player, out _);
                if (!startLetter && player == ZeroOrXCell.Blank)
                    noughts.SetData(cell, solX, false);
            }
            noughts.isComplete(true);
            return;
        }
        var digits = (DigitPuzzle)model;
        var entry = new DigitCell();
        for (var cell = from; cell < to; cell++)
        {
            digits.SetupCell(cell, entry);
            if (entry.Solution == 0 || entry.IsFixed() || entry.IsPenned())
                continue;
            Assert.True((model as PuzzleData_Sudoku)?.CanPen(cell, entry.Solution, out _) != false);
            // Helpers never remove the solution from the pencil marks.
            if (entry.pencil)
                Assert.True(entry.Contains(entry.Solution));
            entry.PenNumber(entry.Solution, false);
            digits.StoreCell(cell, entry);
            digits.UpdatePencils(cell, entry.Solution);
        }
        digits.computeNumbersUsed();
    }

    private sealed class Printed(string name, int side)
    {
        private readonly PrintedKind kind = PrintedKinds.Find(name)!;
        private readonly ContentRow row = new(
            PrintedKinds.Find(name)!.Print(PrintedKinds.Find(name)!.Sizes.First(size => size.Side == side), PrintContext.ForOne(11)).Columns
        );

        public PuzzleData Open(byte[]? save, int completion) => PuzzleKinds.Find(kind.Type)!.Read(kind.Type, 5, row, save, completion)!;
    }
}
