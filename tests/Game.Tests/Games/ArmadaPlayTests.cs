using System.Numerics;
using Gridwise.Engine;
using Gridwise.Player.Wallet;
using Gridwise.Puzzles.Armada;
using Gridwise.Rules;
using Gridwise.Rules.Armada;

namespace Gridwise.Game.Tests.Games;

public sealed class ArmadaPlayTests : IDisposable
{
    private const int Columns = 5;

    // The left end of a boat in the second row is given.
    private const string Fleet = "~~~~O" + "~<>~~" + "~~~~~" + "O~~<>";

    private readonly GameTable<PuzzleData_Armada> table = new(ArmadaScene.Build, PuzzleType.Armada, Puzzle(Fleet, Columns, 6));

    private ArmadaGame Game => (ArmadaGame)table.Screen.Game;

    public void Dispose() => table.Dispose();

    [Fact]
    public void Strokes_mark_boats_and_water_and_the_last_mark_solves_the_puzzle()
    {
        // Given cells don't change, and such a click can't be undone.
        Stroke(1, 1, 1, 1);
        Assert.False(table.Model.CanUndo());
        // A stroke only marks empty cells, and boats take the shape that is known so far.
        Stroke(3, 3, 4, 3);
        Assert.Equal("....." + ".<..." + "....." + "...=>", Shown());
        // There can't be water where the given boat continues. A boat ends at water.
        table.Player.Press("Water");
        Stroke(2, 1, 2, 1);
        Stroke(2, 3, 0, 3);
        Assert.Equal("....." + ".<..." + "....." + "~~~<>", Shown());
        // A stroke that begins on water clears water.
        Stroke(0, 3, 0, 3);
        Stroke(4, 0, 4, 0, PointerButton.Right);
        Stroke(0, 3, 0, 3, PointerButton.Right);
        Assert.DoesNotContain("Now mark the water", table.Player.Words);
        Stroke(2, 1, 2, 1, PointerButton.Right);
        Assert.Contains("Now mark the water", table.Player.Words);
        Assert.Equal("....o" + ".<=.." + "....." + "o~~<>", Shown());

        // All lines have the right number of boats, so clicking the numbers fills in the water.
        for (var row = 0; row < 3; row++)
        {
            Assert.False(Game.announcedCompleted);
            table.Player.Press(Point(4, row) + new Vector2(Game.Board.CellSide / 2 + 49, 0));
        }
        Assert.Equal(Fleet, Shown());
        Assert.True(Game.announcedCompleted);
    }

    [Fact]
    public void A_stroke_draws_on_while_the_other_hand_selects_the_next_tool()
    {
        table.Player.World.Input.PointerPressed(Point(0, 3));
        table.Player.MoveTo(Point(1, 3));
        table.Player.Type("2");
        // While the mouse draws, keys don't.
        table.Player.Press(Key.Space);
        table.Player.Press(Key.Up);
        table.Player.MoveTo(Point(4, 3));
        table.Player.World.Input.PointerReleased(Point(4, 3));
        table.Player.Step();
        Stroke(0, 2, 1, 2);
        Assert.Equal("~~..." + "<===>", Shown()[^10..]);
    }

    [Fact]
    public void Enter_fills_both_lines_of_the_cursor_and_undo_takes_that_back_at_once()
    {
        var before = Shown();
        foreach (var key in (ReadOnlySpan<Key>)[Key.Left, Key.Left, Key.Enter])
            table.Player.Press(key);
        Assert.Equal(".~..." + ".<..." + "~~~~~" + ".~...", Shown());
        Assert.Equal([before], table.UndoAll(Shown));
    }

    /// <summary>The next puzzle of this kind is played in the same game.</summary>
    [Fact]
    public void Space_marks_nothing_until_the_cursor_shows()
    {
        var before = Shown();
        table.Player.Press(Key.Left);
        Game.PlayGame(5, table.Model);
        table.Player.Press(Key.Space);
        Assert.Equal(before, Shown());
    }

    /// <summary>Many people double-click everything. A quick click on the next cell counts, too.</summary>
    [Fact]
    public void A_double_click_marks_a_blank_cell_and_clears_any_mark()
    {
        Click(0, 1, 2);
        Click(1, 3);
        Assert.Equal("<o...", Shown()[..5]);
        Click(0, 1, 2);
        Assert.Equal(".o...", Shown()[..5]);
        table.Press(3, PointerButton.Right);
        Assert.Equal(".o.~.", Shown()[..5]);
        Click(3, 1, 2);
        Assert.Equal(".o...", Shown()[..5]);

        void Click(int cell, params ReadOnlySpan<int> counts)
        {
            foreach (var count in counts)
                table.Press(cell, clickCount: count);
        }
    }

    [Fact]
    public void Help_finds_errors_first_is_paid_for_reasons_and_free_without()
    {
        // It isn't determined which two corners contain the boats.
        using var corners = new GameTable<PuzzleData_Armada>(ArmadaScene.Build, PuzzleType.Armada, Puzzle("O~~" + "~~~" + "~~O", 3));
        var game = (ArmadaGame)corners.Screen.Game;
        corners.Model.SetPlayerCell(1, true);
        game.Clicked_HelpMe();
        corners.Model.SetPlayerCell(1, null);
        corners.Press(1, PointerButton.Right);
        game.Clicked_HelpMe();
        game.Clicked_HelpMe();
        Assert.Equal(4, corners.Model.Chart.Cells.Count(aCellState.Blank));
        game.Clicked_HelpMe();
        Assert.Equal(aCellState.Buoy_Single, corners.Model.Chart[0]);
        Assert.Equal(
            [Transactions.Helper.CheckForErrors, Transactions.Helper.Help, Transactions.Helper.Help],
            Transactions.local_transaction_list.Select(static line => (Transactions.Helper)(line[4] - '0'))
        );
        // The free step stays, too, and the player's own mark can still be undone.
        Assert.True(corners.Model.Undo());
        Assert.Equal((true, aCellState.Blank), (corners.Model.Chart.IsBoat(0), corners.Model.Chart[1]));
    }

    [Fact]
    public void What_was_paid_for_stays_when_a_finger_that_clears_marks_moves_on()
    {
        Stroke(0, 3, 0, 3);
        var input = table.Player.World.Input;
        input.PointerPressed(Point(0, 3), id: 1, clickCount: 1);
        table.Player.Step();
        while (!table.Model.Chart.IsBoat(3 + 3 * Columns))
            Game.Clicked_HelpMe();
        var before = Shown();
        input.PointerMoved(Point(3, 3), 1);
        table.Player.Step();
        input.PointerReleased(Point(3, 3), id: 1);
        Assert.Equal(before, Shown());
    }

    private void Stroke(int fromX, int fromY, int toX, int toY, PointerButton button = PointerButton.Left)
    {
        if ((fromX, fromY) == (toX, toY))
            table.Player.Press(Point(fromX, fromY), button);
        else
            table.Player.DragWith(button, 8, Point(fromX, fromY), Point(toX, toY));
        table.Player.StepSeconds(0.5);
    }

    private Vector2 Point(int x, int y) => table.Middle(y * Columns + x);

    /// <summary>The visible state of each cell: "." is empty, "=" is a middle part, "o" is a part whose ends aren't known.</summary>
    private string Shown() =>
        string.Concat(
            table
                .Model.Chart.Cells.ToArray()
                .Select(static state =>
                    state switch
                    {
                        aCellState.Blank => '.',
                        aCellState.Water => '~',
                        aCellState.Buoy_Single => 'O',
                        aCellState.Boat_Left => '<',
                        aCellState.Boat_Right => '>',
                        aCellState.Boat_MiddleH => '=',
                        _ => 'o',
                    }
                )
        );

    private static PuzzleData_Armada Puzzle(string fleet, int columns, params int[] printed)
    {
        var cells = fleet
            .Select(static sign =>
                sign switch
                {
                    'O' => aCellState.Buoy_Single,
                    '<' => aCellState.Boat_Left,
                    '>' => aCellState.Boat_Right,
                    _ => aCellState.Water,
                }
            )
            .ToArray();
        var sea = new ArmadaSolution(columns, cells.Length / columns, cells, [.. cells.Select((_, cell) => printed.Contains(cell))]);
        var model = new PuzzleData_Armada { ID = 5 };
        Assert.True(model.Create(sea.Width, sea.Height, ArmadaContent.Write(sea), null, -(int)PuzzleDifficulty.Medium));
        return model;
    }
}
