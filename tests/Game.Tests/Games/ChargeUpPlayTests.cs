using System.Numerics;
using Gridwise.Engine;
using Gridwise.Player.Wallet;
using Gridwise.Puzzles.ChargeUp;
using Gridwise.Rules;
using Gridwise.Rules.ChargeUp;

namespace Gridwise.Game.Tests.Games;

public sealed class ChargeUpPlayTests : IDisposable
{
    // C is a car, + is a charger.
    private const int Columns = 4;
    private const int Rows = 4;
    private const string Park = "C+..  ...C  C..+  +...";

    private readonly GameTable<PuzzleData_ChargeUp> table = new(ChargeUpScene.Build, PuzzleType.ChargeUp, Puzzle(PuzzleDifficulty.Hard));

    public void Dispose() => table.Dispose();

    [Fact]
    public void Strokes_mark_and_clear_and_the_last_mark_solves_the_puzzle()
    {
        // The floor tool is selected. A stroke doesn't skip cells, stays in its row, and leaves the charger.
        Stroke(At(3, 0), At(0, 1));
        Assert.Equal("F+FF  ....  ...+  +...", Shown());
        // A stroke that begins on floor clears floor.
        Stroke(At(0, 0), At(1, 0), At(2, 0));
        Assert.Equal(".+.F  ....  ...+  +...", Shown());

        table.Player.Press("Car");
        table.Press(At(3, 0));
        Assert.Equal(CellType.Floor, table.Model.GetPlayerCell(3, 0));
        foreach (var cell in new[] { At(0, 0), At(3, 1), At(0, 2) })
            table.Press(cell);
        Assert.Equal(Connected.East, table.Model.GetConnectedDirection(0, 0));

        // All lines have the right number of cars, so clicking the rows' numbers fills in the floor.
        for (var row = 0; row < Rows; row++)
        {
            Assert.False(table.Screen.Game.announcedCompleted);
            table.Player.Press(table.Middle(At(0, row)) - new Vector2(Board.CellSide / 2 + 50, 0));
        }
        Assert.True(table.Screen.Game.announcedCompleted);
        Assert.True(table.Model.Completed);
    }

    /// <summary>Whichever tool is selected, the car is kept, and everything can be undone in one step.</summary>
    [Theory]
    [InlineData("Car")]
    [InlineData("Floor")]
    public void A_held_car_gets_floor_round_it(string tool)
    {
        table.Player.Press("Car");
        table.Press(At(1, 1));
        table.Player.Press(tool);
        table.Player.StepSeconds(1);
        table.Player.World.Input.PointerPressed(table.Middle(At(1, 1)));
        table.Player.StepSeconds(0.8);
        table.Player.World.Input.PointerReleased(table.Middle(At(1, 1)));
        table.Player.Step();
        Assert.Equal("F+F.  FCF.  FFF+  +...", Shown());
        table.Model.Undo();
        Assert.Equal(".+..  .C..  ...+  +...", Shown());
    }

    [Fact]
    public void Keys_do_all_that_the_mouse_does()
    {
        Keys(Key.Up, Key.Space);
        Assert.Equal(1, Shown().Count(static cell => cell == 'F'));
        Keys(Key.Backspace);
        Assert.True(table.Model.Blank);
        Keys(Key.X);
        Assert.Equal(1, Shown().Count(static cell => cell == 'C'));
        // A stroke stops at the board's edge.
        table.Player.World.Input.KeyPressed(Key.X);
        Keys([.. Enumerable.Repeat(Key.Left, Columns)]);
        Assert.Equal(0, Board.Cursor % Columns);

        void Keys(params Key[] keys)
        {
            foreach (var key in keys)
                table.Player.Press(key);
        }
    }

    [Fact]
    public void X_draws_a_car_after_the_mouse_too()
    {
        table.Press(At(0, 0));
        table.Player.Press(Key.X);
        Assert.Equal((At(0, 0), "F+..  ....  ...+  +..."), (Board.Cursor, Shown()));
        table.Player.Press(Key.Down);
        table.Player.Press(Key.X);
        Assert.Equal("F+..  C...  ...+  +...", Shown());
    }

    /// <summary>The car tool doesn't replace floor, so the player may clear that by key.</summary>
    [Fact]
    public void Keys_go_on_from_a_click_that_has_changed_nothing()
    {
        table.Press(At(0, 0));
        table.Press(At(2, 0));
        table.Player.Press("Car");
        table.Press(At(0, 0));
        table.Player.Press(Key.Backspace);
        table.Player.Press(Key.Backspace);
        Assert.Equal(".+F.  ....  ...+  +...", Shown());
    }

    [Fact]
    public void Help_locks_what_is_certain_and_a_mistake_turns_it_into_a_look_for_errors()
    {
        var game = (CampsiteGame)table.Screen.Game;
        game.Clicked_HelpMe();
        Assert.True(table.Model.IsLocked(3, 0));
        table.Model.SetPlayerCell(1, 1, CellType.Car);
        game.Clicked_HelpMe();
        Assert.Equal(
            [Transactions.Helper.Help, Transactions.Helper.CheckForErrors],
            Transactions.local_transaction_list.Select(static line => (Transactions.Helper)(line[4] - '0'))
        );
    }

    private CampsiteBoard Board => table.Player.Find<CampsiteBoard>();

    private static int At(int x, int y) => y * Columns + x;

    private void Stroke(params ReadOnlySpan<int> cells)
    {
        table.Stroke(cells);
        table.Player.StepSeconds(0.5);
    }

    private string Shown() =>
        string.Join(
            "  ",
            Enumerable.Range(0, Rows).Select(y => string.Concat(Enumerable.Range(0, Columns).Select(x => ".FC+"[(int)table.Model.GetPlayerCell(x, y)])))
        );

    private static PuzzleData_ChargeUp Puzzle(PuzzleDifficulty difficulty)
    {
        var model = new PuzzleData_ChargeUp { ID = 5 };
        var cells = Park.Replace(" ", "")
            .Select(static cell =>
                cell switch
                {
                    'C' => CellType.Car,
                    '+' => CellType.Charger,
                    _ => CellType.Floor,
                }
            )
            .ToArray();
        Assert.True(model.Create(Columns, Rows, ChargeUpContent.Write(cells), null, -(int)difficulty));
        return model;
    }
}
