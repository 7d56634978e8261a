using Gridwise.AppFrame;
using Gridwise.Engagement;
using Gridwise.Engine;
using Gridwise.Engine.Testing;
using Gridwise.Game.Tests.Save;
using Gridwise.Pages;
using Gridwise.Player.Save;
using Gridwise.Puzzles.Framework;
using Gridwise.Rules;
using Gridwise.Scenes;
using Gridwise.Ui;
using Gridwise.Wallet;

namespace Gridwise.Game.Tests.Engagement;

/// <summary>The tutorial leads a new player from the first puzzle to the home screen, and explains that.</summary>
public sealed class TutorialTests
{
    [Fact]
    public void Five_puzzles_open_the_home_screen_and_its_tour()
    {
        AllScenes.Register();
        using var driver = new Driver(static world => world.LoadScene("Game"));
        var isWide = WideSheet.IsShown;
        Wait(driver, $"Welcome to Gridwise!\nSelect one of the puzzles {(isWide ? "on the left" : "above")} to start.");
        for (var solved = 1; solved <= 5; solved++)
        {
            // Until then, the home button only explains when it unlocks.
            Assert.True(Tutorial.IsHUBBlocked());
            driver.StepSeconds(1);
            driver.Press(Key.Escape);
            driver.StepSeconds(1);
            Assert.Equal(GameState.STATE.ShowingDailyPage, GameState.currentState);
            driver.Press(Key.Escape);
            Solve(driver, comesBack: solved == 1);
            if (solved == 2)
            {
                // Escape closes the message, but doesn't leave the page.
                Wait(driver, "Good to know");
                driver.StepSeconds(1);
                driver.Press(Key.Escape);
                driver.StepSeconds(1);
                Assert.Null(driver.TryFind("Good to know"));
                Assert.False(Tutorial.Instance!.dp_ToolTip.IsVisible);
            }
            if (solved == 3)
            {
                // The progress is kept after a restart.
                driver.Close();
                driver.Begin();
                Wait(driver, "You've completed 3 puzzles.\nComplete 2 more to open the Activity Hub!");
            }
        }
        Wait(driver, "Click here to open the Hub and discover all that Gridwise has to offer!");
        driver.StepSeconds(1);
        driver.Press(Key.Enter);
        Wait(driver, "Next");
        Assert.False(ScreenTransitions.instance!.screen_HUB!.panel_Specials.PanelOpened);
        TakeTour(driver, isWide);
        driver.StepSeconds(1);
        Assert.False(Tutorial.IsActive);

        // The tour isn't repeated.
        driver.Close();
        driver.Begin();
        Wait(driver, "Start");
        Press(driver, "Start");
        driver.StepUntil(() => GameState.currentState == GameState.STATE.ShowingHUB, 20, "the home screen");
        Assert.False(Tutorial.IsActive);
        driver.AssertNoErrors();
    }

    [Fact]
    public void Home_says_why_it_is_closed_until_that_is_read_or_a_puzzle_is_chosen()
    {
        AllScenes.Register();
        using var driver = new Driver(static world => world.LoadScene("Game"));
        driver.StepUntil(static () => DailyPageScreen.instance is { totallyVisible: true }, 20, "the page");
        driver.StepSeconds(3);
        driver.Press("home");
        driver.StepSeconds(6);
        Assert.NotNull(driver.TryFind("Stop Tutorial"));
        driver.Press(driver.FindAll<Puzzle_Panel>().Last(static tile => tile.HasPuzzle));
        driver.StepSeconds(1);
        Assert.NotNull(driver.TryFind("Easy"));
        Assert.Null(driver.TryFind("Stop Tutorial"));
    }

    [Theory]
    [InlineData(PuzzleType.Crossword_Diamond, 1080, 1920)]
    [InlineData(PuzzleType.Sudoku, 1080, 1920)]
    [InlineData(PuzzleType.Crossword_Diamond, 768, 1024)]
    [InlineData(PuzzleType.Crossword_Diamond, 1920, 1080)]
    public void The_first_game_points_to_its_helpers(PuzzleType kind, int width, int height)
    {
        AllScenes.Register();
        using var driver = new Driver(static world => world.LoadScene("Game"));
        driver.Resize(width, height);
        driver.StepUntil(static () => DailyPageScreen.instance is { totallyVisible: true }, 20, "the page");
        driver.StepSeconds(3);
        driver.Press(driver.FindAll<Puzzle_Panel>().First(tile => tile.HasPuzzle && tile.PuzzleType == kind));
        Press(driver, "Easy");
        var bubble = Tutorial.Instance!.helpers_ToolTip;
        driver.StepUntil(() => bubble.IsVisible, 20, "the message");
        driver.StepSeconds(1);
        // Heights grow upwards.
        var helpers = driver.FindAll<HelpButton>().Max(static helper => helper.Node.Rect.ToCanvas(helper.Node.Rect.LocalMax).Y);
        Assert.InRange(bubble.MessageBox.Rect.ToCanvas(bubble.MessageBox.Rect.LocalMin).Y - helpers, 0, 60);
        driver.AssertNoErrors();
    }

    [Fact]
    public void The_tour_follows_the_mornings_reward_and_Escape_ends_it_for_good()
    {
        AllScenes.Register();
        using var driver = new Driver(static world => world.LoadScene("Game"));
        driver.StepUntil(() => LoadGridwise.GamePlaying, 20, "the start of play");
        for (var id = 1; id <= 5; id++)
            GameSaveManager.Stats.completedPuzzle(PuzzleType.Sudoku, id, out _);
        GameSaveManager.instance!.ShownMessage("TUTORIAL21_DAILYPAGE");
        var tomorrow = driver.World.Clock.Date.Date.AddHours(33);
        driver.Close();
        driver.Begin(tomorrow);
        driver.StepUntil(() => driver.TryFind("Start") is not null, 20, "the welcome");
        Press("Start");
        driver.StepUntil(() => driver.CanPress("Collect"), 20, "the reward");
        driver.StepSeconds(3);
        Assert.Null(driver.TryFind("Next"));
        Press("Collect");
        driver.StepUntil(() => driver.TryFind("Next") is not null, 20, "the tour");
        Press("Next");
        Press("Tour arrow");
        driver.Press(Key.Escape);
        driver.StepSeconds(1);
        Assert.False(ScreenTransitions.instance!.screen_HUB!.panel_Monthly.PanelOpened);
        // The whole home screen is accessible again.
        driver.Press(ScreenTransitions.instance.screen_HUB.panel_Specials.Node);
        driver.StepSeconds(1);
        Assert.True(ScreenTransitions.instance.screen_HUB.panel_Specials.PanelOpened);
        Assert.True(GameSaveManager.HasShownMessage("TUTORIAL21_HUB"));
        driver.AssertNoErrors();

        void Press(string words)
        {
            driver.StepSeconds(1);
            driver.Press(words);
            driver.StepSeconds(1);
        }
    }

    [Fact]
    public void Home_opens_when_a_save_comes_in_with_enough_puzzles()
    {
        AllScenes.Register();
        using var place = new SharedFolder();
        using Driver desk = SavedGame.Start(),
            lap = new(static world => world.LoadScene("Game"));
        foreach (var computer in new[] { desk, lap })
            place.Join(computer);
        lap.Begin();
        lap.StepUntil(static () => LoadGridwise.GamePlaying && Tutorial.IsHUBBlocked(), 20, "the first page");
        desk.Begin();
        for (var id = 1; id <= 7; id++)
            SavedGame.Solve(id);
        SavedGame.HandOn(desk);
        lap.World.Enter();
        lap.StepUntil(static () => !Tutorial.IsHUBBlocked(), 60, "the other computer's puzzles");
        // Close the news about the balances.
        lap.StepSeconds(2);
        lap.Press(Key.Escape);
        lap.StepSeconds(1);
        lap.Press("home");
        lap.StepUntil(static () => GameState.currentState == GameState.STATE.ShowingHUB, 5, "the home screen");
        lap.AssertNoErrors();
    }

    [Fact]
    public void The_tour_ends_when_a_save_comes_in_that_has_seen_it()
    {
        AllScenes.Register();
        using var place = new SharedFolder();
        using Driver desk = SavedGame.Start(),
            lap = new(static world => world.LoadScene("Game"));
        lap.StepUntil(() => LoadGridwise.GamePlaying, 20, "the start of play");
        for (var id = 1; id <= 5; id++)
            GameSaveManager.Stats.completedPuzzle(PuzzleType.Sudoku, id, out _);
        GameSaveManager.instance!.ShownMessage("TUTORIAL21_DAILYPAGE");
        var tomorrow = lap.World.Clock.Date.Date.AddHours(33);
        foreach (var computer in new[] { desk, lap })
            place.Join(computer);
        lap.Begin(tomorrow);
        foreach (var words in new[] { "Start", "Collect" })
        {
            lap.StepUntil(() => lap.TryFind(words) is not null, 20, words);
            lap.StepSeconds(1);
            lap.Press(words);
        }
        lap.StepUntil(() => lap.TryFind("Next") is not null, 20, "the tour");

        desk.Begin();
        GameSaveManager.instance!.ShownMessage("TUTORIAL21_HUB");
        SavedGame.HandOn(desk);
        lap.World.Enter();
        lap.StepUntil(() => lap.TryFind("Next") is null, 60, "its end");
        lap.StepSeconds(1);
        lap.Press(ScreenTransitions.instance!.screen_HUB!.panel_Specials.Node);
        lap.StepSeconds(1);
        Assert.True(ScreenTransitions.instance.screen_HUB.panel_Specials.PanelOpened);
        lap.AssertNoErrors();
    }

    private static void TakeTour(Driver driver, bool isWide)
    {
        const string opens = "Click the arrow to see more of the calendar.";
        var closes = isWide ? "Click the X to close it." : "Click the house to close the calendar.";
        foreach (
            var stop in (ReadOnlySpan<string>)
                ["Next", opens, "Next", closes, "Here are the special issues.", "Next", "And here are your suggestions.", "Next", "Let's go"]
        )
        {
            Wait(driver, stop);
            driver.StepSeconds(0.5);
            // The tour covers the close button, but clicking there has the same effect.
            if (isWide && stop == closes)
                driver.Press(driver.Find("close").Centre);
            else
                Press(
                    driver,
                    stop is "Next" or "Let's go" ? stop
                        : stop == closes ? "home"
                        : "Tour arrow"
                );
        }
    }

    /// <param name="comesBack">Whether to leave the puzzle unfinished at first, and to continue it from the page.</param>
    private static void Solve(Driver driver, bool comesBack)
    {
        driver.StepUntil(() => DailyPageScreen.instance is { totallyVisible: true } && !driver.World.Input.IsClosed, 20, "the page");
        driver.StepSeconds(1);
        driver.Press(driver.FindAll<Puzzle_Panel>().First(static tile => tile.HasPuzzle && !IsSolved(tile)));
        Press(driver, "Hard");
        driver.StepUntil(() => GameState.currentState == GameState.STATE.ShowingPuzzle, 20, "the game");
        driver.StepSeconds(1.5);
        if (comesBack)
        {
            // Leaving a puzzle unfinished isn't commented yet. The tutorial continues as if it was solved.
            driver.Press("back");
            driver.StepUntil(() => DailyPageScreen.instance is { totallyVisible: true }, 20, "the page");
            driver.StepSeconds(1);
            driver.Press(driver.FindAll<Puzzle_Panel>().First(static tile => tile.Badge == TileBadge.InProgress));
            driver.StepUntil(() => GameState.currentState == GameState.STATE.ShowingPuzzle, 20, "the game again");
            driver.StepSeconds(1.5);
        }
        ScreenTransitions.instance!.screen_ActiveGame!.puzzleRenderer!._Solve(false);
        Wait(driver, "Collect");
        var guide = driver.Find<PuzzleCompleted>().Guide.Value;
        Assert.StartsWith(
            GameSaveManager.Stats.PuzzlesCompleted switch
            {
                1 => "First puzzle complete!",
                2 => "Well done!\nYou'll earn",
                3 => "Well done!\nNearly",
                4 => "Well done!\nJust one",
                _ => "You've completed five",
            },
            guide
        );
        driver.StepSeconds(5);
        // Whoever collects with Enter gets home with it, too.
        driver.Press(Key.Enter);
    }

    private static bool IsSolved(Puzzle_Panel tile) => GameSaveManager.instance!.RetreiveCompleted(tile.PuzzleType, tile.PuzzleID, out _, out _);

    private static void Wait(Driver driver, string words) => driver.StepUntil(() => driver.CanPress(words) && !driver.World.Input.IsClosed, 20, words);

    private static void Press(Driver driver, string words)
    {
        driver.StepSeconds(1);
        driver.Press(words);
        driver.StepSeconds(0.5);
    }
}
