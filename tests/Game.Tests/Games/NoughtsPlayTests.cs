using System.Numerics;
using Gridwise.Engine;
using Gridwise.Player.Wallet;
using Gridwise.Puzzles.NoughtsCrosses;
using Gridwise.Rules;
using Gridwise.Rules.NoughtsCrosses;

namespace Gridwise.Game.Tests.Games;

public sealed class NoughtsPlayTests : IDisposable
{
    // 1 is X, 2 is O. The first cell is given, the last one is a hole.
    private static readonly byte[] Cells = [NoughtsContent.X | NoughtsContent.Given, 1, 2, 2, 2, 1, 1, 1, 0];

    private readonly GameTable<PuzzleData_NoughtX> table = new(NoughtsScene.Build, PuzzleType.NoughtsCrosses, Puzzle());

    public void Dispose() => table.Dispose();

    [Fact]
    public void Signs_are_tapped_or_drawn_and_the_last_one_solves_the_puzzle()
    {
        for (var cell = 1; cell < 8; cell++)
        {
            var button = Cells[cell] == NoughtsContent.X ? "CrossButton" : "NoughtButton";
            if (cell % 2 == 0)
            {
                table.Press(cell);
                // Between the two signs, a double click chooses neither.
                if (cell == 2)
                    table.Press(cell, clickCount: 2);
                table.Player.StepSeconds(0.5);
                table.Player.Press(button);
            }
            else
            {
                table.Player.World.Input.PointerPressed(table.Middle(cell));
                // A player may look for a while before he draws.
                table.Player.StepSeconds(cell == 1 ? 1 : 0.2);
                table.Player.MoveTo(table.Player.Find(button).Centre);
                table.Player.World.Input.PointerReleased(table.Player.Find(button).Centre);
                table.Player.Step();
            }
            Assert.Equal(Cells[cell] == NoughtsContent.X, table.Model.isX(cell));
            Assert.Equal(cell == 7, table.Screen.Game.announcedCompleted);
        }
    }

    [Fact]
    public void What_an_easy_start_gave_stays_in_print_on_the_solved_board()
    {
        var solved = new PuzzleData_NoughtX { ID = 5 };
        Assert.True(solved.Create(3, NoughtsContent.Write(Cells), null, (int)PuzzleDifficulty.Easy));
        // One cell is always given, and four of the other seven at this difficulty.
        Assert.Equal(
            5,
            Enumerable
                .Range(0, Cells.Length)
                .Count(cell =>
                {
                    solved.GetData(cell, out var isPrinted, out _, out _, out _);
                    return isPrinted;
                })
        );
    }

    [Fact]
    public void Keys_write_and_clear_and_a_long_press_takes_a_sign_away()
    {
        table.Player.Press(Key.Left);
        table.Player.Press(Key.O);
        Assert.True(table.Model.isO(4));
        table.Player.Press(Key.Right);
        table.Player.Press(Key.X);
        Assert.True(table.Model.isX(5));
        // Help leaves the keyboard where it is.
        ((NoughtXGame)table.Screen.Game).Clicked_SolveCell();
        ((NoughtXGame)table.Screen.Game).Clicked_CheckForErrors();
        table.Player.Press(Key.Backspace);
        Assert.False(table.Model.isSet(5));
        table.Press(4, PointerButton.Right);
        Assert.False(table.Model.isSet(4));
        // Undo restores what was cleared, and changes nothing else.
        Assert.True(table.Model.Undo());
        Assert.True(table.Model.isO(4));
        // After setting a sign with the mouse, the first arrow key moves on from there.
        table.Press(5);
        table.Player.Press("CrossButton");
        table.Player.Press(Key.Up);
        table.Player.Press(Key.X);
        Assert.True(table.Model.isX(5) && table.Model.isX(2));
        // A key pressed soon after a click doesn't count as a double click.
        table.Player.Press(table.Middle(5));
        table.Player.Press(Key.O);
        Assert.True(table.Model.isO(5));
        // After a click and Backspace, nothing hides the empty cell.
        table.Press(5);
        table.Player.Press(Key.Backspace);
        Assert.False(table.Model.isSet(5) || ((NoughtXGame)table.Screen.Game).NoughtAndCrossObject!.IsOpen);
    }

    [Fact]
    public void Backspace_clears_a_sign_that_was_set_with_the_mouse()
    {
        table.Press(5);
        table.Player.Press("CrossButton");
        table.Player.Press(Key.Backspace);
        Assert.True(table.Model.isX(5));
        table.Player.Press(Key.Backspace);
        Assert.False(table.Model.isSet(5));
    }

    /// <summary>After filling the last cell, the player expects the puzzle to end.</summary>
    [Fact]
    public void A_full_board_with_an_error_says_so()
    {
        var notice = table.Screen.Game.NoErrors!;
        for (var cell = 1; cell < 7; cell++)
            table.Model.SetData(cell, Cells[cell] == NoughtsContent.X, false);
        table.Screen.Game.RedoUndoDone();
        Assert.False(notice.Node.Active);
        table.Model.SetData(7, Cells[7] != NoughtsContent.X, false);
        table.Screen.Game.RedoUndoDone();
        Assert.True(notice.Node.Active);
        table.Player.StepSeconds(4);
        Assert.False(notice.Node.Active || table.Screen.Game.announcedCompleted);
    }

    [Theory]
    [InlineData(3)]
    [InlineData(5)]
    public void A_double_click_clears_a_sign_on_either_half_of_its_cell(int neighbor)
    {
        table.Model.SetData(4, true, false);
        table.Screen.Game.RedoUndoDone();
        var place = Vector2.Lerp(table.Middle(4), table.Middle(neighbor), 0.25f);
        table.Player.Press(place);
        table.Player.StepSeconds(0.2);
        table.Player.Press(place, clickCount: 2);
        Assert.False(table.Model.isSet(4));
    }

    /// <summary>For the system, two quick clicks close to each other are a double click, even if a line runs between them.</summary>
    [Fact]
    public void Quick_clicks_on_neighboring_cells_clear_nothing()
    {
        table.Model.SetData(4, true, false);
        table.Screen.Game.RedoUndoDone();
        table.Press(1);
        table.Press(4, clickCount: 2);
        Assert.True(table.Model.isSet(4));
    }

    [Fact]
    public void A_sign_is_paid_for_only_when_it_comes()
    {
        var game = (NoughtXGame)table.Screen.Game;
        table.Model.SetData(1, false, false);
        game.Clicked_SolveCell();
        table.Model.SetData(1, true, false);
        game.Clicked_SolveCell();
        Assert.Equal(
            [Transactions.Helper.CheckForErrors, Transactions.Helper.SolveCell],
            Transactions.local_transaction_list.Select(static line => (Transactions.Helper)(line[4] - '0'))
        );
    }

    [Fact]
    public void A_bought_sign_is_right_after_the_publisher_has_corrected_it()
    {
        table.Model.SetData(1, true, true);
        var corrected = Puzzle();
        Assert.True(corrected.Create(3, NoughtsContent.Write([Cells[0], NoughtsContent.O, .. Cells[2..]]), table.Model.GetSave(), -(int)PuzzleDifficulty.Hard));
        Assert.Equal((true, true), (corrected.isO(1), corrected.IsLocked(1)));
    }

    private static PuzzleData_NoughtX Puzzle()
    {
        var model = new PuzzleData_NoughtX { ID = 5 };
        Assert.True(model.Create(3, NoughtsContent.Write(Cells), null, -(int)PuzzleDifficulty.Hard));
        return model;
    }
}
