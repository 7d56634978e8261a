using System.Numerics;
using Gridwise.Engine;
using Gridwise.Puzzles.PictureBlock;
using Gridwise.Rules;
using Gridwise.Rules.PictureBlock;
using Gridwise.Ui.Popups;

namespace Gridwise.Game.Tests.Games;

public sealed class PictureBlockPlayTests : IDisposable
{
    // A column of 4 at the left, a row of 3 at the top, a square of 4, a single cell, and 4 cells around its corner.
    private static readonly NumberedBlock[] Cut =
    [
        new(new(0, 0, 0, 3), 0, 1, 0),
        new(new(1, 0, 3, 0), 2, 0, 1),
        new(new(1, 1, 2, 2), 1, 2, 1),
        new(new(3, 1, 3, 2), 3, 1, 0),
        new(new(1, 3, 2, 3), 2, 3, 0),
        new(new(3, 3, 3, 3), 3, 3, 1),
    ];

    private readonly GameTable<PuzzleData_PictureBlock> table = new(PictureBlockScene.Build, PuzzleType.PictureBlock, Puzzle());

    private PictureBlockGame Game => (PictureBlockGame)table.Screen.Game;

    public void Dispose() => table.Dispose();

    [Fact]
    public void Rectangles_are_drawn_changed_and_taken_away_and_the_last_one_solves_the_puzzle()
    {
        Draw((2, 0), (3, 0), (1, 0));
        Assert.Equal(new BlockArea(1, 0, 2, 0), Drawn(2, 0));
        // The rectangle grows if its right end is dragged. It can't cover the 4 below, or end before its own number.
        Draw((2, 0), (3, 0));
        Draw((2, 0), (2, 2));
        Assert.Equal(new BlockArea(1, 0, 3, 0), Drawn(2, 0));
        Draw((3, 0), (1, 0));
        Assert.Equal(new BlockArea(1, 0, 2, 0), Drawn(2, 0));
        Assert.True(table.Model.Undo());
        Game.RedoUndoDone();
        Assert.Equal(new BlockArea(1, 0, 3, 0), Drawn(2, 0));

        Draw((1, 2), (2, 1));
        table.Player.Press(Middle(2, 1));
        table.Player.Press(Middle(2, 1), clickCount: 2);
        Assert.Null(Drawn(1, 2));
        // A single cell isn't a rectangle.
        table.Player.Press(Middle(1, 2));
        Assert.Null(Drawn(1, 2));

        Draw((1, 2), (2, 1));
        Draw((0, 1), (0, 0));
        Draw((0, 1), (0, 3));
        Draw((3, 1), (3, 2));
        Assert.False(Game.announcedCompleted);
        Draw((2, 3), (1, 3));
        Assert.True(Game.announcedCompleted);
        table.Player.StepSeconds(3);
        Assert.All(Game.Board.Blocks, static block => Assert.Equal(0, block.BorderAlpha));
    }

    [Fact]
    public void A_change_from_another_computer_waits_for_the_end_of_a_stroke()
    {
        var other = Puzzle();
        other.StoreBlock(PuzzleData_PictureBlock.GetID(0, 1), new(0, 0, 0, 3));
        table.Player.World.Input.PointerPressed(Middle(2, 0));
        table.Player.Step();
        table.Player.MoveTo(Middle(3, 0));
        table.Model.RemoteSaveChanged(other.GetSave(), -(int)PuzzleDifficulty.Hard, false);
        table.Screen.Tick();
        table.Player.World.Input.PointerReleased(Middle(3, 0));
        table.Player.Step();
        table.Screen.Tick();
        Assert.Equal((new(2, 0, 3, 0), new(0, 0, 0, 3)), (Drawn(2, 0), Drawn(0, 1)));
        Assert.Equal(2, Game.Board.Blocks.Count(static block => !block.LockedInPlace));
    }

    [Fact]
    public void Arrow_keys_leave_what_the_mouse_is_drawing()
    {
        table.Player.World.Input.PointerPressed(Middle(2, 0));
        table.Player.Step();
        table.Player.MoveTo(Middle(3, 0));
        table.Player.Press(Key.Down);
        table.Player.World.Input.PointerReleased(Middle(3, 0));
        table.Player.Step();
        Assert.Equal(new BlockArea(2, 0, 3, 0), Drawn(2, 0));
    }

    [Fact]
    public void A_stroke_that_begins_beside_a_number_makes_it_call_unless_it_draws_the_rectangle()
    {
        Draw((2, 2), (2, 1));
        table.Player.Step(6);
        Assert.Equal(
            [(1, 2)],
            Enumerable.Range(0, 16).Where(cell => ((GridNumber)Game.Board[cell]).Beacon.Strength > 0).Select(static cell => (cell % 4, cell / 4))
        );
        Assert.True(table.Model.Blank);
        // Drawing in the opposite direction gives the same rectangle.
        Draw((2, 1), (1, 2));
        Assert.Equal(new BlockArea(1, 1, 2, 2), Drawn(1, 2));
        // Draw from corner to corner, with the number in between.
        Assert.True(table.Model.Undo());
        Game.RedoUndoDone();
        Draw((2, 2), (1, 1));
        Assert.Equal(new BlockArea(1, 1, 2, 2), Drawn(1, 2));
        // A new rectangle around the number replaces the old one.
        Draw((0, 1), (0, 2));
        Draw((0, 0), (0, 3));
        Assert.Equal(new BlockArea(0, 0, 0, 3), Drawn(0, 1));
    }

    [Fact]
    public void A_rectangle_with_its_number_in_the_middle_is_replaced_from_corner_to_corner()
    {
        table.Screen.Game.PlayGame(5, Puzzle([new(new(0, 0, 2, 3), 1, 1, 0), new(new(3, 0, 3, 3), 3, 3, 1)]));
        // Both rectangles have the right size of 12.
        Draw((0, 0), (3, 2));
        Draw((0, 3), (2, 0));
        Assert.Equal(new BlockArea(0, 0, 2, 3), Assert.Single(Game.Board.Blocks).Area);
    }

    [Fact]
    public void A_narrow_rectangle_is_replaced_by_one_that_ends_at_its_number()
    {
        table.Screen.Game.PlayGame(5, Puzzle([new(new(0, 0, 0, 2), 0, 2, 0), new(new(1, 0, 3, 2), 3, 0, 1), new(new(0, 3, 3, 3), 3, 3, 0)]));
        Draw((0, 1), (0, 3));
        Assert.Equal(new BlockArea(0, 1, 0, 3), Assert.Single(Game.Board.Blocks).Area);
        Draw((0, 0), (0, 2));
        Assert.Equal(new BlockArea(0, 0, 0, 2), Assert.Single(Game.Board.Blocks).Area);
    }

    [Fact]
    public void The_keyboard_draws_and_a_long_press_completes_what_has_one_place()
    {
        table.Player.Press(Key.Up);
        for (var step = 0; step < 2; step++)
            table.Player.Press(Key.Up);
        // From the number above, move left and right while holding the space bar.
        Assert.Equal(2, Game.Board.Cursor);
        table.Player.World.Input.KeyPressed(Key.Space);
        table.Player.Step();
        table.Player.Press(Key.Right);
        table.Player.World.Input.KeyReleased(Key.Space);
        table.Player.Step();
        Assert.Equal(new BlockArea(2, 0, 3, 0), Drawn(2, 0));
        table.Player.Press(Key.Backspace);
        Assert.Null(Drawn(2, 0));

        // The 2 at the right has several possible rectangles until others limit it.
        Hold(3, 1);
        Assert.Equal((3, null), (table.Model.AutoCompleteLives, Drawn(3, 1)));
        Draw((2, 0), (3, 0));
        Draw((1, 2), (2, 1));
        table.Player.Press(Middle(3, 1), PointerButton.Right);
        Assert.Equal((3, new BlockArea(3, 1, 3, 2)), (table.Model.AutoCompleteLives, Drawn(3, 1)));
    }

    [Fact]
    public void Help_draws_the_rest_once_errors_are_shown()
    {
        Draw((2, 3), (2, 2));
        Draw((3, 1), (3, 2));
        Game.Clicked_HelpMe();
        Assert.Equal(2, table.Model.DrawnBlocks.Count);
        Game.HandlePopupButton_Continue(PopupController.WhichPopup.PuzzleErrors);
        Assert.True(table.Model.GetBlock(PuzzleData_PictureBlock.GetID(3, 1))!.Completed);
        Draw((2, 2), (2, 3));
        for (var helps = 0; !table.Model.Completed; helps++)
        {
            Assert.True(helps < Cut.Length);
            Game.Clicked_HelpMe();
            table.Player.StepSeconds(0.5);
        }
    }

    [Fact]
    public void Progress_is_saved_in_the_known_bytes()
    {
        var model = Puzzle();
        model.StoreBlock(PuzzleData_PictureBlock.GetID(0, 1), new(0, 0, 0, 3));
        model.LockedCorrectBlocks();
        model.StoreBlock(PuzzleData_PictureBlock.GetID(3, 1), new(3, 0, 3, 1));
        Assert.Equal([1, 0, 1, 0, 201, 0, 204, 0, 3, 0, 3, 1, .. new byte[244]], model.GetSave());
        // If a save refers to a block that doesn't exist, the puzzle starts again.
        model.restoreSave([1, 0, 0, 0, 99, 0]);
        Assert.True(model.Blank);
    }

    [Fact]
    public void A_publishers_large_board_with_white_blocks_can_be_solved()
    {
        const int side = 30;
        var board = Puzzle(
            [.. Enumerable.Range(0, side).Select(static row => new NumberedBlock(new(0, row, side - 1, row), 0, row, BlocksContent.White))],
            side
        );
        table.Screen.Game.PlayGame(5, board);
        Assert.Equal(Color.White, board.Blocks[^1].Color);
        for (var row = 0; row < side; row++)
            table.Stroke(row * side, row * side + side - 1);
        Assert.True(Game.announcedCompleted);
    }

    private static PuzzleData_PictureBlock Puzzle(NumberedBlock[]? cut = null, int side = 4)
    {
        var model = new PuzzleData_PictureBlock { ID = 5 };
        var stored = BlocksContent.Write([new(200, 30, 30), new(255, 255, 255)], cut ?? Cut);
        Assert.True(model.Create("Steps", side, side, stored, null, -(int)PuzzleDifficulty.Hard));
        return model;
    }

    private BlockArea? Drawn(int x, int y) => table.Model.GetDrawnBlockByID(PuzzleData_PictureBlock.GetID(x, y))?.Area;

    private void Draw(params IEnumerable<(int X, int Y)> cells) => table.Stroke([.. cells.Select(static cell => cell.Y * 4 + cell.X)]);

    private void Hold(int x, int y)
    {
        table.Player.World.Input.PointerPressed(Middle(x, y), clickCount: 1);
        table.Player.StepSeconds(0.7);
        table.Player.World.Input.PointerReleased(Middle(x, y));
        table.Player.Step();
    }

    private Vector2 Middle(int x, int y) => table.Middle(y * 4 + x);
}
