using Gridwise.AppFrame;
using Gridwise.Engine;
using Gridwise.Game.Tests.AppFrame;
using Gridwise.Hub;
using Gridwise.Pages;
using Gridwise.Player.Content;
using Gridwise.Player.Engagement;
using Gridwise.Player.Save;
using Gridwise.Player.Wallet;
using Gridwise.Puzzles.Digits;
using Gridwise.Puzzles.Sudoku;
using Gridwise.Rules;
using Gridwise.Ui;
using Gridwise.Ui.Popups;

namespace Gridwise.Game.Tests.Pages;

/// <summary>Whatever the player does before or during a game, the page is complete afterwards.</summary>
public sealed class BackToThePageTests
{
    [Fact]
    public void The_rules_are_read_from_the_unlock_popup_and_lead_back_to_it()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        magazine.Open(Magazine.Month, Places.Today);
        driver.Press(Magazine.Tile(PuzzleType.Sudoku));
        driver.StepSeconds(1);
        driver.Press("help");
        driver.StepSeconds(1);
        driver.Press(Key.Escape);
        driver.StepSeconds(1);
        Assert.NotNull(driver.TryFind("Unlock Sudoku"));
        driver.Press(Key.Escape);
        driver.StepSeconds(1);
        Assert.All(Magazine.Page.ActivePanels, static tile => Assert.Equal(1, tile.Node.Get<CanvasGroup>()!.Alpha));
    }

    /// <summary>In a wide window, the rules are beside the board.</summary>
    [Fact]
    public void A_rule_can_be_tried_while_it_is_read()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        driver.Resize(1344, 768);
        magazine.Reach(Place.Game);
        driver.Press("How to play");
        driver.StepSeconds(1);
        var rules = driver.Find<HelpPages>();
        // The arrow keys scroll the text until the player clicks the board.
        driver.Press(Key.Down);
        driver.StepSeconds(1);
        Assert.True(rules.Pages.NormalisedY < 1);
        magazine.Solve();
        Assert.True(rules.Node.Active);
        driver.StepUntil(() => driver.CanPress("Collect"), 30, "the reward");
        Assert.False(rules.Node.Active);
        driver.AssertNoErrors();
    }

    /// <summary>In a wide window, the arrow to the next page is behind the button.</summary>
    [Fact]
    public void A_double_click_on_Collect_doesnt_turn_the_page()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        driver.Resize(1344, 768);
        magazine.Open(Magazine.Month, 5);
        var (page, arrow) = (DailyPageScreen.ActivePage, driver.Find("left").Centre);
        magazine.Play(Magazine.Page.ActivePanels.First(static tile => tile.HasPuzzle && !IsSuggested(tile)));
        magazine.Solve();
        driver.StepUntil(() => driver.CanPress("Collect"), 30, "the reward");
        driver.Press(arrow);
        driver.StepSeconds(0.4);
        driver.Press(arrow);
        driver.StepSeconds(2);
        Assert.Equal((page, GameState.STATE.ShowingDailyPage), (DailyPageScreen.ActivePage, GameState.currentState));
    }

    [Fact]
    public void Home_opens_on_where_the_player_was_last()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        var content = PuzzleDataManager.instance!;
        var (special, month) = (content.GetIssueUsingDBID(Magazine.Special)!, content.GetIssueUsingDBID(Magazine.Month)!);
        content.SavePuzzleUnlocked(PuzzleType.Sudoku, special.Pages[0].Puzzles[0].ID, default);
        foreach (var leaves in new[] { false, true })
        {
            var specials = driver.Find<HUBSpecials>();
            specials.UpdateProgress();
            specials.Clicked_Issue(special);
            driver.StepSeconds(1);
            driver.Press("Page 01");
            driver.StepUntil(() => Magazine.Screen.totallyVisible, 10, "the page");
            if (leaves)
            {
                ScreenTransitions.instance!.SelectPageAndHilightPuzzle(month, 4, PuzzleType.Sudoku, month.Pages[4].Puzzles[0].ID);
                driver.StepUntil(() => DailyPageScreen.ActiveIssue == month && Magazine.Screen.totallyVisible, 10, "the other page");
            }
            driver.StepSeconds(1);
            driver.Press("home");
            driver.StepSeconds(2);
            Assert.Equal(!leaves, Layers.AwaitAnswer);
            driver.Press(Key.Escape);
            driver.StepSeconds(1);
        }
        Assert.Equal((month, 4), (driver.Find<HUBScrollableCalendar>().SelectedIssue, driver.Find<HUBScrollableCalendar>().SelectedPage));
    }

    /// <summary>A puzzle that was interrupted can be continued, but doesn't count as a completed suggestion.</summary>
    [Fact]
    public void An_interrupted_puzzle_leads_back_to_its_page()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        magazine.Open(Magazine.Month, 5);
        var tile = Magazine.Page.ActivePanels.First(static tile => tile.HasPuzzle && !IsSuggested(tile));
        magazine.Play(tile);
        driver.Press("back");
        driver.StepUntil(() => Magazine.Screen.totallyVisible, 5, "the page");
        driver.StepSeconds(1);
        Assert.True(IsSuggested(tile));
        driver.Press(tile);
        driver.StepUntil(() => GameState.currentState == GameState.STATE.ShowingPuzzle, 5, "the game again");
        driver.StepSeconds(1);
        magazine.Solve();
        driver.StepUntil(() => driver.CanPress("Collect"), 30, "the reward");
        driver.Press("Collect");
        driver.StepUntil(() => Magazine.Screen.totallyVisible, 10, "the page after the reward");
        Assert.Equal(Tasks.totalTasksToGetAPrize, GameSaveManager.tasks.tasksRemainingBeforePrize);
        Assert.False(IsSuggested(tile));
        driver.AssertNoErrors();
    }

    [Fact]
    public void By_keyboard_Continue_leads_on_to_the_puzzle_that_the_page_points_at()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        magazine.Reach(Place.Reward);
        driver.Press(Key.Enter);
        driver.StepUntil(() => driver.FindAll<Button>("Continue").Any(static button => button.Interactable), 10, "the next suggestion");
        driver.Press(Key.Enter);
        driver.StepUntil(() => Magazine.Screen.totallyVisible, 10, "the page");
        driver.StepSeconds(1);
        driver.Press(Key.Enter);
        driver.StepSeconds(1);
        Assert.Equal(Magazine.Page.MarkedTile!.PuzzleID, PopupController.Instance!.GetActivePopup()!.puzzleID);
    }

    [Fact]
    public void Whoever_comes_from_a_reward_pays_todays_price_for_todays_page()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        // Newcomers have the price from the start, others after the banner on today's page.
        GameSaveManager.Stats.ShownWelcomeMessage();
        magazine.OpenLastCell(Magazine.Special, 0);
        driver.Type("1");
        driver.StepUntil(() => driver.CanPress("Collect"), 30, "the reward");
        // The next suggestion is on today's page.
        var month = PuzzleDataManager.instance!.GetIssueUsingDBID(Magazine.Month)!;
        ScreenTransitions.instance!.HidePuzzleComplete_GotoSuggestion(month, Places.Today, PuzzleType.Sudoku, month.Pages[Places.Today].Puzzles[0].ID);
        driver.StepSeconds(8);
        Assert.Equal((month, Prices.OnToday), (DailyPageScreen.ActiveIssue, Magazine.Tile(PuzzleType.Sudoku).TokensToPlay));
    }

    [Fact]
    public void A_puzzle_solved_again_can_only_be_left()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        magazine.Reach(Place.Reward);
        magazine.Leave(Place.Reward);
        driver.StepUntil(() => Magazine.Screen.totallyVisible, 10, "the page");
        driver.StepSeconds(1);
        magazine.Play(Magazine.Tile(PuzzleType.Sudoku));
        driver.StepSeconds(1);
        magazine.Solve();
        driver.Press("menu");
        driver.StepSeconds(0.5);
        driver.Press("Restart");
        driver.StepSeconds(0.5);
        Assert.Null(driver.TryFind("Confirm Restart"));
        driver.Press(Key.Escape);
        driver.Press(Key.Escape);
        driver.StepUntil(() => GameState.currentState == GameState.STATE.ShowingDailyPage, 5, "the page");
        // A fast player may open the puzzle again before the solved board has closed.
        ScreenTransitions.instance!.ShowPuzzle(PuzzleType.Sudoku, 0, Magazine.Tile(PuzzleType.Sudoku).PuzzleID, true, PuzzleDifficulty.Hard);
        driver.StepSeconds(3);
        Assert.Equal(GameState.STATE.ShowingPuzzle, GameState.currentState);
    }

    [Fact]
    public void Another_ink_chosen_in_a_game_shows_on_the_page()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        magazine.Open(Magazine.Month, Places.Today);
        var sudokus = Magazine
            .Page.ActivePanels.Where(static tile => tile.PuzzleType == PuzzleType.Sudoku)
            .OrderByDescending(static tile => tile.Size)
            .ToArray();
        // Enter a wrong digit, so that the puzzle isn't solved.
        var written = PuzzleDataManager.instance!.GetPuzzle<PuzzleData_Sudoku>(PuzzleType.Sudoku, sudokus[0].PuzzleID)!;
        var cell = new DigitCell();
        cell.PenNumber(2, false);
        written.StoreCell(15, cell);
        sudokus[0].UpdateTexture = true;
        driver.StepSeconds(3);
        var blue = Picture();

        magazine.Play(sudokus[1]);
        driver.StepSeconds(1);
        driver.Press("menu");
        driver.StepSeconds(0.5);
        driver.Press("Settings");
        driver.StepSeconds(0.5);
        driver.Press("Red");
        driver.Press(Key.Escape);
        driver.StepSeconds(0.5);
        driver.Press("back");
        driver.StepSeconds(5);
        Assert.NotEqual(blue, Picture());

        byte[] Picture()
        {
            var file = Path.Combine(driver.Folder, "tile.png");
            driver.Shot(sudokus[0].Face.Board.Node, file);
            return File.ReadAllBytes(file);
        }
    }

    private static bool IsSuggested(Puzzle_Panel tile) => GameSaveManager.tasks.ActiveTasks.Any(task => task.IsFor(tile.PuzzleType, tile.PuzzleID));
}
