using Gridwise.Puzzles.Futoshiki;
using Gridwise.Rules;
using Gridwise.Rules.Futoshiki;

namespace Gridwise.Game.Tests.Games;

public sealed class FutoshikiPlayTests : IDisposable
{
    // The board is 2>1 4 3 / 3 4 1<2 / 1 3 2 4 / 4 2 3 1. The 3 in the second row is given.
    private static readonly byte[] grid =
    [
        2 | (byte)Symbol.GreaterThan_Right,
        1,
        4,
        3,
        3 | FutoshikiContent.Given,
        4 | (byte)Symbol.GreaterThan_Below,
        1 | (byte)Symbol.LessThan_Right,
        2,
        1,
        3,
        2,
        4,
        4,
        2,
        3,
        1,
    ];

    private readonly GameTable<PuzzleData_Futoshiki> table = new(FutoshikiScene.Build, PuzzleType.Futoshiki, Puzzle(PuzzleDifficulty.Hard));

    public void Dispose() => table.Dispose();

    [Fact]
    public void A_written_digit_clears_the_marks_that_lines_and_signs_rule_out()
    {
        foreach (var cell in (ReadOnlySpan<int>)[1, 5, 9, 11])
        {
            table.Press(cell);
            for (var digit = 1; digit <= 4; digit++)
                table.Player.Press($"Pencil {digit}");
        }
        table.Press(5);
        table.Player.Press("Pen 3");
        // The cell above can't be 3, and the one below must be less than 3.
        Assert.Equal([1, 2, 4], table.Model.getCellPencils(0, 1));
        Assert.Equal([1, 2], table.Model.getCellPencils(2, 1));
        Assert.Equal([1, 2, 3, 4], table.Model.getCellPencils(2, 3));
        Assert.True(table.Model.Undo());
        Assert.Equal([1, 2, 3, 4], table.Model.getCellPencils(2, 1));
    }

    [Fact]
    public void All_marks_follow_from_lines_and_chains_of_signs()
    {
        table.Model.computeAllPencilNumbers();
        Assert.Equal([2, 4], table.Model.getCellPencils(0, 0));
        Assert.Equal([1, 2, 3], table.Model.getCellPencils(0, 1));
        Assert.Equal([2, 4], table.Model.getCellPencils(1, 1));
        Assert.Equal([1, 2], table.Model.getCellPencils(1, 2));
        Assert.Equal([1, 2, 3], table.Model.getCellPencils(2, 1));
    }

    [Fact]
    public void Revealed_cells_stay_printed_after_a_restart_of_the_game()
    {
        var model = Puzzle(PuzzleDifficulty.Medium);
        model.SetDifficultyLevel(PuzzleDifficulty.Medium);
        Assert.Equal(1, Printed(model));
        model.PerformDifficultyReveal();
        Assert.Equal(3, Printed(model));
        var again = Puzzle(PuzzleDifficulty.Medium, model.GetSave());
        Assert.Equal(3, Printed(again));
        again.Restart();
        Assert.Equal(1, Printed(again));

        static int Printed(PuzzleData_Futoshiki model)
        {
            var cell = new FutoshikiCell_hand();
            return Enumerable
                .Range(0, 16)
                .Count(place =>
                {
                    model.SetupCell(place, cell);
                    return cell.IsPrinted;
                });
        }
    }

    [Fact]
    public void A_bought_digit_stays_locked_when_an_earlier_versions_save_comes()
    {
        table.Press(1);
        ((FutoshikiGame)table.Screen.Game).Clicked_SolveCell();
        // It ends after the sixteen cells: the bought 1, and a 2 in the last row.
        table.Model.RemoteSaveChanged([0, 1, .. new byte[11], 2, 0, 0], -(int)PuzzleDifficulty.Hard, false);
        table.Screen.Game.RedoUndoDone();
        table.Press(1);
        table.Player.Press("Pen 1");
        Assert.Equal((1, 2), (table.Model.getCellNumber(0, 1), table.Model.getCellNumber(3, 1)));
    }

    private static PuzzleData_Futoshiki Puzzle(PuzzleDifficulty difficulty, byte[]? save = null)
    {
        var model = new PuzzleData_Futoshiki { ID = 5 };
        Assert.True(model.Create(4, grid, save, -(int)difficulty));
        return model;
    }
}
