using Gridwise.Engine;
using Gridwise.Player.Content;
using Gridwise.Player.Save;
using Gridwise.Puzzles.OneClue;
using Gridwise.Rules;
using Gridwise.Rules.OneClue;
using Gridwise.Scenes;

namespace Gridwise.Game.Tests.Games;

public sealed class OneCluePlayTests : IDisposable
{
    /// <summary>Four answers that form a ring.</summary>
    private static readonly PlacedAnswer[] Answers =
    [
        new(0, 0, true, "ICE CREAM"),
        new(4, 0, false, "RAIN"),
        new(7, 0, false, "MOON"),
        new(4, 3, true, "NOON"),
    ];

    private readonly GameTable<PuzzleData_OneClue> table = new(
        static node =>
        {
            AllScenes.Register();
            World.Current.LoadScene("Puzzle Data");
            PuzzleDataManager.instance!.LoadData();
            return OneClueScene.Build(node);
        },
        PuzzleType.OneClue,
        Puzzle()
    );

    private OneClueGame Game => (OneClueGame)table.Screen.Game;

    public void Dispose() => table.Dispose();

    [Fact]
    public void The_keyboard_alone_solves_it_and_crossing_answers_are_paid_too()
    {
        var coins = GameSaveManager.Coins;
        table.Player.Press(Key.Tab);
        Assert.Equal("2 Words (3, 5)", Game.wordsAndLetters!.Value);
        table.Player.Type("ICECREAM");
        table.Player.Press(Key.Tab);
        Assert.Equal("1 Word (4)", Game.wordsAndLetters.Value);
        table.Player.Type("AIN");
        table.Player.Press(Key.Tab);
        table.Player.Type("OON");
        Assert.False(table.Model.Completed);
        table.Player.Press(Key.Tab);
        table.Player.Type("OO");
        Assert.True(Game.announcedCompleted);
        Assert.Equal(coins + 4 * 2, GameSaveManager.Coins);
        // If the puzzle is played again, it pays again.
        table.Model.MarkAsRestarted();
        table.Model.Awarded = true;
        Game.PlayGame(5, table.Model);
        table.Player.Press(Key.Tab);
        table.Player.Type("ICECREAM");
        Assert.Equal(coins + 5 * 2, GameSaveManager.Coins);
    }

    /// <summary>With free help for developers, no coins are spent, and an answer counts as solved by the player.</summary>
    [Fact]
    public void Free_help_writes_an_answer_and_gives_letters_anywhere()
    {
        var coins = GameSaveManager.Coins;
        table.Player.Press(Key.Tab);
        Game.Clicked_SolveWord();
        table.Player.StepSeconds(2);
        Assert.Equal(coins + 2, GameSaveManager.Coins);
        var found = Found();
        Game.Clicked_Reveal5Letters();
        table.Player.StepSeconds(1);
        Assert.Equal((found + 5, coins + 2), (Found(), GameSaveManager.Coins));
        Game.Clicked_Reveal5Letters();
        table.Player.StepSeconds(3);
        Assert.True(Game.announcedCompleted);

        int Found() => Enumerable.Range(0, table.Model.Width * table.Model.Height).Count(table.Model.letterFound);
    }

    [Fact]
    public void A_click_within_the_answer_keeps_its_letters()
    {
        table.Player.Press(Key.Tab);
        table.Player.Type("IC");
        // RAIN begins in this cell.
        table.Press(4);
        Assert.True(table.Model.Entry is { Next: 4 } entry && entry.Word == table.Model.Words[0] && entry[1] == 'C');
    }

    [Fact]
    public void Other_letters_can_be_taken_out_of_an_answer_that_is_wrong()
    {
        table.Player.Press(Key.Tab);
        table.Player.Press(Key.Tab);
        for (var key = 0; key < 4; key++)
            table.Player.Press(Game.Keys[3 - key]);
        Assert.True(table.Model.Entry!.IsFull);
        Assert.Equal((false, true), (Game.helpButton_RevealNextLetter!.Button.Interactable, Game.helpButton_RemoveWrongLetters!.Button.Interactable));
        Game.Clicked_RemoveWrongLetters();
        Assert.Equal("AINR", string.Concat(Letters.Order()));
        Assert.False(table.Model.Entry.IsFull);
    }

    [Fact]
    public void Right_letters_and_their_keys_stay_when_the_others_go()
    {
        table.Player.Press(Key.Tab);
        table.Player.Type("ICECRE");
        var own = string.Concat(Letters.Where("ICECREAM".Contains));
        Game.Clicked_RemoveWrongLetters();
        Assert.Equal((own, 6), (Letters, table.Model.Entry!.Next));
        table.Player.Type("AM");
        Assert.True(table.Model.IsWordCorrect(table.Model.Words[0]));
    }

    /// <summary>The other computer's progress can't be undone here.</summary>
    [Fact]
    public void Progress_from_another_computer_is_no_step()
    {
        var there = Puzzle();
        there.SetFound(there.Words[0]);
        table.Player.Press(Key.Tab);
        table.Model.RemoteSaveChanged(there.GetSave(), there.CompletedIncludingDifficulty, false);
        Assert.True(table.Model.remotelyChanged && table.Model.IsWordCorrect(table.Model.Words[0]));
        Assert.False(table.Model.CanUndo());
    }

    [Fact]
    public void A_word_that_another_computers_progress_takes_away_pays_nothing_more()
    {
        table.Player.Press(Key.Tab);
        table.Player.Type("ICECREAM");
        var coins = GameSaveManager.Coins;
        // The other computer has printed a different puzzle with this number.
        table.Player.Press(Key.Tab);
        table.Player.Type("AI");
        table.Model.RemoteSaveChanged([0], -(int)PuzzleDifficulty.Hard, false);
        table.Player.Type("N");
        Assert.True(table.Model.IsWordCorrect(table.Model.Words[0]) && table.Model.IsWordCorrect(table.Model.Words[1]));
        coins += 2;

        table.Model.RemoteSaveChanged(Puzzle().GetSave(), -(int)PuzzleDifficulty.Hard, false);
        Assert.True(table.Model is { remotelyChanged: true, NeedsSaving: true } && !table.Model.IsWordCorrect(table.Model.Words[0]));
        Game.PlayGame(5, table.Model);
        table.Player.Press(Key.Tab);
        table.Player.Type("ICECREAM");
        Assert.True(table.Model.IsWordCorrect(table.Model.Words[0]));
        Assert.Equal(coins, GameSaveManager.Coins);
    }

    [Fact]
    public void The_letters_of_an_answer_are_mixed_with_three_others_in_the_same_way_each_time()
    {
        table.Press(5);
        Assert.Equal(11, Letters.Length);
        var again = Puzzle();
        Assert.Equal(Letters, again.RowFor(again.Words[0]));
        Game.Clicked_RemoveWrongLetters();
        Assert.Equal("ACCEEIMR", string.Concat(Letters.Order()));
        // At the easy level, there are no extra letters from the start, and the first letters are given.
        var easy = Puzzle(PuzzleDifficulty.Easy);
        Assert.Equal(4, easy.RowFor(easy.Words[1]).Length);
    }

    [Fact]
    public void A_revealed_letter_leaves_the_place_where_it_was_wrong_for_good()
    {
        table.Player.Press(Key.Tab);
        table.Player.Press(Key.Tab);
        table.Player.Type("A");
        Game.Clicked_RevealLetter();
        Assert.True(table.Model.letterFound(table.Model.Words[1].Cells[1]));
        Assert.Equal(0, table.Model.Entry!.Next);
        do Assert.False(table.Model.Entry is { } entry && entry[0] == 'A');
        while (table.Model.Undo());
    }

    /// <summary>Found answers, bought letters and reduced rows are restored.
    /// If a save is incomplete, the puzzle starts with what the difficulty gives.</summary>
    [Fact]
    public void Progress_is_kept_as_flags_and_paid_letters()
    {
        var model = Puzzle();
        model.SetFound(model.Words[1]);
        model.RemoveExcessLetters(model.Words[2]);
        model.Reveal(model.Words[2].Cells[1]);
        byte[] save = [0b0010_0100, 1, 2, 1, 1];
        Assert.Equal(save, model.GetSave());
        var again = Puzzle(PuzzleDifficulty.Hard, save);
        Assert.Equal(save, again.GetSave());
        Assert.Equal((false, true, true), (again.Blank, again.IsWordCorrect(again.Words[1]), again.letterFound(again.Words[2].Cells[1])));
        // Single letters don't count as progress, unless they complete an answer.
        again = Puzzle();
        again.Reveal(again.Words[2].Cells[1]);
        Assert.True(again.Blank);
        foreach (var cell in again.Words[2].Cells)
            again.Reveal(cell);
        Assert.False(again.Blank);
        var damaged = Puzzle(PuzzleDifficulty.Medium, save[..^1]);
        Assert.True(damaged.Blank);
        Assert.Equal(4, Enumerable.Range(0, damaged.Width * damaged.Height).Count(damaged.letterFound));
    }

    private string Letters => string.Concat(Game.Keys.Keys.Where(static key => key.IsActive()).Select(static key => key.SelectedLetter));

    private static PuzzleData_OneClue Puzzle() => Puzzle(PuzzleDifficulty.Hard);

    private static PuzzleData_OneClue Puzzle(PuzzleDifficulty difficulty, byte[]? save = null)
    {
        var model = new PuzzleData_OneClue { ID = 5 };
        Assert.True(model.Create(null, OneClueContent.Write(Answers), save, -(int)difficulty));
        return model;
    }
}
