using Gridwise.Engine;
using Gridwise.Player.Wallet;
using Gridwise.Puzzles.Circuit;
using Gridwise.Rules;
using Gridwise.Rules.Circuit;

namespace Gridwise.Game.Tests.Games;

public sealed class CircuitPlayTests : IDisposable
{
    private const int Side = 4;

    // A A A A
    // B B B B
    // C C D B
    // C D D B
    private static readonly int[][] paths =
    [
        [0, 1, 2, 3],
        [4, 5, 6, 7, 11, 15],
        [9, 8, 12],
        [10, 14, 13],
    ];

    private readonly GameTable<PuzzleData_Circuit> table = new(CircuitScene.Build, PuzzleType.Circuit, Puzzle());

    public void Dispose() => table.Dispose();

    [Fact]
    public void Undo_goes_on_after_help()
    {
        Draw(4, 7, 15);
        Draw(12, 8);
        ((CircuitGame)table.Screen.Game).Clicked_HelpMe();
        Assert.Equal("AAAA BBBB C..B C..B", Drawn());
        Assert.Equal(["AAAA BBBB ...B ...B"], table.UndoAll(Drawn));
    }

    [Fact]
    public void A_bought_path_stays_when_the_one_in_hand_draws_back()
    {
        Draw(4, 7, 15);
        Hold(12, 8);
        ((CircuitGame)table.Screen.Game).Clicked_HelpMe();
        Move(12);
        Release(12);
        Assert.Equal("AAAA BBBB C..B C..B", Drawn());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Help_costs_nothing_if_the_path_in_hand_is_the_last(bool looksForErrors)
    {
        var game = (CircuitGame)table.Screen.Game;
        Draw(0, 3);
        Draw(4, 7, 15);
        Draw(12, 8, 9);
        Hold(13, 14, 10);
        if (looksForErrors)
            game.Clicked_CheckForErrors();
        else
            game.Clicked_HelpMe();
        Assert.Empty(Transactions.local_transaction_list);
        Assert.True(game.announcedCompleted);
    }

    [Fact]
    public void Paths_are_drawn_from_bulb_to_bulb_until_every_cell_is_used()
    {
        // Draw one path while skipping cells, one diagonally around a corner, and one as two halves that meet.
        Draw(0, 3);
        Draw(4, 7, 15);
        Draw(12, 8);
        Draw(9, 8);
        Assert.Equal("AAAA BBBB CC.B C..B", Drawn());
        Assert.False(table.Screen.Game.announcedCompleted);
        Draw(13, 14, 10);
        Assert.True(table.Screen.Game.announcedCompleted);
        // The finished puzzle is confirmed, which locks all cells.
        Assert.All(Enumerable.Range(0, Side * Side), cell => Assert.True(table.Model.GetPlayerCellData(cell).Locked));
    }

    [Fact]
    public void What_a_stroke_cuts_comes_back_when_it_draws_back()
    {
        Draw(4, 7, 15);
        Hold(9, 5);
        Assert.Equal(".... .CBB .C.B ...B", Drawn());
        Move(9);
        Release(9);
        Assert.Equal(".... BBBB ...B ...B", Drawn());

        // If a path is picked up in the middle, its shorter part stays with its bulb, and the longer one is continued.
        Hold(6, 10);
        Release(10);
        Assert.Equal(".... BBBB ...B ...B", Drawn());
        Assert.False(table.Model.IsPathComplete(4));
        Draw(6, 5);
        Assert.True(table.Model.IsPathComplete(4));

        // A path can't go through another path's bulb.
        Draw(0, 4);
        Assert.Equal(".... BBBB ...B ...B", Drawn());
        table.Press(7);
        table.Player.World.Input.PointerPressed(table.Middle(7), clickCount: 2);
        Release(7);
        Assert.Equal(".... BBB. .... ....", Drawn());
        Assert.True(table.Model.Undo());
    }

    [Fact]
    public void Two_halves_that_have_met_stay_joined_while_the_pointer_goes_on()
    {
        Draw(15, 7);
        Hold(4, 7, 11, 7);
        Assert.True(table.Model.IsPathComplete(4));
        Move(5);
        Assert.False(table.Model.IsPathComplete(4));
        // On another way, going back shortens the path again.
        foreach (var cell in new[] { 1, 2, 6, 2 })
            Move(cell);
        Assert.Equal(".BB. BB.B ...B ...B", Drawn());
        foreach (var cell in new[] { 1, 5, 7 })
            Move(cell);
        Release(7);
        Assert.True(table.Model.IsPathComplete(4));
    }

    [Fact]
    public void A_path_that_touches_itself_goes_no_further()
    {
        Hold(9, 5, 1, 2, 6, 7);
        Assert.Equal(".CC. .CC. .C.. ....", Drawn());
        Move(1);
        Release(1);
        Assert.Equal(".C.. .C.. .C.. ....", Drawn());
    }

    [Fact]
    public void Keys_draw_while_Space_is_held_and_Backspace_deletes()
    {
        table.Player.Press(Key.Up);
        while (table.Player.Find<CircuitBoard>().Cursor != 0)
            table.Player.Press(table.Player.Find<CircuitBoard>().Cursor % Side > 0 ? Key.Left : Key.Up);
        table.Player.World.Input.KeyPressed(Key.Space);
        table.Player.Step();
        for (var i = 0; i < 3; i++)
            table.Player.Press(Key.Right);
        table.Player.World.Input.KeyReleased(Key.Space);
        table.Player.Step();
        Assert.True(table.Model.IsPathComplete(0));
        table.Player.Press(Key.Backspace);
        Assert.True(table.Model.Blank);
    }

    [Fact]
    public void Help_draws_a_path_for_good_and_a_mistake_turns_it_into_a_look_for_errors()
    {
        var game = (CircuitGame)table.Screen.Game;
        game.Clicked_HelpMe();
        var free = paths.First(path => table.Model.GetPlayerCellData(path[0]).Blank && path != paths[0]);
        Assert.Single(paths, path => path.All(cell => table.Model.GetPlayerCellData(cell).Locked));
        var wrong = new PuzzleData_Circuit.PathStroke(table.Model, free[0]);
        foreach (
            var cell in Enumerable
                .Range(0, Side * Side)
                .Where(cell => !free.Contains(cell) && table.Model.GetPlayerCellData(cell) is { Locked: false, StartEnd: false })
        )
            wrong.MoveTo(cell);
        Assert.True(table.Model.AnyErrors());
        game.Clicked_HelpMe();
        Assert.Equal(
            [Transactions.Helper.Help, Transactions.Helper.CheckForErrors],
            Transactions.local_transaction_list.Select(static line => (Transactions.Helper)(line[4] - '0'))
        );
    }

    [Fact]
    public void There_is_nothing_to_look_at_after_all_paths_were_confirmed()
    {
        var game = (CircuitGame)table.Screen.Game;
        Draw(0, 3);
        Assert.True(game.helpButton_RevealErrors!.Button.Interactable);
        game.Clicked_CheckForErrors();
        Assert.False(game.helpButton_RevealErrors.Button.Interactable);
    }

    private void Draw(params int[] way)
    {
        Hold(way);
        Release(way[^1]);
    }

    private void Hold(params int[] way)
    {
        table.Player.World.Input.PointerPressed(table.Middle(way[0]));
        table.Player.Step();
        foreach (var cell in way)
            Move(cell);
    }

    private void Move(int cell) => table.Player.MoveTo(table.Middle(cell));

    private void Release(int cell)
    {
        table.Player.World.Input.PointerReleased(table.Middle(cell));
        table.Player.StepSeconds(0.6);
    }

    /// <summary>The letter of the path in each cell.</summary>
    private string Drawn() =>
        string.Join(
            ' ',
            Enumerable
                .Range(0, Side * Side)
                .Select(cell => table.Model.GetPlayerCellData(cell))
                .Select(static cell => cell.Blank ? '.' : (char)('A' + cell.PathID - 1))
                .Chunk(Side)
                .Select(static row => new string(row))
        );

    private static PuzzleData_Circuit Puzzle()
    {
        var model = new PuzzleData_Circuit { ID = 5 };
        Assert.True(
            model.Create(
                Side,
                Side,
                CircuitContent.Write(paths.Select(static (cells, index) => (index + 1, cells)), Side, Side),
                null,
                -(int)PuzzleDifficulty.Hard
            )
        );
        return model;
    }
}
