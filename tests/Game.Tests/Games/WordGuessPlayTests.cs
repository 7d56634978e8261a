using Gridwise.Engine;
using Gridwise.Puzzles.WordGuess;
using Gridwise.Rules;
using Gridwise.Rules.WordGuess;

namespace Gridwise.Game.Tests.Games;

public sealed class WordGuessPlayTests : IDisposable
{
    private readonly GameTable<PuzzleData_WordGuess> table = new(WordGuessScene.Build, PuzzleType.WordGuess, Puzzle());

    public void Dispose() => table.Dispose();

    [Theory]
    [InlineData("LEVEL", "EERIE", "ER..-")]
    [InlineData("LEVEL", "HELLO", ".REE-")]
    [InlineData("PLANT", "LLAMA", ".RR..")]
    public void A_letter_is_found_as_often_as_the_word_has_it(string solution, string guess, string marks)
    {
        // R is correct, E is in another place. A dash or a dot means that the letter isn't in the word, or not another time.
        var expected = marks.Select(static mark =>
            mark switch
            {
                'R' => GuessMark.Right,
                'E' => GuessMark.Elsewhere,
                _ => GuessMark.Absent,
            }
        );
        Assert.Equal(expected, Guess.Mark(guess, solution));
    }

    [Fact]
    public void Guesses_are_typed_or_pressed_until_the_word_is_found()
    {
        var player = table.Player;
        player.Type("xqzzy");
        player.Press(Key.Enter);
        Assert.Equal(0, table.Model.GetTurns());
        player.Press("INVALID WORD! ERASE?");
        player.Type("tr");
        player.Press(Key.Backspace);
        foreach (var letter in "RAIN")
            player.Press($"Key {letter}");
        player.Press("SUBMIT");
        Assert.Equal("TRAIN", table.Model.GetLineEntered(0));

        // The player doesn't have to wait until the letters have turned over.
        player.Type("plant");
        player.Press(Key.Enter);
        Assert.True(table.Screen.Game.announcedCompleted);
        player.StepSeconds(2);
        player.Find("You found the word in 2 attempts!");
    }

    [Fact]
    public void Whoever_has_looked_at_the_first_guesses_sees_the_next_letter()
    {
        var view = ((WordGuessGame)table.Screen.Game).scrollRect!;
        for (var guess = 0; guess < 7; guess++)
        {
            table.Player.Type("train");
            table.Player.Press(Key.Enter);
        }
        table.Player.StepSeconds(1);
        table.Player.Scroll(view.Node, 20);
        table.Player.StepSeconds(1);
        Assert.Equal(1, view.NormalisedY, 0.01f);
        table.Player.Type("p");
        table.Player.StepSeconds(1);
        Assert.Equal(0, view.NormalisedY, 0.01f);
    }

    [Fact]
    public void The_lines_move_on_by_one_without_showing_the_first_guesses_again()
    {
        var board = ((WordGuessGame)table.Screen.Game).Board;
        for (var guess = 1; guess < 9; guess++)
        {
            var before = Top();
            table.Player.Type("train");
            table.Player.Press(Key.Enter);
            Assert.InRange(Top() - before, 0, board.LineStep / 2);
            table.Player.StepSeconds(1);
            Assert.Equal(guess < 5 ? 0 : board.LineStep, Top() - before, board.LineStep / 4);
        }

        float Top() => board.Rect.FromDrawing(default).Y;
    }

    [Fact]
    public void Letters_are_typed_on_after_keys_on_the_screen_and_after_a_return()
    {
        var (player, model) = (table.Player, Puzzle("TOAST"));
        table.Screen.Game.PlayGame(3, model);
        foreach (var letter in "TOAS")
            player.Press($"Key {letter}");
        player.Type("t");
        Assert.Equal("TOAST", model.CurrentWord);
        player.Press(Key.Backspace);
        table.Screen.Game.PlayGame(3, model);
        player.Type("t");
        Assert.Equal("TOAST", model.CurrentWord);
    }

    [Fact]
    public void A_revealed_letter_stays_when_the_line_is_erased()
    {
        var game = (WordGuessGame)table.Screen.Game;
        table.Player.Type("zz");
        game.Clicked_HelpMe();
        table.Player.Type("zz");
        game.Clicked_Submit();
        game.Clicked_Submit();
        Assert.Equal("  a  ", table.Model.CurrentWord);
        Assert.Equal(0, table.Model.GetTurns());
    }

    [Fact]
    public void A_whole_word_is_typed_over_a_revealed_letter_after_the_others_were_taken_back()
    {
        ((WordGuessGame)table.Screen.Game).Clicked_HelpMe();
        table.Player.Type("zz");
        table.Player.Press(Key.Backspace);
        table.Player.Press(Key.Backspace);
        table.Player.Type("plant");
        Assert.Equal("pLANT", table.Model.CurrentWord);
    }

    [Fact]
    public void Enter_takes_a_guess_after_help_was_asked_for_by_keys()
    {
        var (player, game) = (table.Player, (WordGuessGame)table.Screen.Game);
        // The player has already agreed to the price.
        player.World.Preferences.SetInt("helper.WordGuess.helpme", 1);
        player.Type("tr");
        for (var steps = 0; steps < 20 && player.World.Focus.Current != game.helpButton_HelpMe!.Button.Node; steps++)
            player.Press(Key.Tab);
        player.Press(Key.Enter);
        Assert.Equal("TRa  ", table.Model.CurrentWord);
        player.Type("in");
        // A full line can only be submitted or cleared. Letters can't be bought.
        Assert.False(game.helpButton_HelpMe!.Button.Interactable);
        player.Press(Key.Enter);
        Assert.Equal("TRAIN", table.Model.GetLineEntered(0));
        Assert.Single(Gridwise.Player.Wallet.Transactions.local_transaction_list);
    }

    [Fact]
    public void A_long_word_is_guessed_and_kept_as_a_short_one_is()
    {
        using var table = new GameTable<PuzzleData_WordGuess>(WordGuessScene.Build, PuzzleType.WordGuess, Puzzle("CROCODILE"));
        table.Player.Type("chocolate");
        table.Player.Press(Key.Enter);
        Assert.Equal("CHOCOLATE", Puzzle("CROCODILE", table.Model.GetSave()).GetLineEntered(0));
        table.Player.Type("crocodile");
        table.Player.Press(Key.Enter);
        Assert.True(table.Screen.Game.announcedCompleted);
    }

    private static PuzzleData_WordGuess Puzzle(string word = "PLANT", byte[]? save = null)
    {
        var model = new PuzzleData_WordGuess { ID = 3 };
        Assert.True(model.Create(word, word.Length, save, -(int)PuzzleDifficulty.Hard));
        return model;
    }
}
