using System.Numerics;
using Gridwise.Engine;
using Gridwise.Player.Wallet;
using Gridwise.Puzzles.Digits;
using Gridwise.Puzzles.Sudoku;
using Gridwise.Rules;
using Gridwise.Rules.KillerSudoku;
using Gridwise.Rules.Sudoku;
using Gridwise.Scenes;
using Gridwise.Ui;
using Gridwise.Ui.Popups;

namespace Gridwise.Game.Tests.Games;

public sealed class SudokuPlayTests : IDisposable
{
    private const string Solution = "1234341221434321";

    private readonly GameTable<PuzzleData_Sudoku> table = new(SudokuScene.Build, PuzzleType.Sudoku, Puzzle("1...............".Replace('.', '0')));

    public void Dispose() => table.Dispose();

    [Fact]
    public void Keys_alone_solve_a_puzzle()
    {
        for (var cell = 0; cell < 16; cell++)
        {
            // The first arrow key shows the cursor in the middle.
            if (cell == 0)
                foreach (var key in (ReadOnlySpan<Key>)[Key.Up, Key.Up, Key.Up, Key.Left, Key.Left])
                    table.Player.Press(key);
            table.Player.Press(Key.D0 + (Solution[cell] - '0'));
            table.Player.Press(Key.Right);
            if (cell % 4 == 3)
                table.Player.Press(Key.Down);
        }
        Assert.True(table.Model.Completed);
        Assert.True(table.Screen.Game.announcedCompleted);
        // A solved board can't be changed any more.
        table.Screen.Game.RedoUndoDone();
        table.Player.Press(Key.Backspace);
        Press(1, 0, PointerButton.Right);
        table.Player.Press("Pen 1");
        Assert.True(table.Model.Completed);
    }

    [Fact]
    public void Arrows_go_on_from_a_printed_digit_that_was_clicked()
    {
        Press(0, 0);
        table.Player.Press(Key.Right);
        table.Player.Press(Key.D2);
        Assert.Equal(2, table.Model.getCellNumber(0, 1));
    }

    [Fact]
    public void An_arrow_key_counts_before_the_mouse_button_is_up()
    {
        table.Player.World.Input.PointerPressed(table.Middle(5));
        table.Player.Step();
        table.Player.Press(Key.Right);
        table.Player.World.Input.PointerReleased(table.Middle(5));
        table.Player.Press(Key.D2);
        Assert.Equal((0, 2), (table.Model.getCellNumber(1, 1), table.Model.getCellNumber(1, 2)));
    }

    [Fact]
    public void Backspace_erases_a_digit_that_was_clicked_long_ago()
    {
        Press(1, 1);
        table.Player.Press("Pen 2");
        table.Player.StepSeconds(5);
        table.Player.Press(Key.Backspace);
        Assert.Equal(2, table.Model.getCellNumber(1, 1));
        table.Player.Press(Key.Backspace);
        Assert.Equal(0, table.Model.getCellNumber(1, 1));
    }

    [Fact]
    public void An_arrow_key_that_is_held_stops_at_the_edge()
    {
        Press(1, 1);
        var keys = table.Player.World.Input;
        keys.KeyPressed(Key.Right);
        table.Player.Step();
        for (var step = 0; step < 3; step++)
        {
            keys.KeyPressed(Key.Right, repeat: true);
            table.Player.Step();
        }
        keys.KeyReleased(Key.Right);
        table.Player.Press(Key.D2);
        Assert.Equal(2, table.Model.getCellNumber(1, 3));
    }

    [Fact]
    public void Held_keys_note_digits_and_lead_back()
    {
        HeaderScene.Build(table.Screen.Node, Gridwise.Puzzles.Desk.Header.BarMode.Game).EnableUndo(table.Model);
        Press(1, 1);
        table.Player.Press(Key.D3, Key.Shift);
        table.Player.Press(Key.D4, Key.Shift);
        Assert.Equal([3, 4], table.Model.getCellPencils(1, 1));
        table.Player.Press(Key.Z, Key.Control);
        Assert.Equal([3], table.Model.getCellPencils(1, 1));
        table.Player.Press(Key.Y, Key.Control);
        Assert.Equal([3, 4], table.Model.getCellPencils(1, 1));
        table.Player.Press(Key.Z, Key.Control);
        table.Player.Press(Key.Z, Key.Control, Key.Shift);
        Assert.Equal([3, 4], table.Model.getCellPencils(1, 1));
        // Both keys may be released before the next frame.
        var keys = table.Player.World.Input;
        keys.KeyPressed(Key.Control);
        table.Player.Step();
        keys.KeyPressed(Key.Z);
        keys.KeyReleased(Key.Z);
        keys.KeyReleased(Key.Control);
        table.Player.Step();
        Assert.Equal([3], table.Model.getCellPencils(1, 1));
    }

    /// <summary>If the keys are small, the system counts quick clicks on several of them as a double click.</summary>
    [Fact]
    public void Quick_clicks_on_several_keys_all_count()
    {
        Press(1, 1);
        foreach (var digit in new[] { 1, 2, 3 })
            table.Player.Press(table.Player.Find($"Pencil {digit}").Centre, clickCount: digit);
        Assert.Equal([1, 2, 3], table.Model.getCellPencils(1, 1));
    }

    /// <summary>The mouse stays on the digit's key, and the other hand moves from cell to cell.</summary>
    [Fact]
    public void A_quick_click_counts_again_after_an_arrow_key()
    {
        var key = table.Player.Find("Pencil 2").Centre;
        Press(1, 1);
        table.Player.Press(key);
        table.Player.Press(Key.Right);
        table.Player.Press(key, clickCount: 2);
        Assert.Equal([2], table.Model.getCellPencils(1, 1));
        Assert.Equal([2], table.Model.getCellPencils(1, 2));
    }

    /// <summary>With two hands, one is still on the board when the other presses the same key again.</summary>
    [Fact]
    public void A_digit_counts_for_each_cell_however_fast_two_hands_are()
    {
        var input = table.Player.World.Input;
        var key = table.Player.Find("Pencil 2").Centre;
        Press(1, 1);
        input.PointerPressed(key, id: 1);
        input.PointerReleased(key, id: 1);
        input.PointerPressed(table.Middle(10), id: 2);
        input.PointerPressed(key, id: 3);
        input.PointerReleased(key, id: 3);
        table.Player.Step();
        Assert.Equal([2], table.Model.getCellPencils(1, 1));
        Assert.Equal([2], table.Model.getCellPencils(2, 2));
    }

    [Fact]
    public void A_digit_that_needs_Shift_is_no_pencil_mark()
    {
        Press(1, 1);
        table.Player.World.Input.KeyPressed(Key.Shift);
        table.Player.World.Input.KeyPressed(Key.D3, usesShift: true);
        table.Player.Step();
        Assert.Equal(3, table.Model.getCellNumber(1, 1));
    }

    [Fact]
    public void Escape_lets_go_of_the_chosen_cell_first()
    {
        Press(1, 1);
        Assert.True(Layers.PlayerIsFree);
        Layers.Top!.GoBack();
        table.Player.Press("Pen 3");
        Assert.Equal((0, null), (table.Model.getCellNumber(1, 1), Layers.Top));
    }

    [Fact]
    public void Keys_mend_the_cell_under_the_cursor_after_a_look_for_errors_and_after_the_menu()
    {
        table.Player.Press(Key.Right);
        table.Player.Press(Key.D1);
        ((SudokuGame)table.Screen.Game).Clicked_CheckForErrors();
        table.Player.Press(Key.D2);
        Assert.Equal(2, table.Model.getCellNumber(2, 2));
        table.Screen.Game.MorePanelAppearing();
        table.Player.Press(Key.Backspace);
        Assert.Equal(0, table.Model.getCellNumber(2, 2));
        // After Escape, no cell looks selected, and digits are only highlighted.
        Layers.Top!.GoBack();
        table.Player.Press(Key.D2);
        Assert.Equal((0, -1), (table.Model.getCellNumber(2, 2), table.Player.Find<SudokuBoard>().Cursor));
    }

    [Fact]
    public void Moving_an_enlarged_board_keeps_the_chosen_cell()
    {
        var game = (SudokuGame)table.Screen.Game;
        game.Zoom!.maxZoom = 2;
        game.Zoom.ZoomAt(table.Middle(5), 2);
        table.Press(5);
        var place = game.Zoom.Position;
        table.Player.Drag(table.Middle(6), table.Middle(6) - new Vector2(100, 0));
        Assert.NotEqual(place, game.Zoom.Position);
        table.Player.Press("Pen 3");
        Assert.Equal((3, 0), (table.Model.getCellNumber(1, 1), table.Model.getCellNumber(1, 2)));
        // A digit can be typed before the mouse button is up.
        table.Player.World.Input.PointerPressed(table.Middle(6));
        table.Player.Step();
        table.Player.Press(Key.D4);
        table.Player.World.Input.PointerReleased(table.Middle(6));
        table.Player.Step();
        Assert.Equal((3, 4), (table.Model.getCellNumber(1, 1), table.Model.getCellNumber(1, 2)));
        // Two quick presses still erase a digit.
        table.Player.StepSeconds(1);
        table.Press(5);
        table.Press(5, clickCount: 2);
        Assert.Equal(0, table.Model.getCellNumber(1, 1));
        // After a click or a drag, keys belong to the selected cell.
        table.Press(5);
        table.Player.Drag(table.Middle(6), table.Middle(6) + new Vector2(100, 0));
        table.Player.Press(Key.D3);
        table.Press(5);
        table.Player.Press(Key.Right);
        Assert.Equal((3, 4, 6), (table.Model.getCellNumber(1, 1), table.Model.getCellNumber(1, 2), table.Player.Find<SudokuBoard>().Selected));
    }

    [Fact]
    public void No_cell_is_solved_for_coins_while_a_digit_is_wrong()
    {
        var game = (SudokuGame)table.Screen.Game;
        Press(1, 0);
        table.Player.Press("Pen 3");
        Press(2, 3);
        game.Clicked_SolveCell();
        Assert.Equal(0, table.Model.getCellNumber(3, 2));
        Press(1, 0);
        table.Player.Press("Pen 2");
        Press(2, 3);
        game.Clicked_SolveCell();
        Assert.Equal(2, table.Model.getCellNumber(3, 2));
        // A bought digit can't be overwritten.
        Press(2, 3);
        table.Player.Press("Pen 4");
        Assert.Equal(2, table.Model.getCellNumber(3, 2));
    }

    [Fact]
    public void Undo_brings_the_players_marks_back_from_under_bought_ones_and_leaves_a_bought_digit()
    {
        var game = (SudokuGame)table.Screen.Game;
        Press(2, 1);
        table.Player.Press("Pencil 2");
        table.Player.Press("Pencil 3");
        Press(1, 1);
        table.Player.Press("Pencil 3");
        game.Clicked_ShowPencilNumbers();
        Assert.Equal([2, 3, 4], table.Model.getCellPencils(1, 1));
        Press(2, 3);
        game.Clicked_SolveCell();
        Assert.True(table.Model.Undo());
        Assert.Equal((3, 2), (table.Model.getCellPencils(1, 1).Single(), table.Model.getCellNumber(3, 2)));
        // The bought digit rules out the 2 above it.
        Assert.Equal([3], table.Model.getCellPencils(1, 2));
        Assert.True(table.Model.Undo());
        Assert.Equal((0, 2), (table.Model.getCellPencils(1, 1).Count, table.Model.getCellNumber(3, 2)));
        Assert.Equal(2, Transactions.local_transaction_list.Count);
    }

    [Fact]
    public void A_look_for_errors_is_paid_once_for_what_is_written()
    {
        var game = (SudokuGame)table.Screen.Game;
        Press(1, 0);
        table.Player.Press("Pen 2");
        game.Clicked_CheckForErrors();
        table.Player.Step(2);
        game.Clicked_CheckForErrors();
        Assert.Single(Transactions.local_transaction_list);
        table.Player.StepSeconds(3);
        game.Clicked_CheckForErrors();
        Assert.Single(Transactions.local_transaction_list);
        Press(2, 3);
        table.Player.Press("Pen 1");
        game.Clicked_CheckForErrors();
        Assert.Equal(2, Transactions.local_transaction_list.Count);

        // When the puzzle is opened again, the errors are still marked.
        var reopened = Puzzle("1".PadRight(16, '0'));
        reopened.restoreSave(table.Model.GetSave());
        reopened.TakeNotes(table.Model.GetNotes());
        game.PlayGame(5, reopened);
        game.OnEntered();
        table.Player.StepSeconds(1);
        Assert.Equal([14], Enumerable.Range(0, 16).Where(cell => ((DigitSquare)game.Board[cell]).ErrorAlpha > 0));
        game.Clicked_CheckForErrors();
        Assert.Equal(2, Transactions.local_transaction_list.Count);
    }

    [Fact]
    public void Each_error_that_was_paid_for_stays_marked_until_its_digit_changes()
    {
        var game = (SudokuGame)table.Screen.Game;
        foreach (var (x, y, digit) in new[] { (1, 0, 4), (2, 3, 1), (3, 1, 3) })
            Write(x, y, digit);
        game.Clicked_CheckForErrors();
        game.HandlePopupButton_Continue(PopupController.WhichPopup.PuzzleErrors);
        // Undo takes back moves, but not what was paid for.
        Write(1, 0, 2);
        Undo();
        Assert.Equal([1, 7, 14], Marked());
        Write(1, 0, 2);
        Write(0, 2, 3);
        Undo();
        Assert.Equal([7, 14], Marked());
        // The first has become right, the second is replaced by another error, and a new one is made.
        Write(2, 3, 4);
        Write(0, 2, 3);
        table.Screen.OnExiting();
        game.PlayGame(5, table.Model);
        game.OnEntered();
        Assert.Equal([7], Marked());

        IEnumerable<int> Marked() => Enumerable.Range(0, 16).Where(cell => game.Board[cell].ShowsError);

        void Undo()
        {
            Assert.True(table.Model.Undo());
            game.RedoUndoDone();
        }

        void Write(int x, int y, int digit)
        {
            game.Clicked_Cell(4 * y + x);
            game.Clicked_Pen(digit);
            table.Player.StepSeconds(1);
        }
    }

    [Fact]
    public void A_press_on_a_cell_and_a_digit_writes_it_and_clears_what_it_rules_out()
    {
        Press(3, 0);
        table.Player.Press("Pencil 2");
        table.Player.Press("Pencil 3");
        Press(1, 0);
        table.Player.Press("Pen 2");
        Assert.Equal(2, table.Model.getCellNumber(0, 1));
        Assert.Equal([3], table.Model.getCellPencils(0, 3));
        Assert.True(table.Model.Undo());
        Assert.Equal([2, 3], table.Model.getCellPencils(0, 3));
    }

    [Fact]
    public void A_digit_that_stands_in_the_way_is_refused_and_a_printed_cell_takes_none()
    {
        Press(2, 0);
        table.Player.Press("Pen 1");
        Press(0, 0);
        table.Player.Press("Pen 2");
        Assert.Equal((0, 1), (table.Model.getCellNumber(0, 2), table.Model.getCellNumber(0, 0)));
        Assert.False(table.Model.CanUndo());
    }

    [Fact]
    public void The_right_button_writes_down_a_single_mark_and_notes_all_that_is_left()
    {
        Press(1, 1);
        table.Player.Press(table.Player.Find("Pencil 4"), PointerButton.Right);
        Assert.Equal([2, 3, 4], table.Model.getCellPencils(1, 1));
        // If the pointer leaves a key while pressing it, nothing happens.
        table.Player.World.Input.PointerPressed(table.Player.Find("Pencil 4").Centre);
        table.Player.Step();
        table.Player.MoveTo(table.Player.Find("Pencil 4").Centre - new Vector2(0, 400));
        table.Player.StepSeconds(1);
        table.Player.World.Input.PointerReleased(table.Player.Find("Pencil 4").Centre - new Vector2(0, 400));
        Assert.Equal([2, 3, 4], table.Model.getCellPencils(1, 1));
        Press(2, 2);
        table.Player.Press(Key.Space);
        table.Player.Press(Key.D4);
        Press(2, 2, PointerButton.Right);
        Assert.Equal(4, table.Model.getCellNumber(2, 2));
        Press(2, 2);
        table.Player.Press(Key.Delete);
        Assert.Equal(0, table.Model.getCellNumber(2, 2));

        // If the mark isn't possible, the frame still shows where the next digit goes, and the arrow keys go on there.
        Press(3, 0);
        table.Player.Press("Pencil 1");
        Press(1, 1);
        table.Player.Press(Key.Down);
        Press(3, 0, PointerButton.Right);
        var board = table.Player.Find<SudokuBoard>();
        Assert.Equal((3, 3), (board.Selected, board.Cursor));
    }

    [Fact]
    public void A_digit_leaves_the_marks_that_still_fit_its_cage_and_those_that_tell_other_cells_apart()
    {
        byte[] solution = [.. Solution.Select(static digit => (byte)(digit - '0'))];
        var cages = CageLayout.Write([1, 1, 1, 2, 3, 3, 3, 2, 4, 4, 4, 5, 6, 6, 6, 5], solution);
        var model = new PuzzleData_Sudoku { ID = 5 };
        Assert.True(model.CreateKiller(solution, 4, cages, cages, cages, null, -(int)PuzzleDifficulty.Hard));
        using var killer = new GameTable<PuzzleData_Sudoku>(SudokuScene.Build, PuzzleType.KillerSudoku, model);
        var game = (SudokuGame)killer.Screen.Game;
        game.Clicked_Cell(0);
        game.Clicked_Pen(3);
        Mark(1, 2, 3);
        game.Clicked_Cell(0);
        game.Clicked_Pen(1);
        Assert.Equal([2, 3], model.getCellPencils(0, 1));

        // The cage in the first row has the sum 6. With a 3 in its last cell, a 4 no longer fits, but a digit elsewhere doesn't say so.
        game.Clicked_Cell(0);
        game.Clicked_Erase();
        game.Clicked_Cell(2);
        game.Clicked_Pen(3);
        Mark(0, 1, 4);
        Mark(1, 2, 4);
        game.Clicked_Cell(15);
        game.Clicked_Pen(1);
        Assert.Equal("14 24", string.Join(' ', new[] { 0, 1 }.Select(cell => string.Concat(model.getCellPencils(0, cell)))));

        void Mark(int cell, params int[] digits)
        {
            game.Clicked_Cell(cell);
            foreach (var digit in digits.Except(model.getCellPencils(0, cell)))
                game.Clicked_Pencil(digit);
        }
    }

    [Theory]
    [InlineData("1234341200000000", 8)]
    [InlineData("1234341221430000", 0)]
    [InlineData("1200341221434321", 0)]
    [InlineData("0034340001434301", 0)]
    public void An_easy_board_has_marks_unless_they_are_nearly_its_solution(string given, int marked)
    {
        var model = Puzzle(given, PuzzleDifficulty.Easy);
        Assert.Equal(marked, Enumerable.Range(0, 16).Count(cell => model.getCellPencils(cell / 4, cell % 4).Count > 0));
    }

    private void Press(int x, int y, PointerButton button = PointerButton.Left)
    {
        var board = table.Player.Find<SudokuBoard>().Rect;
        var cell = board.Width / 4;
        table.Player.Press(board.ToCanvas(new Vector2(board.LocalMin.X + (x + 0.5f) * cell, board.LocalMax.Y - (y + 0.5f) * cell)), button);
    }

    private static PuzzleData_Sudoku Puzzle(string given, PuzzleDifficulty difficulty = PuzzleDifficulty.Hard)
    {
        var levels = given.Select(digit => digit == '0' ? SudokuContent.Hidden : SudokuContent.Always).ToArray();
        var model = new PuzzleData_Sudoku { ID = 5 };
        Assert.True(model.Create(SudokuContent.Write([.. Solution.Select(digit => (byte)(digit - '0'))], levels), 4, null, -(int)difficulty));
        return model;
    }
}
