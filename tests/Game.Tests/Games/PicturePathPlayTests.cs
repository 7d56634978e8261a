using Gridwise.Engine;
using Gridwise.Puzzles.PicturePath;
using Gridwise.Rules;
using Gridwise.Rules.PicturePath;
using Gridwise.Ui.Popups;

namespace Gridwise.Game.Tests.Games;

public sealed class PicturePathPlayTests : IDisposable
{
    // Two horizontal paths of 4, one of 5 around a corner, one of 2, and a single cell.
    private static readonly int[][] Paths =
    [
        [0, 1, 2, 3],
        [4, 5, 6, 7],
        [8, 12, 13, 14, 15],
        [9, 10],
        [11],
    ];

    private readonly GameTable<PuzzleData_PicturePath> table = new(PicturePathScene.Build, PuzzleType.PicturePath, Puzzle());

    private PicturePathGame Game => (PicturePathGame)table.Screen.Game;

    private PuzzleData_PicturePath Model => table.Model;

    public void Dispose() => table.Dispose();

    [Fact]
    public void Paths_are_drawn_taken_back_changed_and_joined_and_the_last_one_solves_the_puzzle()
    {
        // Move too far over another number, go back, and release before the end.
        table.Stroke(0, 2, 1, 2);
        Assert.Equal([0, 1, 2], Assert.Single(Model.IncompletePaths));
        // Draw from the open end to the matching number.
        table.Stroke(2, 3);
        Assert.Equal([0, 1, 2, 3], Assert.Single(Model.ActivePaths));
        Assert.Empty(Model.IncompletePaths);
        // Drag the end back to open the path, and then complete it from both sides.
        table.Stroke(3, 1);
        Assert.Empty(Model.ActivePaths);
        table.Stroke(3, 1);
        Assert.Single(Model.ActivePaths);

        // A path can't end on a number for another length, and can't have its full length without reaching the matching number.
        table.Stroke(8, 9);
        table.Stroke(4, 5, 6, 7);
        table.Stroke(9, 10);
        table.Press(10);
        table.Press(10, clickCount: 2);
        Assert.Equal(2, Model.ActivePaths.Count);
        table.Stroke(9, 10);
        Assert.False(Game.announcedCompleted);
        // Draw very fast, while the board is zoomed in. Afterwards, it zooms out.
        Game.Zoom!.ZoomAt((table.Middle(12) + table.Middle(15)) / 2, 1.2f);
        table.Stroke(8, 12, 15);
        Assert.True(Game.announcedCompleted);
        Assert.InRange(Game.Zoom.currentZoom, 1.05f, 1.2f);
        table.Player.StepSeconds(3);
        Assert.Equal(1, Game.Zoom.currentZoom);
        Assert.All(Enumerable.Range(0, 16), cell => Assert.Equal(1, ((PicturePath_Cell)Game.Board[cell]).Turned));
    }

    [Fact]
    public void Who_draws_a_begun_path_anew_is_shown_where_it_goes_on()
    {
        table.Stroke(0, 1, 2);
        table.Player.StepSeconds(1);
        table.Stroke(0, 1, 2, 3);
        Assert.Equal([2], Enumerable.Range(0, 16).Where(cell => ((PicturePath_Cell)Game.Board[cell]).Beacon.Strength > 0));
    }

    [Fact]
    public void An_arrow_key_doesnt_turn_a_path_that_the_mouse_is_drawing()
    {
        table.Player.World.Input.PointerPressed(table.Middle(0));
        table.Player.Step();
        table.Player.MoveTo(table.Middle(1));
        table.Player.Press(Key.Down);
        table.Player.MoveTo(table.Middle(3));
        table.Player.World.Input.PointerReleased(table.Middle(3));
        table.Player.Step();
        Assert.Equal([0, 1, 2, 3], Assert.Single(Model.ActivePaths));
    }

    [Fact]
    public void What_a_finger_draws_before_another_zooms_with_it_doesnt_count()
    {
        table.Pinch((0, 2), (13, 15));
        Assert.True(Model.Blank);
        table.Stroke(0, 1);
        table.Pinch((1, 2), (13, 15));
        Assert.Equal([0, 1], Assert.Single(Model.IncompletePaths));
    }

    [Fact]
    public void The_keyboard_draws_with_the_space_bar_held()
    {
        table.Player.Press(Key.Right);
        // The cursor starts in the middle, on cell 10.
        table.Player.World.Input.KeyPressed(Key.Space);
        table.Player.Step();
        table.Player.Press(Key.Left);
        table.Player.World.Input.KeyReleased(Key.Space);
        table.Player.Step();
        Assert.Equal([10, 9], Assert.Single(Model.ActivePaths));
        table.Player.Press(Key.Backspace);
        Assert.Empty(Model.ActivePaths);
    }

    [Fact]
    public void After_the_mouse_Backspace_shows_where_it_takes_a_path_away()
    {
        table.Stroke(9, 10);
        table.Player.Press(Key.Backspace);
        Assert.Equal((1, 10), (Model.ActivePaths.Count, Game.Board.Cursor));
        table.Player.Press(Key.Backspace);
        Assert.Empty(Model.ActivePaths);
    }

    [Fact]
    public void A_wrong_pair_is_kept_shown_and_helped_out_of()
    {
        // The ends of two paths are joined to the wrong ones.
        table.Stroke(0, 4);
        Model.StoreActivePath([0, 1, 5, 4]);
        Model.StoreActivePath([3, 2, 6, 7]);
        Game.RedoUndoDone();
        var again = Puzzle();
        again.restoreSave(Model.GetSave());
        Assert.Equal(2, again.ActivePaths.Count);
        again.GetProgressForAnalytics(out var filled, out var wrong);
        Assert.Equal((53, 53), ((int)filled, (int)wrong));

        Game.Clicked_HelpMe();
        Assert.Empty(Model.CompletedPaths);
        Game.HandlePopupButton_Continue(PopupController.WhichPopup.PuzzleErrors);
        table.Player.StepSeconds(1);
        Assert.True(((PicturePath_Cell)Game.Board[5]).Wrong > 0);
        foreach (var end in (ReadOnlySpan<int>)[1, 2])
        {
            table.Press(end);
            table.Press(end, clickCount: 2);
        }
        Assert.Empty(Model.ActivePaths);
        for (var helps = 0; !Model.Completed; helps++)
        {
            Assert.True(helps < Paths.Length);
            Game.Clicked_HelpMe();
            table.Player.StepSeconds(4);
        }
        Model.GetProgressForAnalytics(out filled, out wrong);
        Assert.Equal((100, 0), (filled, wrong));
    }

    [Fact]
    public void Each_difficulty_has_its_paths_and_saves_are_known_bytes()
    {
        // The stored puzzle has one set of paths: three cells in a row.
        byte[] stored = [255, 255, 255, 1, 255, 0, 0, 0, 1, 0x10, 0, 3, 1, 0x20, 0, 0, 1, 0x30, 0, 3];
        var model = new PuzzleData_PicturePath { ID = 5 };
        Assert.True(model.Create("Row", 3, 1, stored, null, -(int)PuzzleDifficulty.Hard));
        model.StoreIncompletePath([0, 1]);
        Assert.Equal([3, 0, 0, 0, 0, 0, 1, 0, 2, 0, 0, 1, 0, .. new byte[243]], model.GetSave());

        var three = Puzzle();
        three.SetDifficultyLevel(PuzzleDifficulty.Easy);
        Assert.Equal(2, three.GetCellData(0).Number);
        three.restoreSave([3, 0, 1, 0, 1, 0, 0, 0, 0, 0]);
        Assert.Equal((4, PuzzleDifficulty.Hard), (three.GetCellData(0).Number, three.Difficulty));
    }

    private static PuzzleData_PicturePath Puzzle()
    {
        int[][] easy = [.. Enumerable.Range(0, 8).Select(static pair => new[] { 2 * pair, 2 * pair + 1 })];
        var model = new PuzzleData_PicturePath { ID = 5 };
        Assert.True(
            model.Create("Steps", 4, 4, PathContent.Write(default, [new(200, 30, 30)], new byte[16], [easy, Paths, Paths]), null, -(int)PuzzleDifficulty.Hard)
        );
        return model;
    }
}
