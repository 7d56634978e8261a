using Gridwise.AppFrame;
using Gridwise.Engagement;
using Gridwise.Engine;
using Gridwise.Engine.Testing;
using Gridwise.Game.Tests.Pages;
using Gridwise.Hub;
using Gridwise.Pages;
using Gridwise.Player.Content;
using Gridwise.Player.Engagement;
using Gridwise.Player.Save;
using Gridwise.Press.Database;
using Gridwise.Rules;

namespace Gridwise.Game.Tests.Hub;

public class SuggestionTests
{
    private static IEnumerable<(Tasks.Task_SlotType, PuzzleType, int)> Suggested =>
        GameSaveManager.tasks.ActiveTasks.Select(task => (task.slotType, task.puzzleType, task.puzzleID));

    [Fact]
    public void A_suggestion_leads_to_its_puzzle_and_counts_once()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        var task = GameSaveManager.tasks.GetTask(Tasks.Task_SlotType.slot1)!;
        Assert.Equal(Tasks.Task_Type.suggestion_StartTodaysPage, task.taskType);
        driver.Press("Today");
        driver.StepUntil(() => Magazine.Screen.totallyVisible, 10, "the page");
        Assert.Equal(14, DailyPageScreen.ActivePage!.PageNumber);
        Assert.True(ManageIssues.instance!.ShouldWobble(DailyPageScreen.ActivePage.FindPuzzle(task.puzzleType, task.puzzleID)!));

        GameSaveManager.Stats.completedPuzzle(task.puzzleType, task.puzzleID, out _);
        Assert.NotNull(FinishedTask.Take());
        Assert.Null(FinishedTask.Take());
        GameSaveManager.tasks.BuildTasks();
        Assert.Equal(14, GameSaveManager.tasks.tasksRemainingBeforePrize);
        driver.AssertNoErrors();
    }

    /// <summary>A letter or an address opens the panel directly from a page.</summary>
    [Theory]
    [InlineData(768, 1024)]
    [InlineData(1280, 720)]
    public void Whoever_is_led_to_the_suggestions_sees_all_of_them(int width, int height)
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        driver.Resize(width, height);
        driver.StepSeconds(0.5);
        driver.Press("Today");
        driver.StepUntil(() => Magazine.Screen.totallyVisible, 10, "the page");
        driver.StepSeconds(2);
        driver.Press(Key.Escape);
        GameState.instance!.ReceivedPayload("Notice.Clicked", "open.hub", "suggestions", true);
        driver.StepUntil(() => GameState.currentState == GameState.STATE.ShowingHUB, 10, "home");
        driver.Step();
        var suggestions = ScreenTransitions.instance!.screen_HUB!.challenges;
        Assert.Equal(suggestions.panel.Rect.Height, -suggestions.Scroller.Rect.OffsetMin.Y, 1f);
    }

    /// <summary>The suggestion of a new kind says that helpers are free.
    /// That must also be true if the kind uses the prices of another one that the player already knows.</summary>
    [Fact]
    public void Helpers_are_free_in_a_kind_that_the_player_is_new_to()
    {
        const string look = "CheckForErrorsCost";
        using var magazine = new Magazine();
        var content = PuzzleDataManager.instance!;
        content.Database!.Run("INSERT INTO Config_int VALUES (?, ?, 20)", (int)PuzzleType.Sudoku, look);
        content.reloadConfig();
        GameSaveManager.Stats.completedPuzzle(PuzzleType.Sudoku, 1, out _);
        Assert.Equal((20, 0), (Cost(PuzzleType.Sudoku), Cost(PuzzleType.KillerSudoku)));
        GameSaveManager.Stats.completedPuzzle(PuzzleType.KillerSudoku, 1, out _);
        Assert.Equal(20, Cost(PuzzleType.KillerSudoku));

        int Cost(PuzzleType type) => content.GetHelperCost(type, PuzzleType.Sudoku, 2, look);
    }

    /// <summary>The free helpers end when another puzzle of this kind is played, so the suggestion has to go, too.</summary>
    [Fact]
    public void A_promise_of_free_help_goes_with_the_free_help()
    {
        using var magazine = new Magazine();
        var tasks = GameSaveManager.tasks;
        GameSaveManager.Stats.completedPuzzle(PuzzleType.Kakuro, 1, out _);
        tasks.BuildTasks(true);
        var promise = tasks.GetTask(Tasks.Task_SlotType.slot4)!;
        Assert.Equal((Tasks.Task_Type.suggestion_SuggestedNewPuzzle, PuzzleType.Sudoku), (promise.taskType, promise.puzzleType));
        GameSaveManager.Stats.completedPuzzle(PuzzleType.Sudoku, promise.puzzleID + 1, out _);
        tasks.ReplaceInvalidTasks();
        Assert.Null(tasks.GetTask(Tasks.Task_SlotType.slot4));
    }

    /// <summary>A new card can't be used while another one of its kind is active, but right after that.</summary>
    [Fact]
    public void A_won_boost_never_replaces_a_running_one()
    {
        using var magazine = new Magazine();
        var (tasks, rewards, panel) = (GameSaveManager.tasks, GameSaveManager.rewards, magazine.Driver.World.Root.GetAllBelow<SuggestionCompleted>().Single());
        rewards.StoreGiftcardReward("DR.30");
        rewards.StoreGiftcardReward("DR.15");
        Assert.True(rewards.ActiveGiftcardReward("DR.30"));
        panel.Node.Parent!.Active = true;
        panel.Show(new(tasks.ActiveTasks[0], Tasks.totalTasksToGetAPrize, "DR.15"), null);
        panel.Clicked_Skip();
        Assert.Equal((true, false), (panel.Card.Active, panel.useNowButton.Node.Active));
        // The new card isn't in the row as well.
        Assert.Equal(["DR.30"], panel.bonusCards.Node.GetAllBelow<HUBBonusCard>(inactiveToo: false).Select(static card => card.Type));
        magazine.Driver.World.Clock.Date += TimeSpan.FromMinutes(31);
        magazine.Driver.StepSeconds(5);
        panel.bonusCards.UpdateBonusCards(false);
        Assert.True(panel.useNowButton.Node.Active);
    }

    [Fact]
    public void What_comes_next_on_the_page_counts_the_puzzle_just_solved()
    {
        using var magazine = new Magazine();
        var (next, panel) = (GameSaveManager.tasks.GetTask(Tasks.Task_SlotType.slot1)!, magazine.Driver.World.Root.GetAllBelow<SuggestionCompleted>().Single());
        var page = next.issue!.Pages[next.pageNumber];
        var solved = page.Puzzles.Find(puzzle => puzzle.Type == PuzzleType.Sudoku && puzzle.ID != next.puzzleID)!;
        PuzzleDataManager.instance!.ForceCompleted(solved.Type, solved.ID, false);
        panel.Node.Parent!.Active = true;
        panel.Show(new(next, 1, null), next);
        Assert.Contains($"(2/{page.GetTotalPuzzles()})", panel.New.Words.Value, StringComparison.Ordinal);
    }

    [Fact]
    public void Suggestions_are_the_same_after_a_restart()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        PuzzleDataManager.instance!.SavePuzzleUnlocked(PuzzleType.Sudoku, 51, default);
        GameSaveManager.tasks.BuildTasks(true);
        GameSaveManager.tasks.Remove(new Tasks.Task());
        var before = Suggested.ToList();
        driver.Close();
        driver.Begin();
        driver.StepUntil(() => LoadGridwise.GamePlaying, 20, "the start of play");
        Assert.Equal(before, Suggested);
        Assert.Equal(14, GameSaveManager.tasks.tasksRemainingBeforePrize);
    }

    /// <summary>A player who only follows suggestions gets to all puzzles, without repetitions and missing ones.</summary>
    [Fact]
    public void Suggestions_lead_through_everything_there_is()
    {
        using var magazine = new Magazine();
        var content = PuzzleDataManager.instance!;
        var tasks = GameSaveManager.tasks;
        var open = content
            .Issues.SelectMany(issue => issue.Pages.Take(issue.HasDate ? 14 : 99))
            .SelectMany(page => page.Puzzles)
            .Where(puzzle => puzzle.Type == PuzzleType.Sudoku)
            .Select(puzzle => puzzle.ID)
            .ToHashSet();
        var random = new Random(1);
        while (tasks.ActiveTasks.Count > 0)
        {
            var suggested = tasks.ActiveTasks.Select(task => (task.puzzleType, task.puzzleID)).ToList();
            Assert.Equal(suggested.Distinct(), suggested);
            var task = tasks.ActiveTasks[random.Next(tasks.ActiveTasks.Count)];
            Assert.True(task.issue!.Pages[task.pageNumber].ContainsPuzzle(task.puzzleType, task.puzzleID));
            Assert.True(open.Remove(task.puzzleID), $"{task.taskType} suggests {task.puzzleID} again, or too early.");
            content.ForceCompleted(task.puzzleType, task.puzzleID, false);
            GameSaveManager.Stats.completedPuzzle(task.puzzleType, task.puzzleID, out _);
            tasks.RemoveCompletedOrInvalidTasks();
            tasks.BuildTasks();
        }
        Assert.Empty(open);
        magazine.Driver.AssertNoErrors();
    }

    [Fact]
    public void What_was_put_aside_last_is_what_to_go_on_with()
    {
        using var magazine = new Magazine();
        var tasks = GameSaveManager.tasks;
        foreach (var page in new[] { 2, 5 })
        {
            var id = PuzzleDataManager
                .instance!.GetIssueUsingDBID(Magazine.Month)!
                .Pages[page]
                .Puzzles.Find(static puzzle => puzzle.Type == PuzzleType.Sudoku)!
                .ID;
            Assert.False(tasks.SuggestUnfinished(PuzzleType.Sudoku, id));
            GameSaveManager.instance!.SaveGameData(PuzzleType.Sudoku, id, [1], -1, 5, false, true);
            Assert.True(tasks.SuggestUnfinished(PuzzleType.Sudoku, id));
            var task = tasks.GetTask(Tasks.Task_SlotType.slot6)!;
            Assert.Equal((id, page), (task.puzzleID, task.pageNumber));
        }
    }

    [Theory]
    [InlineData(5, 3, 2)]
    [InlineData(3, 3, 15)]
    [InlineData(1, 3, 13)]
    [InlineData(2, 17, 15)]
    public void Another_computers_suggestions_count_towards_the_prize(int left, int done, int then)
    {
        using var driver = new Driver();
        var tasks = new Tasks();
        tasks.RestoreSaveData($"TRBP{left},OTHER9");
        tasks.RemotelyAwarded(done);
        Assert.Equal($"TRBP{then}", tasks.GetSaveData());
    }
}
