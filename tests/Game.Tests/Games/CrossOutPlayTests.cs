using System.Numerics;
using Gridwise.Engine;
using Gridwise.Player.Wallet;
using Gridwise.Puzzles.CrossOut;
using Gridwise.Rules;
using Gridwise.Rules.CrossOut;
using static Gridwise.Puzzles.CrossOut.PuzzleData_CrossOut.Cell;

namespace Gridwise.Game.Tests.Games;

public sealed class CrossOutPlayTests : IDisposable
{
    private const int Width = 4;

    // The words are WILD and WORD. Correct letters are capitals.
    private static readonly string[] Cells = ["Wf", "oI", "Lt", "eD", "Wa", "Oi", "nR", "Ds"];

    private readonly GameTable<PuzzleData_CrossOut> table = new(CrossOutScene.Build, PuzzleType.CrossOut, Puzzle());

    public void Dispose() => table.Dispose();

    [Fact]
    public void Undo_goes_on_after_help()
    {
        Tap(0, above: true);
        ((CrossOutGame)table.Screen.Game).Clicked_HelpMe();
        table.UndoAll(static () => "");
        var chosen = Assert.Single(table.Model.Grid, static cell => cell is { UserSelection: not uState.Not_Selected });
        Assert.True(chosen!.Locked);
    }

    [Fact]
    public void A_tap_keeps_a_letter_another_on_it_frees_the_cell_and_one_below_the_line_swaps()
    {
        Tap(0, above: true);
        Assert.Equal(uState.A_Selected, table.Model.Grid[0]!.UserSelection);
        Tap(0, above: true);
        Assert.Equal(uState.Not_Selected, table.Model.Grid[0]!.UserSelection);
        Tap(0, above: false);
        Assert.Equal(uState.B_Selected, table.Model.Grid[0]!.UserSelection);
        // The letters have moved: B is now above, and A below.
        Tap(0, above: false);
        Assert.Equal(uState.A_Selected, table.Model.Grid[0]!.UserSelection);
        table.Press(0, PointerButton.Right);
        Assert.Equal(uState.Not_Selected, table.Model.Grid[0]!.UserSelection);

        // A long press removes the letter, and undo restores it.
        Tap(0, above: false);
        table.Player.World.Input.PointerPressed(table.Middle(0) - new Vector2(0, 60));
        table.Player.StepSeconds(0.7);
        table.Player.World.Input.PointerReleased(table.Middle(0) - new Vector2(0, 60));
        table.Player.Step();
        Assert.Equal(uState.Not_Selected, table.Model.Grid[0]!.UserSelection);
        Assert.True(table.Model.Undo());
        Assert.Equal(uState.B_Selected, table.Model.Grid[0]!.UserSelection);

        // If there is nothing to clear, redo is still possible.
        table.Player.Press(Key.Right);
        table.Player.Press(Key.Right);
        table.Player.Press(Key.Backspace);
        Assert.True(table.Model.Redo());
    }

    [Fact]
    public void A_double_click_keeps_a_letter_like_a_single_one()
    {
        foreach (var click in new[] { 1, 2 })
            table.Player.Press(table.Middle(0) - new Vector2(0, 60), clickCount: click);
        Assert.Equal(uState.B_Selected, table.Model.Grid[0]!.UserSelection);
    }

    [Fact]
    public void Undo_while_a_letter_is_held_takes_back_nothing_else()
    {
        Tap(0, above: true);
        Tap(1, above: true);
        table.Player.World.Input.PointerPressed(table.Middle(0) - new Vector2(0, 60));
        table.Player.Step();
        table.Screen.Game.CutStroke();
        Assert.True(table.Model.Undo());
        table.Screen.RedoUndoDone();
        table.Player.StepSeconds(0.7);
        Assert.Equal(uState.A_Selected, table.Model.Grid[1]!.UserSelection);
    }

    [Fact]
    public void Typed_letters_lead_through_the_grid_and_the_message_counts()
    {
        table.Player.Press(Key.Right);
        table.Player.Type("w");
        // Both letters arrive in the same frame, from a Turkish keyboard.
        table.Player.World.Input.TextTyped("ıl");
        table.Player.Step();
        Assert.Equal("5 letters remaining to cross out.", Message);
        table.Player.Type("dwor");
        Assert.Equal("1 letter remaining to cross out.", Message);
        table.Player.Type("s");
        Assert.Equal("One letter is wrong.", Message);
        Assert.False(table.Screen.Game.announcedCompleted);
        // Help corrects errors. The last correct letter solves the puzzle.
        ((CrossOutGame)table.Screen.Game).Clicked_HelpMe();
        Assert.True(table.Screen.Game.announcedCompleted);
        ((CrossOutGame)table.Screen.Game).Clicked_HelpMe();
        Assert.Single(Transactions.local_transaction_list);
    }

    [Fact]
    public void Typing_goes_on_after_a_click_and_Backspace_goes_back_through_what_was_typed()
    {
        Tap(0, above: true);
        // There is no X. It is rejected, and Backspace is meant for it.
        table.Player.Type("itdx");
        for (var press = 0; press < 3; press++)
            table.Player.Press(Key.Backspace);
        table.Player.Type("l");
        Assert.Equal(
            [uState.A_Selected, uState.B_Selected, uState.A_Selected, uState.Not_Selected],
            table.Model.Grid[..4].Select(static cell => cell!.UserSelection)
        );
        // After an arrow key, it opens the cell with the cursor.
        table.Player.Press(Key.Left);
        table.Player.Press(Key.Left);
        table.Player.Press(Key.Backspace);
        Assert.Equal(uState.Not_Selected, table.Model.Grid[1]!.UserSelection);
    }

    [Theory]
    [InlineData("Cp,,,Ao,Ra,Mw,Tn,,", "catrm")]
    // Some also type the letters that are already there, at the start of a word or at its end.
    [InlineData("Cp,,,Ao,Ra,Mw,Tn,,", "catarm")]
    [InlineData("Cp,Ao,Tn,,,Oa,Ct,Ua,Pd", ">>>topcatcu")]
    // The cursor has left the word, and comes back.
    [InlineData("Cp,,,Ao,Ra,Mw,Tn,,", "con<<atrm")]
    public void The_cursor_follows_words_across_and_down(string cells, string keys)
    {
        var model = new PuzzleData_CrossOut { ID = 5 };
        Assert.True(model.Create(3, 3, CrossOutContent.Write(cells.Split(',')), null, -(int)PuzzleDifficulty.Hard));
        table.Screen.Game.PlayGame(5, model);
        foreach (var key in keys)
            if (key is '<' or '>')
                table.Player.Press(key == '<' ? Key.Backspace : Key.Right);
            else
                table.Player.Type($"{key}");
        Assert.True(model.Completed);
    }

    [Fact]
    public void Typing_goes_on_after_help()
    {
        table.Player.Type("w");
        for (var decided = 2; decided < Cells.Length; decided += 2)
        {
            ((CrossOutGame)table.Screen.Game).Clicked_HelpMe();
            var next = table.Model.Grid.First(static cell => cell is { UserSelection: uState.Not_Selected })!;
            table.Player.Type(next.Solution.ToString());
            Assert.True(next.IsCorrect);
        }
    }

    [Fact]
    public void Typing_goes_on_where_undo_or_redo_has_been()
    {
        table.Player.Type("f");
        table.UndoAll(static () => "");
        table.Player.Type("wi");
        table.UndoAll(static () => "");
        Assert.True(table.Model.Redo());
        table.Screen.RedoUndoDone();
        table.Player.Type("i");
        Assert.Equal([uState.A_Selected, uState.B_Selected], table.Model.Grid[..2].Select(static cell => cell!.UserSelection));
        // Backspace goes on with the letter before the one that was undone.
        Assert.True(table.Model.Undo());
        table.Screen.RedoUndoDone();
        table.Player.Press(Key.Backspace);
        Assert.Equal([uState.Not_Selected, uState.Not_Selected], table.Model.Grid[..2].Select(static cell => cell!.UserSelection));
    }

    private string Message => ((CrossOutGame)table.Screen.Game).Message!.Value;

    private void Tap(int cell, bool above) => table.Player.Press(table.Middle(cell) + new Vector2(0, above ? 60 : -60));

    private static PuzzleData_CrossOut Puzzle()
    {
        var model = new PuzzleData_CrossOut { ID = 5 };
        Assert.True(model.Create(Width, 2, CrossOutContent.Write(Cells), null, -(int)PuzzleDifficulty.Hard));
        return model;
    }
}
