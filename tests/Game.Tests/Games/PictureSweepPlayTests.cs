using System.Numerics;
using Gridwise.Engine;
using Gridwise.Player.Save;
using Gridwise.Player.Words;
using Gridwise.Puzzles.PictureSweep;
using Gridwise.Rules;
using Gridwise.Rules.PictureSweep;
using Gridwise.Ui.Popups;

namespace Gridwise.Game.Tests.Games;

public sealed class PictureSweepPlayTests : IDisposable
{
    // The given numbers. Cells of the picture have 16 added. The 4 in the corner and the 6 at the edge can be solved at once, the 2 can't.
    private static readonly byte[] Cells = [16 + 4, 16 + 6, 16, 0, 16, 16 + 8, 16, 2, 16, 16, 0, 0, 0, 0, 0, 0];

    private readonly GameTable<PuzzleData_PictureSweep> table = new(PictureSweepScene.Build, PuzzleType.PictureSweep, Puzzle());

    private PictureSweepGame Game => (PictureSweepGame)table.Screen.Game;

    public void Dispose() => table.Dispose();

    [Fact]
    public void Squares_are_marked_by_mouse_and_keys_and_the_last_one_shows_the_picture()
    {
        table.Press(0);
        table.Press(1);
        // X only chooses the cross. The mouse stays in use.
        table.Player.Type("x");
        Assert.Equal(-1, Game.Board.Cursor);
        table.Press(3);
        table.Press(1);
        Assert.Equal([pixelstate.filled, pixelstate.crossed, pixelstate.blank, pixelstate.crossed], Row(0));
        table.Press(1);
        Assert.Equal(pixelstate.blank, Row(0)[1]);

        table.Player.Press("Colour 1");
        foreach (var cell in (int[])[1, 2, 4, 5, 6, 8])
            table.Press(cell);
        Assert.False(Game.announcedCompleted);
        // The first arrow key shows the cursor at the last mark.
        table.Player.Press(Key.Right);
        table.Player.Press(Key.Right);
        table.Player.Press(Key.Space);
        Assert.True(Game.announcedCompleted);
        Assert.Equal(pixelstate.permcrossed, Row(3)[3]);
        table.Player.StepSeconds(4);
        Assert.All(Enumerable.Range(0, 16), cell => Assert.Equal(1, ((PictureSweepPixel)Game.Board[cell]).Turned));
        Assert.Equal(-1, Game.Board.Cursor);
    }

    [Fact]
    public void A_long_press_completes_what_is_certain_and_costs_a_life_when_nothing_is()
    {
        Hold(7);
        Assert.Equal((3, pixelstate.blank), (table.Model.AutoCompleteLives, Row(1)[3]));
        Assert.Equal(StringTable.Get("PictureSweep_autocomplete.lost"), Game.autoCompleteButton!.Message.Value);
        Assert.True(Game.autoCompleteButton.MessageCard.Active);
        Hold(0);
        Assert.Equal((3, pixelstate.filled, pixelstate.filled), (table.Model.AutoCompleteLives, Row(0)[0], Row(1)[1]));
        table.Press(7, PointerButton.Right);
        Assert.Equal(2, table.Model.AutoCompleteLives);

        // The 4 needs its whole square, even if one of its cells is crossed.
        Game.Clicked_Restart();
        Game.Clicked_Blank();
        table.Press(4);
        Hold(0);
        Assert.Equal((2, pixelstate.filled), (table.Model.AutoCompleteLives, Row(1)[1]));

        table.Model.AutoCompleteLives = 0;
        Hold(5);
        Assert.Equal(pixelstate.blank, Row(2)[0]);
        var coins = GameSaveManager.Coins;
        Game.Clicked_RechargeAutoComplete();
        Game.Clicked_RechargeAutoComplete();
        Assert.Equal((4, coins - 100), (table.Model.AutoCompleteLives, GameSaveManager.Coins));
    }

    [Fact]
    public void A_long_press_counts_where_it_began_even_if_the_finger_trembles()
    {
        var (input, edge) = (table.Player.World.Input, (table.Middle(6) + table.Middle(7)) / 2);
        input.PointerPressed(edge - new Vector2(4, 0), id: 1);
        input.PointerMoved(edge + new Vector2(4, 0), 1);
        table.Player.StepSeconds(0.7);
        Assert.Equal((4, pixelstate.filled), (table.Model.AutoCompleteLives, Row(1)[2]));
    }

    /// <summary>On a square with a number, the press may also become a long one.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(2)]
    public void A_double_click_marks_a_square_like_a_single_one(int cell)
    {
        table.Press(cell);
        table.Press(cell, clickCount: 2);
        Assert.Equal(pixelstate.filled, Row(0)[cell]);
    }

    [Fact]
    public void A_finger_marks_by_a_tap_and_leaves_no_mark_where_it_zooms()
    {
        table.Pinch((9, 8), (10, 11));
        Assert.True(Game.Zoom!.currentZoom > 1.2f);
        Assert.True(table.Model.IsBlank());

        var at = table.Middle(9);
        table.Player.World.Input.PointerPressed(at, id: 1);
        table.Player.World.Input.PointerReleased(at, id: 1);
        table.Player.Step();
        Assert.Equal(pixelstate.filled, Row(2)[1]);
    }

    [Fact]
    public void Help_leads_to_the_end_and_a_look_settles_what_is_right()
    {
        table.Press(0);
        table.Press(15);
        Game.Clicked_HelpMe();
        // As there is an error, that is shown instead of help.
        Assert.Equal(pixelstate.blank, Row(0)[1]);
        Game.HandlePopupButton_Continue(PopupController.WhichPopup.PuzzleErrors);
        Assert.Equal((pixelstate.permfilled, pixelstate.filled), (Row(0)[0], Row(3)[3]));
        Assert.True(table.Model.Undo());
        Game.RedoUndoDone();
        Assert.Equal((pixelstate.permfilled, pixelstate.blank), (Row(0)[0], Row(3)[3]));
        table.Press(15);

        table.Press(0);
        table.Press(15);
        Assert.Equal((pixelstate.permfilled, pixelstate.blank), (Row(0)[0], Row(3)[3]));
        // If everything on the board is confirmed, the puzzle can still be restarted.
        table.Press(1);
        Game.Clicked_CheckForErrors();
        Assert.Equal((pixelstate.permfilled, true), (Row(0)[1], table.Model.CanReset()));
        for (var helps = 0; !table.Model.Completed; helps++)
        {
            Assert.True(helps < 16);
            Game.Clicked_HelpMe();
            table.Player.StepSeconds(1);
        }
    }

    private static PuzzleData_PictureSweep Puzzle()
    {
        var model = new PuzzleData_PictureSweep { ID = 5 };
        Assert.True(model.Create("Steps", 4, 4, [.. Cells], null, null, -(int)PuzzleDifficulty.Hard));
        return model;
    }

    private pixelstate[] Row(int row) => [.. Enumerable.Range(row * 4, 4).Select(table.Model.RetreivePlayerPixel)];

    private void Hold(int cell)
    {
        table.Player.World.Input.PointerPressed(table.Middle(cell));
        table.Player.StepSeconds(0.7);
        table.Player.World.Input.PointerReleased(table.Middle(cell));
        table.Player.Step();
    }
}
