using Gridwise.Engine;
using Gridwise.Player.Save;
using Gridwise.Player.Wallet;
using Gridwise.Puzzles.Codeword;
using Gridwise.Puzzles.Letters;
using Gridwise.Rules;
using Gridwise.Rules.Codeword;

namespace Gridwise.Game.Tests.Games;

public sealed class CodewordPlayTests : IDisposable
{
    private const byte _ = CodewordContent.Block;

    // The words are TOT, ONE and TEN. 1 is T, which is given; 2 is O, 3 is N, 4 is E.
    private static readonly byte[] Grid = [1, 2, 1, 2, _, 4, 1, 4, 3];

    private readonly GameTable<PuzzleData_Codeword> table = new(CodewordScene.Build, PuzzleType.Codeword, Puzzle());

    public void Dispose() => table.Dispose();

    [Fact]
    public void Keys_write_to_all_cells_of_a_number_and_the_last_letter_solves_it()
    {
        table.Player.Press(Key.Tab);
        // A letter that is typed again stays.
        table.Player.Type("ee");
        Assert.Equal((2, true), (table.Model.IsAssigned('E'), table.Model.IsWrong(1)));
        // Typing a letter in use selects its number, wherever the cursor is.
        table.Player.Press(Key.Tab);
        table.Player.Type("e");
        table.Player.Type("o");
        Assert.Equal((2, 0), (table.Model.IsAssigned('O'), table.Model.IsAssigned('E')));
        table.Player.Press(Key.Backspace);
        Assert.False(table.Model.IsSolved(1));
        Assert.True(table.Model.Undo());
        table.Screen.Game.RedoUndoDone();
        Assert.True(table.Model.IsSolved(1));
        table.Player.Type("e");
        Assert.Equal(2, table.Model.IsAssigned('E'));
        table.Player.Type("o");
        // Given letters can't be assigned again.
        table.Player.Press(Key.Tab);
        table.Player.Type("te");
        table.Player.Press(Key.Tab);
        table.Player.Type("n");
        Assert.True(table.Screen.Game.announcedCompleted);
        // Afterwards, the on-screen keys can't change anything.
        var keys = table.Screen.Node.Get<CodewordGame>()!.Keys;
        for (var presses = 0; presses < 2; presses++)
            table.Player.Press(keys[keys.FindFree('O')]);
        Assert.True(table.Model.Completed);
    }

    [Fact]
    public void Backspace_leads_back_from_a_letter_in_use()
    {
        table.Player.Press(Key.Tab);
        table.Player.Type("o");
        table.Player.Press(Key.Tab);
        table.Player.Type("o");
        table.Player.Press(Key.Backspace);
        table.Player.Type("e");
        Assert.Equal((2, 4), (table.Model.IsAssigned('O'), table.Model.IsAssigned('E')));
    }

    [Fact]
    public void The_ring_of_the_arrows_goes_along_with_tab_and_with_a_letter_in_use()
    {
        var board = ((CodewordGame)table.Screen.Game).Board;
        // The second N selects the number that has it.
        foreach (var key in new[] { Key.Right, Key.Tab, Key.N, Key.Tab, Key.N })
        {
            if (key == Key.N)
                table.Player.Type("n");
            else
                table.Player.Press(key);
            table.Player.StepSeconds(1);
            // The cursor's cell is coloured: a white one would have more blue.
            Assert.InRange(((CrosswordLetter)board[board.Cursor]).Ground.B, 0, 0.5f);
        }
    }

    [Fact]
    public void The_first_arrow_after_a_click_leads_on()
    {
        table.Press(3);
        table.Player.Type("n");
        table.Player.Press(Key.Right);
        table.Player.Type("o");
        Assert.Equal((2, 4), (table.Model.IsAssigned('N'), table.Model.IsAssigned('O')));
    }

    [Fact]
    public void The_mouse_plays_it_and_help_shows_errors_before_it_solves()
    {
        var game = (CodewordGame)table.Screen.Game;
        table.Press(0);
        game.Clicked_SolveCell();
        Assert.Empty(Transactions.local_transaction_list);
        table.Press(1);
        // Only the ink changes.
        game.GlobalSettingsChanged(GameSaveManager.SettingsChanged.InkColor);
        table.Player.Press(game.Keys[game.Keys.FindFree('N')]);
        game.Clicked_SolveCell();
        // The first click on the key selects the number with that letter, the second removes the letter.
        table.Player.Press(game.Keys[game.Keys.FindFree('N')]);
        table.Player.Press(game.Keys[game.Keys.FindFree('N')]);
        Assert.False(table.Model.IsAnyAssigned());
        game.Clicked_SolveCell();
        Assert.Equal((2, true), (table.Model.IsAssigned('O'), table.Model.IsSettled(1)));
        // A letter that was paid for can't be wrong.
        Assert.False(game.checkForErrors!.Button.Interactable);
        Assert.Equal(
            [Transactions.Helper.CheckForErrors, Transactions.Helper.SolveCell],
            Transactions.local_transaction_list.Select(static line => (Transactions.Helper)(line[4] - '0'))
        );
    }

    [Fact]
    public void A_double_click_on_a_key_writes_its_letter()
    {
        var game = (CodewordGame)table.Screen.Game;
        table.Press(1);
        foreach (var click in new[] { 1, 2 })
            table.Player.Press(game.Keys[game.Keys.FindFree('N')].Node.Centre, clickCount: click);
        Assert.True(table.Model.IsAssigned('N') > 0);
    }

    [Fact]
    public void A_codeword_may_leave_out_a_number()
    {
        var model = Puzzle("T?ONE", [.. Grid.Select(static number => number is > 1 and < _ ? (byte)(number + 1) : number)]);
        table.Screen.Game.PlayGame(5, model);
        foreach (var (cell, letter) in new[] { (1, "o"), (5, "e"), (8, "n") })
        {
            Assert.False(model.Completed);
            table.Press(cell);
            table.Player.Type(letter);
        }
        Assert.True(model.Completed);
    }

    /// <summary>The small grid has three letters to find, and an easy one reveals four.</summary>
    [Fact]
    public void An_easy_codeword_leaves_some_letters_to_find()
    {
        Assert.True(table.Model.SetDifficultyLevel(PuzzleDifficulty.Easy));
        table.Model.PerformDifficultyReveal();
        Assert.DoesNotContain(Enumerable.Range(1, 3), table.Model.IsSolved);
    }

    private static PuzzleData_Codeword Puzzle(string letters = "TONE", byte[]? grid = null)
    {
        var solution = new byte[CodewordContent.Letters];
        foreach (var (index, letter) in letters.Index())
            solution[index] = (byte)(letter - 'A' | (index == 0 ? CodewordContent.Given : 0));
        var model = new PuzzleData_Codeword { ID = 5 };
        Assert.True(model.Create(3, 3, grid ?? Grid, solution, null, -(int)PuzzleDifficulty.Hard));
        return model;
    }
}
