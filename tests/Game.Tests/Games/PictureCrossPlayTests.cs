using System.Numerics;
using Gridwise.Engine;
using Gridwise.Player.Content;
using Gridwise.Player.Save;
using Gridwise.Player.Wallet;
using Gridwise.Puzzles.PictureCross;
using Gridwise.Rules;
using Gridwise.Rules.PictureCross;
using Gridwise.Scenes;
using Gridwise.Ui.Popups;

namespace Gridwise.Game.Tests.Games;

public sealed class PictureCrossPlayTests : IDisposable
{
    private const int Side = 5;

    /// <summary>An arrow that points down.</summary>
    private static readonly string[] Arrow = [".###.", ".###.", "#####", ".###.", "..#.."];

    private GameTable<PuzzleData_PictureCross>? table;

    private PuzzleData_PictureCross Model => table!.Model;

    public void Dispose() => table?.Dispose();

    [Fact]
    public void Strokes_keep_to_a_line_set_or_clear_and_skip_no_cell()
    {
        Play(Puzzle(Arrow));
        Stroke(PointerButton.Left, 0, 0, 4, 2);
        Shows("#####", ".....", ".....");
        // The right button marks empty cells with crosses, and leaves filled ones.
        Stroke(PointerButton.Right, 1, 2, 1, 0);
        Shows("#####", ".x...", ".x...");
        // A stroke that begins on a filled cell clears.
        Stroke(PointerButton.Left, 0, 0, 0, 4);
        Shows(".####", ".x...", ".x...");
        Stroke(PointerButton.Left, 1, 1, 4, 1);
        Shows(".####", ".x...", ".x...");
        table!.Player.Type("x");
        Stroke(PointerButton.Left, 0, 1, 4, 1);
        Shows(".####", "xxxxx", ".x...");
        Assert.True(Model.Undo());
        table.Screen.Game.RedoUndoDone();
        Shows(".####", ".x...", ".x...");
    }

    /// <summary>Many people double-click everything. A quick click on the next cell counts, too.</summary>
    [Fact]
    public void A_double_click_does_the_same_as_a_single_one()
    {
        Play(Puzzle(Arrow));
        Click(0, 1, 2);
        Click(1, 3);
        Shows("##...");
        Click(0, 1, 2);
        Click(1, 3);
        Shows(".....");

        void Click(int column, params ReadOnlySpan<int> counts)
        {
            foreach (var count in counts)
                table!.Player.Press(Middle(column, 0), clickCount: count);
        }
    }

    [Fact]
    public void A_stroke_keeps_its_color_while_the_other_hand_selects_the_next()
    {
        var model = PictureCrossSamples.Colored();
        model.PerformDifficultyReveal();
        Play(model);
        table!.Player.World.Input.PointerPressed(Middle(2, 9));
        table.Player.MoveTo(Middle(3, 9));
        table.Player.Type("2");
        table.Player.MoveTo(Middle(4, 9));
        table.Player.World.Input.PointerReleased(Middle(4, 9));
        table.Player.Step();
        Stroke(PointerButton.Left, 6, 9, 7, 9);
        Assert.Equal([2, 2, 2, 0, 3, 3], Enumerable.Range(2, 6).Select(column => model.Pixels[9, column] & 0x0F));
    }

    [Fact]
    public void An_undo_in_the_middle_of_a_stroke_takes_that_stroke_back()
    {
        Play(Puzzle(Arrow));
        var header = HeaderScene.Build(table!.Screen.Node, Gridwise.Puzzles.Desk.Header.BarMode.Game);
        header.SetGameScreen(table.Screen);
        header.EnableUndo(Model);
        Stroke(PointerButton.Left, 0, 0, 1, 0);
        table.Player.World.Input.PointerPressed(Middle(0, 1));
        table.Player.MoveTo(Middle(3, 1));
        table.Player.Press(Key.Z, Key.Control);
        table.Player.MoveTo(Middle(4, 1));
        table.Player.World.Input.PointerReleased(Middle(4, 1));
        table.Player.Step();
        Shows("##...", ".....");
    }

    [Fact]
    public void Keys_draw_from_the_crosshair_and_the_wheel_changes_the_tool()
    {
        Play(Puzzle(Arrow));
        var keys = table!.Player.World.Input;
        // The first arrow key shows the crosshair in the middle.
        foreach (var key in (ReadOnlySpan<Key>)[Key.Up, Key.Up, Key.Up, Key.Left])
            table.Player.Press(key);
        keys.KeyPressed(Key.Space);
        table.Player.Step();
        table.Player.Press(Key.Right);
        table.Player.Press(Key.Right);
        keys.KeyReleased(Key.Space);
        table.Player.Step();
        Shows(".###.", ".....");
        table.Player.Press(Key.Backspace);
        Shows(".##..", ".....");
        table.Player.Scroll(table.Player.Find<PictureGrid>().Node, 1);
        table.Player.Press(Key.Space);
        Shows(".##x.", ".....");
        // It doesn't change it during a stroke.
        keys.PointerPressed(Middle(0, 1));
        keys.Wheel(Middle(0, 1), Vector2.UnitY);
        keys.PointerReleased(Middle(0, 1));
        table.Player.Step();
        Stroke(PointerButton.Left, 1, 1, 1, 1);
        Shows(".##x.", "xx...");
        // After the mouse, the first key only shows where the next one counts.
        table.Player.Press(Key.Backspace);
        Shows(".##x.", "xx...");
        table.Player.Press(Key.Backspace);
        Shows(".##x.", "x....");
    }

    [Fact]
    public void The_crosshair_is_pushed_from_anywhere_and_the_tools_act_on_its_cell()
    {
        Play(Puzzle(Arrow));
        var player = table!.Player;
        player.Press("Plotting");
        Stroke(PointerButton.Left, 1, 0, 1, 0);
        Shows(".....");
        player.Press("Colour 1");
        Shows(".#...");
        Stroke(PointerButton.Left, 0, 4, 2, 4);
        player.Press("Cross");
        Shows(".#.x.");
        player.Press("Colour 1");
        Shows(".#.#.");
        player.Press("eraser");
        Shows(".#...", ".....", ".....");
        // A stroke from the crosshair can also begin on the clues. A click on these does nothing.
        player.Press(Middle(-1, 3));
        Stroke(PointerButton.Left, -1, 3, 0, 3);
        player.Press("Colour 1");
        Shows(".#..#", ".....", ".....");
        player.Press("eraser");
        // With the wand, one stroke begins at the crosshair, wherever the pointer is.
        Stroke(PointerButton.Left, 0, 2, 0, 2);
        player.Scroll(player.Find<PictureGrid>().Node, 1);
        player.Press("wand");
        Stroke(PointerButton.Left, 1, 4, 3, 4);
        Shows(".#...", ".....", "xxx..");
        Stroke(PointerButton.Left, 1, 4, 3, 4);
        Shows(".#...", ".....", "xxx..");
        // In the normal mode, a stroke that begins on a cross fills the empty cells.
        player.Press("Plotting");
        player.Press("Colour 1");
        Stroke(PointerButton.Left, 2, 2, 4, 2);
        Shows(".#...", ".....", "xxx##");
    }

    [Fact]
    public void The_outer_ring_of_a_medium_puzzle_is_given_and_stays()
    {
        Play(Puzzle(Arrow, PuzzleDifficulty.Medium));
        Shows("x###x", "x...x", "#...#", "x...x", "xx#xx");
        Stroke(PointerButton.Left, 2, 1, 2, 4);
        Shows("x###x", "x.#.x", "#.#.#", "x.#.x", "xx#xx");
        Stroke(PointerButton.Left, 0, 0, 0, 4);
        Shows("x###x", "x.#.x", "#.#.#", "x.#.x", "xx#xx");

        // If nothing else has to be filled, a restart solves the puzzle.
        table!.Screen.Game.PlayGame(5, Puzzle(["#####", "#...#", "#...#", "#...#", "#####"], PuzzleDifficulty.Medium));
        table.Screen.Game.Clicked_Restart();
        Assert.True(table.Screen.Game.announcedCompleted);
    }

    [Fact]
    public void A_look_for_errors_costs_nothing_if_the_stroke_in_hand_is_the_last()
    {
        Play(Puzzle(["##...", ".....", ".....", ".....", "....."]));
        table!.Player.World.Input.PointerPressed(Middle(0, 0));
        table.Player.MoveTo(Middle(1, 0));
        ((PictureCrossGame)table.Screen.Game).Clicked_CheckForErrors();
        Assert.Empty(Transactions.local_transaction_list);
        Assert.True(table.Screen.Game.announcedCompleted);
    }

    [Fact]
    public void A_picture_that_fits_all_clues_is_solved_even_if_it_is_another()
    {
        Play(Puzzle([".#...", "#....", ".....", ".....", "....."]));
        Stroke(PointerButton.Left, 0, 0, 0, 0);
        Assert.False(Model.Completed);
        Stroke(PointerButton.Left, 1, 1, 1, 1);
        Assert.True(Model.Completed);
        Assert.True(table!.Screen.Game.announcedCompleted);
        Shows("#xxxx", "x#xxx");
        Stroke(PointerButton.Left, 3, 3, 3, 3);
        Assert.Equal(pixelstate.crossed, Model.RetrievePlayerPixel(3, 3));
    }

    [Fact]
    public void A_complete_line_lights_up_and_a_tap_crosses_its_blanks()
    {
        Play(Puzzle(Arrow));
        Stroke(PointerButton.Left, 1, 0, 3, 0);
        var strip = table!.Player.Find<HorizontalValues>("Row 1");
        Assert.Equal(1, strip.HelperLevel);
        table.Player.StepSeconds(0.4);
        table.Player.Press(strip);
        Shows("x###x", ".....");
        Assert.Equal(0, strip.HelperLevel);
    }

    [Fact]
    public void Strokes_can_begin_up_to_half_a_cell_beside_the_grid()
    {
        Play(Puzzle(Arrow));
        Stroke(PointerButton.Left, -0.9f, 0, 2.4f, 0);
        Stroke(PointerButton.Right, 4, -0.9f, 4, 1.4f);
        Stroke(PointerButton.Left, 4.9f, 2, 2.6f, 2);
        Stroke(PointerButton.Left, 0, 4.6f, 0, 2.6f);
        Stroke(PointerButton.Left, -1.2f, 1, 2, 1);
        Shows("###.x", "....x", "...##", "#....", "#....");
        // On a highlighted line, this is still a click, even if the hand trembles.
        Play(Puzzle(Arrow));
        Stroke(PointerButton.Left, 1, 0, 3, 0);
        table!.Player.StepSeconds(0.4);
        Stroke(PointerButton.Left, -0.9f, 0, -0.9f, 0.1f);
        Shows("x###x", ".....");
    }

    [Fact]
    public void Help_shows_a_line_with_a_step_and_draws_nothing_wrong()
    {
        Play(Puzzle(Arrow));
        for (var hints = 0; !Model.Completed && hints < 50; hints++)
        {
            table!.Player.Press("Help with a line");
            if (hints == 0)
                table.Player.Press("Use it");
            table.Player.StepSeconds(0.4);
            table.Player.Press("Draw it");
            table.Player.StepSeconds(0.4);
            var game = (PictureCrossGame)table.Screen.Game;
            if (game.HighlighterHelpers_Active(out _) > 0)
                game.Clicked_UseAllHelpers();
            Model.GetProgressForAnalytics(out _, out var errors);
            Assert.Equal(0, errors);
        }
        Assert.True(Model.Completed);
    }

    [Fact]
    public void A_paid_hint_outlives_undo_and_redo()
    {
        Play(Puzzle(Arrow));
        var game = (PictureCrossGame)table!.Screen.Game;
        Stroke(PointerButton.Right, 0, 0, 0, 0);
        game.Clicked_HelpMe();
        var lit = game.HighlighterHelpers_Active(out var allFree);
        Assert.True(lit > 0 && !allFree);
        Assert.True(Model.Undo());
        game.RedoUndoDone();
        Assert.True(game.HighlighterHelpers_Active(out allFree) > 0 && !allFree);
    }

    [Fact]
    public void Whoever_spends_his_last_coins_on_a_line_is_offered_its_step_and_no_coins()
    {
        Play(Puzzle(Arrow));
        var (player, game) = (table!.Player, (PictureCrossGame)table.Screen.Game);
        AllScenes.Register();
        player.World.LoadScene("Puzzle Data");
        PuzzleDataManager.instance!.LoadData();
        var popups = PopupsScene.BuildFirst(player.World.Show(Node.Filling("Popups")));
        GameSaveManager.Stats.SetPuzzlesCompleted(PuzzleType.PictureCross, 1);
        GameSaveManager.UpdateCurrency_Remote(PuzzleDataManager.instance.GetConfigInt(PuzzleType.PictureCross, "HelperCostText"), 0);
        game.Clicked_HelpMe();
        Assert.Equal(0, GameSaveManager.Coins);
        game.Clicked_HelpMe();
        Assert.Equal(PopupController.WhichPopup.PictureCrossHelpAvailable, popups.GetActivePopup()?.type);
    }

    /// <summary>Otherwise, the player would have to pay for the same line again.</summary>
    [Fact]
    public void Undo_leaves_a_paid_line_as_it_was_drawn()
    {
        Play(Puzzle(Arrow));
        var game = (PictureCrossGame)table!.Screen.Game;
        Stroke(PointerButton.Right, 0, 0, 0, 0);
        game.Clicked_HelpMe();
        table.Player.StepSeconds(0.4);
        table.Player.Press("Draw it");
        var drawn = Marks();
        Assert.True(drawn > 1);
        table.UndoAll(static () => "");
        Assert.Equal(drawn - 1, Marks());

        int Marks() => Enumerable.Range(0, Side * Side).Count(cell => Model.RetrievePlayerPixel(cell / Side, cell % Side) != pixelstate.blank);
    }

    [Fact]
    public void A_restart_clears_the_board_even_if_a_finger_rests_on_it()
    {
        Play(Puzzle(Arrow));
        Stroke(PointerButton.Left, 0, 0, 4, 0);
        table!.Player.World.Input.PointerPressed(Middle(0, 1), id: 1);
        table.Player.Step();
        table.Screen.Game.Clicked_Restart();
        Shows(".....", ".....");
    }

    [Fact]
    public void A_paid_line_stays_when_a_finger_that_clears_marks_moves_on()
    {
        // Only the second column has a next step.
        Play(Puzzle(["#....", ".##..", ".#...", ".#..#", ".#.#."]));
        var (player, input) = (table!.Player, table.Player.World.Input);
        Stroke(PointerButton.Left, 1, 4, 1, 4);
        ((PictureCrossGame)table.Screen.Game).Clicked_HelpMe();
        player.StepSeconds(0.4);
        input.PointerPressed(Middle(1, 4), id: 1);
        player.Step();
        player.Press("Draw it");
        input.PointerMoved(Middle(1, 0), 1);
        player.Step();
        input.PointerReleased(Middle(1, 0), id: 1);
        player.Step();
        Shows(".....", ".#...", ".#...", ".#...", ".....");
    }

    private void Play(PuzzleData_PictureCross model)
    {
        table?.Dispose();
        table = new GameTable<PuzzleData_PictureCross>(PictureCrossScene.Build, PuzzleType.PictureCross, model);
        table.Player.Step();
    }

    private void Stroke(PointerButton button, float fromColumn, float fromRow, float toColumn, float toRow)
    {
        table!.Player.DragWith(button, 1, Middle(fromColumn, fromRow), Middle(toColumn, toRow));
    }

    private Vector2 Middle(float column, float row)
    {
        var grid = table!.Player.Find<PictureGrid>();
        return grid.Rect.ToCanvas(new Vector2(grid.Rect.LocalMin.X + (column + 0.5f) * grid.CellSize, grid.Rect.LocalMax.Y - (row + 0.5f) * grid.CellSize));
    }

    private void Shows(params string[] rows) =>
        Assert.Equal(
            rows,
            rows.Select((_, row) => string.Concat(Enumerable.Range(0, Side).Select(column => ".x#"[(int)Model.RetrievePlayerPixel(row, column)])))
        );

    private static PuzzleData_PictureCross Puzzle(string[] picture, PuzzleDifficulty difficulty = PuzzleDifficulty.Hard)
    {
        var cells = new byte[Side, Side];
        for (var row = 0; row < Side; row++)
        for (var column = 0; column < Side; column++)
            cells[row, column] = picture[row][column] == '#' ? (byte)1 : (byte)0;
        var model = new PuzzleData_PictureCross { ID = 5 };
        Assert.True(model.Create("Sample", Side, Side, PictureCrossContent.Write(cells), false, null, null, -(int)difficulty));
        return model;
    }
}
