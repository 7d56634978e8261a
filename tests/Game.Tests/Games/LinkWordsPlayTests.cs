using Gridwise.Engine;
using Gridwise.Player.Wallet;
using Gridwise.Puzzles.LinkWords;
using Gridwise.Rules;

namespace Gridwise.Game.Tests.Games;

public sealed class LinkWordsPlayTests : IDisposable
{
    private const int Width = 4;

    // The words are SNOW and DUSK, joined by SEND at the left. Lower-case letters are given.
    private const string Grid = "SNOw;E   ;N   ;DUsK;SNOENDUK;SNOW;DUSK;SEND";

    private readonly GameTable<PuzzleData_LinkWords> table = new(LinkWordsScene.Build, PuzzleType.LinkWords, Puzzle());

    public void Dispose() => table.Dispose();

    [Fact]
    public void The_keyboard_alone_solves_it_from_word_to_word()
    {
        table.Player.Press(Key.Tab);
        // N is needed twice. Typing a letter that isn't available has no effect.
        table.Player.Type("SNXO");
        Assert.Equal("SNOw", Row(0));
        table.Player.Press(Key.Tab);
        table.Player.Type("D");
        table.Player.Press(Key.Backspace);
        table.Player.Type("DKU");
        Assert.False(table.Screen.Game.announcedCompleted);
        Assert.Equal("DKsU", Row(3));
        // Go back from the end of the word.
        table.Player.Press(Key.Backspace);
        table.Player.Press(Key.Backspace);
        Assert.Equal("D s ", Row(3));
        table.Player.Type("UK");
        table.Player.Press(Key.Tab);
        table.Player.Type("EN");
        Assert.True(table.Screen.Game.announcedCompleted);
    }

    [Fact]
    public void A_word_typed_in_full_passes_the_letters_that_stand_in_it()
    {
        table.Player.Press(Key.Tab);
        table.Player.Press(Key.Tab);
        // The S is given, so another one is still available for the word above.
        table.Player.Type("DUSK");
        Assert.Equal("DUsK", Row(3));
    }

    [Fact]
    public void A_double_letter_typed_in_full_stays_in_its_word()
    {
        var model = Play(4, 3, "PUsS;    ;SPIT;PUSSPIT;PUSS;SPIT");
        table.Player.Press(Key.Tab);
        table.Player.Type("PUSS");
        table.Player.Press(Key.Tab);
        table.Player.Type("SPIT");
        Assert.True(model.Completed);
    }

    [Fact]
    public void A_word_is_typed_in_full_after_a_click_on_its_first_open_square()
    {
        var model = Play(4, 3, "pUPS;    ;SPIT;UPSSPIT;PUPS;SPIT");
        table.Press(1);
        table.Player.Type("PUPS");
        Assert.Equal("pUPS", string.Concat(Enumerable.Range(0, 4).Select(model.GetCell)));
    }

    [Fact]
    public void A_word_is_typed_in_full_after_a_click_below_a_letter_of_a_solved_word()
    {
        // Another S is still available for DUSK.
        var model = Play(4, 4, "SNOw;E   ;N   ;DUSK;SNOENDUSK;SNOW;DUSK;SEND");
        table.Player.Press(Key.Tab);
        table.Player.Type("SNO");
        table.Press(4);
        table.Player.Type("SEND");
        Assert.Equal("SEND", string.Concat(Enumerable.Range(0, 4).Select(row => model.GetCell(row * 4))));
    }

    /// <summary>The player clicks a letter of a wrong word, and types the word again, or only the rest from there.</summary>
    [Theory]
    [InlineData("KUSD", 0, "DUSK")]
    [InlineData("DKSU", 3, "DUSK")]
    [InlineData("DKSU", 1, "USK")]
    [InlineData("DKSU", 1, "UK")]
    [InlineData("DNSK", 1, "USK")]
    // He only corrects the two letters that he has swapped.
    [InlineData("UDK", 0, "DU")]
    [InlineData("KUSD", 0, "DUSK", 2)]
    public void A_wrong_word_is_typed_again_after_a_click_on_one_of_its_letters(string typed, int clicked, string again, int clicks = 1)
    {
        table.Press(12);
        table.Player.Type(typed);
        for (var click = 1; click <= clicks; click++)
            table.Press(12 + clicked, clickCount: click);
        table.Player.Type(again);
        Assert.Equal("DUsK", Row(3));
        Assert.Equal("   w", Row(0));
    }

    [Fact]
    public void A_word_with_a_wrong_end_is_typed_again_after_a_click_on_its_first_letter()
    {
        var model = Play(4, 3, "PUPS;    ;SPIT;PUPSSPIT;PUPS;SPIT");
        table.Player.Type("PUPT");
        table.Press(0);
        table.Player.Type("PUPS");
        Assert.Equal("PUPS", string.Concat(Enumerable.Range(0, 4).Select(model.GetCell)));
    }

    [Fact]
    public void A_wrong_word_is_typed_again_with_printed_letters_that_have_no_key()
    {
        // Only the S has a key, for the other word.
        var model = Play(5, 3, "spARK;     ;SEND ;ARKSEND;SPARK;SEND");
        table.Press(2);
        table.Player.Type("RAK");
        table.Press(3);
        table.Player.Type("SPARK");
        Assert.Equal("spARK", string.Concat(Enumerable.Range(0, 5).Select(model.GetCell)));
    }

    [Fact]
    public void A_wrong_letter_before_a_given_one_is_corrected_at_once()
    {
        var model = Play(4, 3, "BALl;    ;SPIT;BALSPIT;BALL;SPIT");
        table.Player.Press(Key.Tab);
        table.Player.Type("BAS");
        table.Player.Press(Key.Backspace);
        table.Player.Type("L");
        Assert.Equal('L', model.GetCell(2));
    }

    [Theory]
    // The word is full before its last letter, which lands in the next one.
    [InlineData("PUPS;    ;SPIT;PUPSSPIT", "PSUPS", 5, "PUPSSPIT")]
    [InlineData("pUps;    ;SPIT;USPIT", "PIPS", 3, "UPSSPIT")]
    public void Backspace_goes_back_into_a_wrong_word(string grid, string typed, int backspaces, string again)
    {
        var model = Play(4, 3, $"{grid};PUPS;SPIT");
        table.Player.Type(typed);
        for (var times = 0; times < backspaces; times++)
            table.Player.Press(Key.Backspace);
        table.Player.Type(again);
        Assert.True(model.Completed);
    }

    /// <summary>He has forgotten a printed letter, swapped one or two, or typed another before it that doesn't exist.</summary>
    [Theory]
    [InlineData("sTarT;     ;SPARE;TTSPARE;START;SPARE", "STRTSPARE")]
    [InlineData("STaRT;     ;SPARE;STRTSPARE;START;SPARE", "STRATSPARE")]
    [InlineData("staRT;     ;SPARE;RTSPARE;START;SPARE", "SATRTSPARE")]
    [InlineData("StaRT;     ;SPARE;SRTSPARE;START;SPARE", "SXTARTSPARE")]
    public void A_slip_at_printed_letters_puts_no_other_into_a_wrong_square(string grid, string typed)
    {
        var model = Play(5, 3, grid);
        table.Player.Type(typed);
        Assert.True(model.Completed);
    }

    [Fact]
    public void Whoever_leaves_out_printed_letters_can_also_type_a_wrong_word()
    {
        var model = Play(5, 3, "WhAlE;     ;SPILL;WAESPILL;WHALE;SPILL");
        table.Player.Type("SAL");
        Assert.Equal("ShAlL", string.Concat(Enumerable.Range(0, 5).Select(model.GetCell)));
    }

    [Fact]
    public void A_click_on_a_printed_letter_chooses_its_word()
    {
        table.Press(14);
        table.Player.Type("DUSK");
        Assert.Equal("DUsK", Row(3));
    }

    [Fact]
    public void The_mouse_writes_and_takes_back_and_a_right_word_stays()
    {
        table.Press(0);
        PressLetter('S');
        // Two words need this as their second letter, so the player has to choose.
        PressLetter('N');
        Assert.Equal("S  w", Row(0));
        table.Press(1);
        PressLetter('N');
        table.Press(0);
        Assert.Equal(" N w", Row(0));
        PressLetter('S');
        // The word down needs it sooner.
        PressLetter('E');
        table.Press(2);
        PressLetter('O');
        Assert.Equal("SNOw", Row(0));
        table.Press(1);
        Assert.Equal("SNOw", Row(0));
        Assert.Equal("DKNU", Waiting);
        Assert.True(table.Model.Undo());
        table.Screen.Game.RedoUndoDone();
        Assert.Equal("DKNOU", Waiting);
    }

    [Fact]
    public void A_paid_letter_survives_undo_and_with_an_error_the_player_pays_for_seeing_it()
    {
        var game = (LinkWordsGame)table.Screen.Game;
        table.Press(0);
        PressLetter('S');
        table.Press(12);
        game.Clicked_HelpMe();
        // Undo removes the S, but not the letters bought since.
        Assert.True(table.Model.Undo());
        Assert.Equal("   wd s ", Row(0) + Row(3));
        Assert.True(!table.Model.CanUndo() && table.Model.Redo());
        table.Screen.Game.RedoUndoDone();
        table.Press(4);
        PressLetter('K');
        game.Clicked_HelpMe();
        Assert.Equal(
            [Transactions.Helper.Help, Transactions.Helper.CheckForErrors],
            Transactions.local_transaction_list.Select(static line => (Transactions.Helper)(line[4] - '0'))
        );
        // Bought letters are kept after restarting the puzzle, and after closing the game.
        game.Clicked_Restart();
        Assert.Equal("d s ", Row(3));
        Assert.Equal("EKNNOSU", Waiting);
        var again = Puzzle(table.Model.GetSave());
        Assert.Equal('d', again.GetCell(12));
    }

    [Fact]
    public void A_full_board_that_is_wrong_says_so_again_when_it_is_opened()
    {
        var game = (LinkWordsGame)table.Screen.Game;
        table.Player.Press(Key.Tab);
        table.Player.Type("SNO");
        table.Player.Press(Key.Tab);
        table.Player.Type("DKU");
        table.Player.Press(Key.Tab);
        table.Player.Type("EN");
        Assert.True(game.completeWithErrorsPanel!.Node.Active);
        table.Player.StepSeconds(5);
        Assert.False(game.completeWithErrorsPanel.Node.Active);
        game.PlayGame(5, table.Model);
        game.OnEntered();
        Assert.Equal("There are 2 incorrect cells, use the helper below if you need to identify them.", game.completeWithErrorsPanel.Words!.Value);
        Assert.True(game.completeWithErrorsPanel.Node.Active);
    }

    private string Row(int row) => string.Concat(Enumerable.Range(row * Width, Width).Select(table.Model.GetCell));

    private string Waiting =>
        string.Concat(
            ((LinkWordsGame)table.Screen.Game)
                .Keys.Keys.Where(static key => key.IsActive() && key.isInteractable)
                .Select(static key => key.SelectedLetter)
                .Order()
        );

    private void PressLetter(char letter)
    {
        var game = (LinkWordsGame)table.Screen.Game;
        table.Player.Press(game.Keys[game.Keys.FindFree(letter)]);
    }

    /// <summary>Begins another puzzle. After the grid come the free letters and the words.</summary>
    private PuzzleData_LinkWords Play(int width, int height, string grid)
    {
        var model = Puzzle(null, width, height, grid);
        table.Screen.Game.PlayGame(5, model);
        return model;
    }

    private static PuzzleData_LinkWords Puzzle(byte[]? save = null, int width = Width, int height = 4, string grid = Grid)
    {
        var model = new PuzzleData_LinkWords { ID = 5 };
        Assert.True(model.Create("Weather report", width, height, grid, save, -(int)PuzzleDifficulty.Hard));
        return model;
    }
}
