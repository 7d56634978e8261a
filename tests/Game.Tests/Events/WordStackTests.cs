using System.Numerics;
using Gridwise.AppFrame;
using Gridwise.Engine;
using Gridwise.Events;
using Gridwise.Events.WordStack;
using Gridwise.Game.Tests.Pages;
using Gridwise.Player.Content;
using Gridwise.Player.Save;
using Gridwise.Press.Database;
using Gridwise.Press.Events;
using Gridwise.Rules;
using Gridwise.Rules.WordStack;

namespace Gridwise.Game.Tests.Events;

public sealed class WordStackTests
{
    private const int Id = 20261014;

    /// <summary>SUN stands vertically between the letters of SKY, which are only adjacent without it.
    /// SUN is selected by dragging, the game is killed, and SKY is typed.</summary>
    [Fact]
    public void A_stack_is_taken_apart_through_a_kill_and_pays()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        var stack = new StackPuzzle("Look up", 2, 1, 3, 4, [("SUN", [(1, 2), (1, 1), (1, 0)]), ("SKY", [(0, 0), (1, 3), (2, 0)])]);
        PuzzleDataManager.instance!.Database!.Run(
            "INSERT INTO Events VALUES (?, ?, ?, ?, 'Piled up', '', 'Find it', 0, 0, 2, 0, 'COIN.250', ?, 'It is so.', NULL)",
            Id,
            (int)PuzzleEventType.WORDSTACK,
            14_10_2026,
            18_10_2026,
            StackPuzzle.Write([stack])
        );
        PuzzleEvents.ContentChanged();
        driver.StepUntil(() => driver.TryFind("Let's find them") is not null, 12, "the greeting");
        driver.StepSeconds(1);
        driver.Press("Let's find them");
        driver.StepSeconds(2);
        Assert.True(ScreenTransitions.instance!.screen_HUB!.panel_Specials.PanelOpened);
        var held = Held();
        held.Play();
        Assert.Null(EventScreen.Open);
        foreach (var uncovered in new[] { 3, 6 })
        {
            var place = held.Pieces.Find(static piece => !piece.Collected)!.PuzzleLocation!;
            PuzzleEvents.Instance!.ShowingPuzzleCompleted(place.type, place.ID);
            Assert.Equal(uncovered, held.Puzzles[0].CollectedBlocks);
        }

        held.Play();
        driver.StepSeconds(1);
        var board = driver.Find<StackBoard>();
        driver.Drag(board.Rect.FromDrawing(board.PlaceOf(1, 2)), board.Rect.FromDrawing(board.PlaceOf(1, 0)));
        driver.Step();
        Assert.Equal(["S", "K", "Y"], held.Puzzles[0].PlayerGrid.Columns);

        // The progress of another computer is only merged if it is further.
        var (further, end) = (held.ProgressData!, held.EndDate);
        held.Puzzles[0].Restart();
        held.Changed();
        var behind = held.ProgressData!;
        Assert.True(held.MergeProgress(false, held.StartDate, end, further));
        Assert.False(held.MergeProgress(false, held.StartDate, end, behind));
        Assert.Equal(["S", "K", "Y"], held.Puzzles[0].PlayerGrid.Columns);
        driver.StepSeconds(3);
        driver.Kill();
        driver.Begin();
        driver.StepUntil(() => LoadGridwise.GamePlaying && PuzzleEvents.AnyActive, 20, "the event after the kill");
        driver.StepSeconds(2);
        held = Held();
        Assert.Equal(["S", "K", "Y"], held.Puzzles[0].PlayerGrid.Columns);

        held.Play();
        driver.StepSeconds(1);
        driver.Type("SKY");
        driver.Step(2);
        Assert.True(GameSaveManager.GetEventSaves()[Id]);
        var coins = GameSaveManager.Coins;
        driver.StepUntil(() => driver.TryFind("Continue") is not null, 8, "the medal");
        driver.StepSeconds(2);
        driver.Press("Continue");
        driver.StepSeconds(1);
        driver.Press("Collect");
        driver.StepSeconds(2);
        Assert.Equal(coins + 250, GameSaveManager.Coins);
        Assert.False(PuzzleEvents.AnyActive);
        driver.AssertNoErrors();

        static WordStackEvent Held() => (WordStackEvent)PuzzleEvents.Instance!.ActiveEvents[0];
    }

    /// <summary>The last box is opened beside the reward for its puzzle, and the stack is played from there.</summary>
    [Fact]
    public void A_stack_is_played_from_the_reward_and_leads_on()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        PuzzleDataManager.instance!.Database!.Run(
            "INSERT INTO Events VALUES (?, ?, ?, ?, 'Piled up', '', 'Find it', 0, 0, 1, 0, 'COIN.250', ?, 'It is so.', NULL)",
            Id,
            (int)PuzzleEventType.WORDSTACK,
            14_10_2026,
            18_10_2026,
            StackPuzzle.Write([new("Look up", 1, 1, 3, 1, [("SUN", [(0, 0), (1, 0), (2, 0)])])])
        );
        PuzzleEvents.ContentChanged();
        driver.StepUntil(() => driver.TryFind("Let's find them") is not null, 12, "the greeting");
        driver.StepSeconds(1);
        driver.Press(Key.Escape);
        driver.StepSeconds(1);
        var place = ((PieceEvent)PuzzleEvents.Instance!.ActiveEvents[0]).Pieces[0].PuzzleLocation!;
        PuzzleEvents.Instance.ShowingPuzzleCompleted(place.type, place.ID);
        var wentOn = false;
        PuzzleEvents.Instance.ShowUpdates(() => wentOn = true);
        // The box is also opened if the player reads the instructions meanwhile.
        for (var click = 0; click < 2; click++)
        {
            driver.StepSeconds(1);
            driver.Press(driver.Find<SuggestionEventUpdated>().eventContainer.GetAllBelow<EventCard>()[0].Info);
        }
        driver.StepUntil(() => driver.FindAll<WordStackReveal>().Any(static box => box.PlayButton.Node.Active), 8, "the open box");
        driver.StepSeconds(2);
        driver.Press(driver.Find<WordStackReveal>().PlayButton);
        driver.StepSeconds(1);
        driver.Type("SUN");
        driver.StepSeconds(4);
        driver.Press(driver.Find<WordStackGame>().ContinueButton);
        driver.StepSeconds(1);
        Assert.False(wentOn);
        driver.Press("Collect");
        driver.StepSeconds(1);
        Assert.True(wentOn);
        Assert.Null(driver.TryFind("Event Updated!"));
        driver.AssertNoErrors();
    }

    /// <summary>DOG lies on CAT. It is selected while CAT flies away, and a thumb touches the stack meanwhile.</summary>
    [Fact]
    public void The_next_word_can_be_selected_before_the_stack_falls()
    {
        using var magazine = new Magazine();
        var (driver, input) = (magazine.Driver, magazine.Driver.World.Input);
        var puzzle = Play(3, 3, Rows("CAT", "DOG", "EMU"));
        driver.StepSeconds(1);
        var board = driver.Find<StackBoard>();
        var (cat, dog) = (Row(0), Row(1));
        driver.Drag(cat);
        input.PointerPressed(dog[0], id: 1);
        foreach (var letter in dog)
        {
            input.PointerMoved(letter, id: 1);
            driver.StepSeconds(0.3);
        }
        input.PointerPressed(cat[0], id: 2);
        driver.Step();
        input.PointerReleased(cat[0], id: 2);
        driver.Step();
        input.PointerReleased(dog[2], id: 1);
        driver.Step();
        Assert.Equal(["E", "M", "U"], puzzle.PlayerGrid.Columns);
        driver.AssertNoErrors();

        Vector2[] Row(int row) => [.. Enumerable.Range(0, 3).Select(column => board.Rect.FromDrawing(board.PlaceOf(column, row)))];
    }

    /// <summary>CAT lies on TOAD. With the CA from before the click, the T of TOAD would take CAT.</summary>
    [Fact]
    public void Letters_typed_before_a_click_or_into_the_help_find_no_word()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        var puzzle = Play(4, 2, Rows("TOAD", "CAT"));
        driver.StepSeconds(1);
        var board = driver.Find<StackBoard>();
        driver.Type("CA");
        driver.Press(board.Rect.FromDrawing(board.PlaceOf(3, 0)));
        driver.Type("TOAD");
        Assert.Equal(["C", "A", "T"], puzzle.PlayerGrid.Columns);
        driver.StepSeconds(2);
        driver.Find<WordStackGame>().Clicked_Info();
        driver.StepSeconds(1);
        driver.Type("CAT");
        Assert.Equal(1, puzzle.WordsFound);
        driver.Press(Key.Escape);
        driver.StepSeconds(1);
        driver.Type("CAT");
        Assert.True(puzzle.Completed);
        driver.AssertNoErrors();
    }

    /// <summary>The button can't be pressed again while it leaves. After the next word, it returns.</summary>
    [Fact]
    public void A_double_click_on_the_hint_marks_a_single_word()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        var puzzle = Play(3, 3, Rows("CAT", "DOG", "EMU"));
        for (var hint = 0; hint < 2; hint++)
        {
            driver.StepSeconds(38);
            Assert.True(driver.CanPress("Need a hint?"));
            driver.Press("Need a hint?");
            Assert.False(driver.CanPress("Need a hint?"));
            driver.Type(puzzle.Words[hint]);
        }
    }

    /// <summary>The letters of DOG never become adjacent, whatever is found first.</summary>
    [Fact]
    public void A_stack_without_a_way_on_begins_again()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        var puzzle = Play(3, 2, ("CAT", [(0, 0), (1, 0), (2, 0)]), ("DOG", [(1, 1), (2, 1), (0, 1)]));
        driver.StepSeconds(1);
        Assert.Null(driver.TryFind("Restart this stack"));
        driver.Type("CAT");
        driver.StepSeconds(2);
        driver.Press("Restart this stack");
        driver.StepSeconds(1);
        Assert.Equal(["CG", "AD", "TO"], puzzle.PlayerGrid.Columns);
        driver.AssertNoErrors();
    }

    /// <summary>TCORAL can be read up the first column, but only the T of LIMPET.</summary>
    [Fact]
    public void What_is_left_of_a_word_that_doesnt_fit_spoils_no_other()
    {
        using var magazine = new Magazine();
        var puzzle = Play(2, 6, ("CORAL", [(0, 1), (0, 2), (0, 3), (0, 4), (0, 5)]), ("TUN", [(0, 0), (1, 0), (1, 1)]));
        magazine.Driver.StepSeconds(1);
        magazine.Driver.Type("LIMPETCORAL");
        magazine.Driver.Step(2);
        Assert.True(puzzle.HasFoundWord(0));
    }

    /// <summary>The stacks have 2, 3 and 2 days. They unlock one after the other, but early enough to fit in before the end of the event.</summary>
    [Theory]
    [InlineData(1, 12, 1, 3, 6)]
    [InlineData(6, 12, 5, 7, 10)]
    [InlineData(10, 12, 5, 7, 10)]
    public void Each_stack_has_its_days(int start, int end, params int[] days)
    {
        var held = new WordStackEvent();
        held.Create(Id, new(2026, 10, start), new(2026, 10, end), "", "", "", 0, 0);
        foreach (var length in new[] { 2, 3, 2 })
            held.Puzzles.Add(new(new("", 1, length, 1, 1, []), held.Puzzles.Count));
        Assert.Equal(days.Select(static day => new DateTime(2026, 10, day)), days.Select((_, index) => held.GetPuzzleStartDate(index)));
    }

    [Fact]
    public void Who_comes_a_day_late_has_five_days_for_the_last_stack()
    {
        foreach (var scheduled in EventSchedule.Between(new(2027, 2, 1), new(2027, 4, 30), [new PrintedWordStack()]))
        {
            var held = new WordStackEvent();
            held.Create(scheduled.Id, scheduled.Start.AddDays(1).ToDateTime(default), scheduled.End.ToDateTime(default), "", "", "", 0, 0);
            held.Puzzles.AddRange(StackPuzzle.Read(scheduled.Content.PuzzleData).Select(static (puzzle, index) => new WordStackPuzzle(puzzle, index)));
            Assert.Equal(scheduled.End.AddDays(-5).ToDateTime(default), held.GetPuzzleStartDate(held.Puzzles.Count - 1));
        }
    }

    /// <summary>Opens a stack of this size whose blocks are all uncovered.</summary>
    private static WordStackPuzzle Play(int width, int height, params (string, (int, int)[])[] words)
    {
        var held = new WordStackEvent();
        var puzzle = new WordStackPuzzle(new("Pets", 1, 1, width, height, words), 0);
        held.Puzzles.Add(puzzle);
        puzzle.RevealBlocks();
        held.Play(puzzle);
        return puzzle;
    }

    /// <summary>Puts each word into a row of its own, from the bottom up.</summary>
    private static (string, (int, int)[])[] Rows(params string[] words) =>
        [.. words.Select(static (word, row) => (word, word.Select((_, column) => (column, row)).ToArray()))];
}
