using System.Numerics;
using Gridwise.Engine;
using Gridwise.Player.Wallet;
using Gridwise.Puzzles.Bridges;
using Gridwise.Rules;
using Gridwise.Ui;
using Gridwise.Ui.Popups;

namespace Gridwise.Game.Tests.Games;

/// <summary>Plays a board of 5 x 5 cells. The islands are 3, 3 and 1 at the top, 1 and 2 at the sides, and 2 and 2 at the bottom.</summary>
public sealed class BridgesPlayTests : IDisposable
{
    private const int A = 0;
    private const int B = 2;
    private const int C = 4;
    private const int D = 10;
    private const int Across = 12;
    private const int E = 14;
    private const int F = 22;
    private const int G = 24;

    private readonly GameTable<PuzzleData_Bridges> table = new(BridgesScene.Build, PuzzleType.Bridges, Puzzle());

    private BridgesGame Game => (BridgesGame)table.Screen.Game;

    public void Dispose() => table.Dispose();

    [Fact]
    public void Undo_goes_on_after_help()
    {
        Tap(A, B);
        Game.Clicked_HelpMe();
        Assert.Equal("20000000", Shown());
        Assert.Equal(["10000000"], table.UndoAll(Shown));

        string Shown() => string.Concat(table.Model.Board.Bridges.ToArray());
    }

    [Fact]
    public void A_bought_bridge_stays_when_a_finger_is_lifted_from_its_place()
    {
        var (input, between) = (table.Player.World.Input, table.Middle((A + B) / 2));
        input.PointerPressed(between, id: 1);
        table.Player.Step();
        while (table.Model.Board[0] == 0)
            Game.Clicked_HelpMe();
        var built = table.Model.Board.Count;
        input.PointerReleased(between, id: 1);
        table.Player.Step();
        Assert.Equal(built, table.Model.Board.Count);
    }

    /// <summary>Otherwise, undo would restore a bridge across the one that was paid for, or take that away.</summary>
    [Fact]
    public void Undo_ends_where_help_has_built_across_an_older_bridge()
    {
        Draw(D, E);
        Tap(Across);
        while (table.Model.CanUndo())
            Game.Clicked_HelpMe();
        // Otherwise, undo would be possible until help has solved the puzzle.
        Assert.False(Game.announcedCompleted);
    }

    [Fact]
    public void Bridges_are_tapped_and_drawn_and_the_last_one_solves_the_puzzle()
    {
        Tap(A, B);
        Draw(B, A);
        Assert.Equal(2, table.Model.Board.Count);
        // There can't be a third bridge, nor one to an island that isn't in line, nor one across another.
        Draw(B, A);
        Draw(A, G);
        Assert.Equal(2, table.Model.Board.Count);
        Draw(D, E);
        Draw(B, F);
        Assert.Equal(3, table.Model.Board.Count);
        // The bridge in the way is removed with a tap, restored with undo, and then removed for good.
        Tap(Across);
        Assert.Equal(2, table.Model.Board.Count);
        Assert.True(table.Model.Undo());
        Game.RedoUndoDone();
        Assert.Equal(3, table.Model.Board.Count);
        Tap(Across);

        Draw(A, D);
        // Each island is joined to the one tapped before it.
        Tap(C, E, G, F);
        Assert.False(Game.announcedCompleted);
        Draw(F, B);
        Assert.True(Game.announcedCompleted);
        Assert.True(table.Model.Completed);
    }

    [Fact]
    public void A_chosen_island_stays_after_help_the_menu_and_a_click_beside_the_board()
    {
        Tap(F);
        table.Player.Press(new Vector2(5, World.Height / 2));
        table.Screen.MorePanelAppearing();
        Game.Clicked_HelpMe();
        Game.Clicked_CheckForErrors();
        var built = table.Model.Board.Count;
        Tap(G);
        Assert.Equal(built + 1, table.Model.Board.Count);
    }

    [Fact]
    public void Escape_lets_go_of_the_chosen_island_first()
    {
        Tap(A);
        Layers.Top!.GoBack();
        Tap(B);
        Assert.Equal(0, table.Model.Board.Count);
        Layers.Top!.GoBack();
        Assert.Null(Layers.Top);
    }

    [Fact]
    public void Arrows_lead_from_island_to_island_and_build_with_shift()
    {
        table.Player.Press(Key.Up);
        while (Game.Board.Cursor != A)
            table.Player.Press(Game.Board.Cursor % 5 > 0 ? Key.Left : Key.Up);
        table.Player.Press(Key.Right, Key.Shift);
        table.Player.Press(Key.Right, Key.Shift);
        Assert.Equal(2, table.Model.Board.Count);
        table.Player.Press(Key.Right, Key.Control);
        Assert.Equal((1, A), (table.Model.Board.Count, Game.Board.Cursor));
        table.Player.Press(Key.Down);
        Assert.Equal(D, Game.Board.Cursor);
    }

    [Fact]
    public void A_held_arrow_key_leads_on_and_on_but_builds_one_bridge()
    {
        var (player, keys) = (table.Player, table.Player.World.Input);
        Tap(A);
        keys.KeyPressed(Key.Shift);
        Hold(Key.Right);
        keys.KeyReleased(Key.Shift);
        Hold(Key.Right);
        Assert.Equal((1, C), (table.Model.Board.Count, Game.Board.Cursor));

        void Hold(Key key)
        {
            keys.KeyPressed(key);
            player.Step();
            keys.KeyPressed(key, repeat: true);
            player.Step();
            keys.KeyReleased(key);
            player.Step();
        }
    }

    [Fact]
    public void Arrows_go_on_from_an_island_that_was_clicked()
    {
        Tap(A);
        table.Player.Press(Key.Right, Key.Shift);
        Assert.Equal((1, A), (table.Model.Board.Count, Game.Board.Cursor));
        Tap(A);
        table.Player.Press(Key.Down);
        Assert.Equal(D, Game.Board.Cursor);
        // Other keys don't let go of the first island.
        Tap(A);
        table.Player.Press(Key.Space);
        Tap(B);
        Assert.Equal(2, table.Model.Board.Count);
    }

    [Fact]
    public void Help_finds_errors_first_and_is_paid_for_what_it_did()
    {
        Draw(D, E);
        Game.Clicked_HelpMe();
        Game.HandlePopupButton_Continue(PopupController.WhichPopup.PuzzleErrors);
        // An error that is still marked isn't sold again.
        Draw(A, B);
        Game.Clicked_HelpMe();
        Assert.Equal(2, table.Model.Board.Count);
        Tap(Across);
        while (!Game.announcedCompleted)
            Game.Clicked_HelpMe();
        var paid = Transactions.local_transaction_list.Select(static line => (Transactions.Helper)(line[4] - '0')).ToArray();
        Assert.Equal(Transactions.Helper.CheckForErrors, paid[0]);
        Assert.All(paid[1..], static helper => Assert.Equal(Transactions.Helper.Help, helper));
        Assert.InRange(paid.Length, 5, 8);
    }

    [Fact]
    public void A_new_start_at_Easy_gives_its_bridges_whatever_stood_in_their_way()
    {
        table.Model.SetDifficultyLevel(PuzzleDifficulty.Easy);
        Game.DoDifficultyReveal();
        var given = table.Model.GetSave();
        table.Model.Board.Place([]);
        Draw(D, E);
        Game.Clicked_Restart();
        Assert.Equal(given, table.Model.GetSave());
        Assert.True(table.Model.Board.Count >= 2 && !table.Model.AnyErrors() && !table.Model.CanUndo());
    }

    [Fact]
    public void A_puzzle_whose_given_bridges_were_all_removed_gives_them_again_when_it_is_opened()
    {
        table.Model.SetDifficultyLevel(PuzzleDifficulty.Easy);
        Game.DoDifficultyReveal();
        var given = table.Model.GetSave();
        table.Model.Board.Place([]);
        Game.PlayGame(5, table.Model);
        Assert.True(Game.CanDoDifficultyReveal());
        Game.DoDifficultyReveal();
        Assert.Equal(given, table.Model.GetSave());
    }

    /// <summary>Given bridges are right, so the player would pay for nothing.</summary>
    [Fact]
    public void Only_bridges_of_the_player_can_be_checked_for_errors()
    {
        table.Model.SetDifficultyLevel(PuzzleDifficulty.Easy);
        Game.DoDifficultyReveal();
        var reopened = Puzzle(table.Model.GetSave(), PuzzleDifficulty.Easy);
        Game.PlayGame(5, reopened);
        Game.OnEntered();
        Assert.False(Game.helpButton_RevealErrors!.Button.Interactable);
        Game.Clicked_HelpMe();
        Assert.True(Game.helpButton_RevealErrors.Button.Interactable);
    }

    [Fact]
    public void Wrong_bridges_that_were_paid_for_stay_marked()
    {
        Draw(D, E);
        Game.HandlePopupButton_Continue(PopupController.WhichPopup.PuzzleErrors);
        Draw(A, B);
        table.Screen.OnExiting();
        Game.PlayGame(5, table.Model);
        Assert.Equal([D, E], Enumerable.Range(0, 25).Where(cell => Game.Board[cell].ShowsError));
    }

    /// <summary>Four islands of 2 in a square. Two separate pairs would match all numbers, but aren't connected.</summary>
    [Fact]
    public void Islands_that_are_cut_off_make_themselves_heard_and_help_joins_them()
    {
        var model = new PuzzleData_Bridges { ID = 6 };
        Assert.True(model.Create(3, 3, Convert.FromHexString("00040014200502502241"), null, -(int)PuzzleDifficulty.Hard));
        using var square = new GameTable<PuzzleData_Bridges>(BridgesScene.Build, PuzzleType.Bridges, model);
        var game = (BridgesGame)square.Screen.Game;
        foreach (var cell in new[] { 0, 2, 0, 6, 8, 6 })
            game.Clicked_Cell(cell);
        Assert.True(model.Board.IsFull);
        square.Player.StepSeconds(0.1);
        Assert.Equal(2, Enumerable.Range(0, 9).Count(cell => ((BridgesCell)game.Board[cell]).RefusedAlpha > 0));
        Assert.False(game.announcedCompleted);

        game.Clicked_Restart();
        for (var islands = 4; islands > 0; islands--)
            Assert.True(model.FindHint(new SeededRandom(1), out var lane, out var amount) && amount == 1 && Build(lane));
        Assert.True(model.IsCompleted());

        bool Build(int lane)
        {
            model.JoinIslands(lane, 1);
            return true;
        }
    }

    private void Tap(params int[] cells)
    {
        foreach (var cell in cells)
        {
            table.Press(cell);
            table.Player.StepSeconds(0.5);
        }
    }

    private void Draw(int from, int to)
    {
        table.Player.Drag(table.Middle(from), table.Middle(to));
        table.Player.StepSeconds(0.5);
    }

    private static PuzzleData_Bridges Puzzle(byte[]? save = null, PuzzleDifficulty difficulty = PuzzleDifficulty.Hard)
    {
        var model = new PuzzleData_Bridges { ID = 5 };
        Assert.True(model.Create(5, 5, Convert.FromHexString("00070024200640040240424424504441"), save, -(int)difficulty));
        return model;
    }
}
