using Gridwise.AppFrame;
using Gridwise.Engine;
using Gridwise.Game.Tests.Pages;
using Gridwise.Hub;
using Gridwise.Player.Content;
using Gridwise.Player.Save;
using Gridwise.Player.Wallet;
using Gridwise.Press.Database;
using Gridwise.Rules;
using Gridwise.Ui;

namespace Gridwise.Game.Tests.Hub;

public sealed class ManageIssuesTests : IDisposable
{
    private const int Today = 13;

    private readonly Magazine magazine = new();

    private static ManageIssues Issues => ManageIssues.instance!;

    private static PuzzleDataManager Content => PuzzleDataManager.instance!;

    private static HUBSpecials Specials => (HUBSpecials)Issues.hubSpecials!;

    public void Dispose() => magazine.Dispose();

    [Theory]
    [InlineData("#TAG:pcxc", PuzzleType.PictureCross, 3, PuzzleType.PictureCross, false)]
    [InlineData("#free;#TAG:SUDO", PuzzleType.Sudoku, 0, PuzzleType.Sudoku, true)]
    [InlineData("#TAG:vary;#FREE", PuzzleType.Custom, 0, PuzzleType.Undefined, true)]
    [InlineData("#TAG:intro", PuzzleType.Custom, 0, PuzzleType.Custom, false)]
    [InlineData("#TAG:what", null, 0, PuzzleType.Undefined, false)]
    public void The_description_tells_the_shelf(string description, PuzzleType? shelf, int subType, PuzzleType icon, bool free)
    {
        var issue = Special(40, 1, description);
        var found = Specials.Shelves.SingleOrDefault(place => place.ContainsIssue(issue));
        Assert.Equal((shelf, subType), (found?.Type, found?.SubType ?? 0));
        Assert.Equal((icon, free), (issue.puzzleType_Icon, issue.FreeToPlay));
    }

    [Fact]
    public void A_new_print_takes_the_place_of_the_old_one()
    {
        Special(40, 1);
        var other = Special(41, 2);
        var print = Special(40, 1);
        Assert.Collection(
            Specials.Shelves.Single(shelf => shelf.ContainsIssue(print)).Issues,
            issue => Assert.Same(print, issue),
            issue => Assert.Same(other, issue)
        );
        Assert.Same(print, Assert.Single(Issues.SpecialIssues, static issue => issue.dbID == 40));
    }

    [Fact]
    public void A_page_tells_of_a_new_special_issue_until_its_shelf_is_seen()
    {
        Assert.False(Issues.HasNewSpecialIssue);
        Special(40, 1);
        Assert.True(IsTold());
        magazine.Driver.Close();
        magazine.Driver.Begin();
        magazine.Driver.StepUntil(() => LoadGridwise.GamePlaying, 20, "the start of play");
        Assert.True(IsTold());
        Special(40, 1);
        Actions.Process("open.hub", "specials");
        magazine.Driver.StepUntil(() => Specials.panel.PanelOpened, 10, "the shelves");
        // A new edition of the issue isn't announced.
        Special(40, 1);
        Assert.False(IsTold());

        bool IsTold()
        {
            magazine.Open(Magazine.Month, 0);
            return Magazine.Screen.ScreenHeader!.issuesIcon!.MessageAlert.Node.Active;
        }
    }

    [Fact]
    public void An_issue_reached_by_key_keeps_the_keyboard_when_another_one_comes_before_it()
    {
        Special(41, 2);
        var reached = Special(42, 3);
        Actions.Process("open.hub", "specials");
        magazine.Driver.StepUntil(() => Specials.panel.Openness >= 1, 10, "the shelves");
        var shelf = magazine
            .Driver.FindAll<HUBShelf>()
            .Single(static shelf => shelf.Node.GetAllBelow<HUBSpecialIssue>().Exists(static cover => cover.issue?.dbID == 42));
        magazine.Driver.World.Focus.Show(shelf.Node.GetAllBelow<HUBSpecialIssue>().Find(cover => cover.issue == reached)!.Node);
        Special(40, 1);
        magazine.Driver.StepSeconds(0.1);
        Assert.Same(reached, magazine.Driver.World.Focus.Current?.Get<HUBSpecialIssue>()?.issue);
    }

    /// <summary>On a new computer, older months arrive after the save. They must not count as special issues until then.</summary>
    [Fact]
    public void Completed_issues_bring_the_same_points_whether_or_not_they_are_there()
    {
        var statistics = GameSaveManager.Stats;
        foreach (var id in new[] { 202609, 41 })
            statistics.Recompute_StoreIssueComplete(id);
        statistics.ComputeXP();
        var points = statistics.XP;
        var september = new Issue();
        september.Setup(202609, "September 2026", "", 1_09_2026, 1);
        Content.Issues.Add(september);
        Special(41, 1);
        statistics.ComputeXP();
        Assert.Equal(points, statistics.XP);
    }

    [Fact]
    public void A_correction_that_removes_the_last_open_page_brings_the_issues_points()
    {
        var issue = Content.GetIssueUsingDBID(Magazine.Special)!;
        PuzzleReward.CreditPage(issue, issue.Pages[0]);
        Content.Database!.Run("DELETE FROM IssuePage WHERE IssueID=? AND PageNumber=2", Magazine.Special);
        Issues.TakeIn(Magazine.Special);
        Assert.Equal(1, GameSaveManager.Stats.XP_SpecialIssues);
    }

    /// <summary>An issue unlocks if the previous one is completed, or if it was already begun.</summary>
    [Fact]
    public void A_series_opens_one_issue_after_the_other()
    {
        var series = Enumerable.Range(1, 4).Select(number => Special(40 + number, number, pageOf: number)).ToArray();
        Check(false, true, true, true);
        Content.SavePuzzleUnlocked(PuzzleType.Sudoku, 31, default);
        Specials.UpdateProgress(series[2]);
        Check(false, true, false, true);
        GameSaveManager.Stats.Recompute_StoreIssueComplete(series[0].dbID);
        Specials.UpdateProgress(series[0]);
        Check(false, false, false, true);
        Specials.HideIssue(series[2]);
        Assert.True(series[3].Locked);
        foreach (var issue in series)
            Specials.HideIssue(issue);
        Assert.DoesNotContain(Specials.Shelves, static shelf => shelf.Issues.Count == 0);

        void Check(params bool[] locked) => Assert.Equal(locked, series.Select(issue => issue.Locked));
    }

    [Fact]
    public void The_game_starts_on_todays_page_or_on_the_latest_month()
    {
        var calendar = (HUBScrollableCalendar)Issues.hubCalendar!;
        Assert.Equal((Magazine.Month, Today), (calendar.SelectedIssue!.dbID, calendar.SelectedPage));
        magazine.Driver.World.Clock.Date = new DateTime(2027, 2, 3);
        Issues.Decide();
        Assert.Equal((Magazine.Month, 0), (calendar.SelectedIssue!.dbID, calendar.SelectedPage));
    }

    [Fact]
    public void The_calendar_stays_at_its_month_and_keeps_the_others_up_to_date()
    {
        var september = new Issue();
        september.Setup(202609, "September 2026", "", 1_09_2026, 1);
        var calendar = (HUBScrollableCalendar)Issues.hubCalendar!;
        calendar.UpdateProgress();
        Issues.SetupIssueVisuals(september, true);
        Assert.Equal(Magazine.Month, calendar.ActiveIssue!.dbID);
        Turn(calendar.Clicked_PreviousMonth);
        Assert.Equal(september, calendar.ActiveIssue);
        // A new print of today's month doesn't turn the page either.
        Issues.TakeIn(Magazine.Month);
        Assert.Equal((september, Content.GetIssueUsingDBID(Magazine.Month)), (calendar.ActiveIssue, calendar.TodaysIssue));
        foreach (var id in new[] { 51, 52 })
            Content.ForceCompleted(PuzzleType.Sudoku, id, false);
        calendar.UpdateProgress();
        Turn(calendar.Clicked_NextMonth);
        Assert.True(calendar.ActiveCalMonth!.GetDay(5)!.Completed);

        void Turn(Action press)
        {
            press();
            magazine.Driver.StepSeconds(1);
        }
    }

    [Fact]
    public void A_search_finds_the_kind_in_all_its_sizes_until_it_ends()
    {
        var puzzles = Content.GetIssueUsingDBID(Magazine.Month)!.Pages[0].Puzzles;
        Issues.Clicked_PuzzleType(PuzzleType.Sudoku);
        Assert.Equal(2, puzzles.Count(Issues.IsHilighted));
        Issues.HUBAdjustSearch(PuzzleType.Sudoku, 0, false);
        Assert.Equal(0, puzzles.Count(Issues.IsHilighted));
        Issues.HilightSinglePuzzle(PuzzleType.Sudoku, 2);
        Issues.HUBAdjustSearch(PuzzleType.Sudoku, 0, true);
        Assert.Equal(2, puzzles.Single(Issues.IsHilighted).ID);
        Issues.HUBClearSearch();
        Issues.ClearSinglePuzzleHilight();
        Assert.Equal(0, puzzles.Count(Issues.IsHilighted));

        Issues.Clicked_PuzzleType(PuzzleType.Sudoku);
        Issues.HilightSinglePuzzle(PuzzleType.Sudoku, 2);
        ((HUBScrollableCalendar)Issues.hubCalendar!).CancelSearch();
        Assert.DoesNotContain(Issues.gameButtons, static kind => kind.Selected);
    }

    /// <summary>Otherwise, the days would stay faded, and nothing on the closed panel could end that.</summary>
    [Fact]
    public void No_search_begins_while_the_month_closes()
    {
        var driver = magazine.Driver;
        driver.Find<HUBScreen>().OpenPanel(HUBMode.Calendar);
        driver.StepSeconds(1);
        var kind = driver.FindAll<IssueGameButton>().First().Node.Centre;
        driver.Press(Key.Escape);
        driver.Press(kind);
        driver.StepSeconds(1);
        Assert.DoesNotContain(driver.FindAll<HUBDay>(), static day => day.ShowingSearch);
    }

    [Fact]
    public void A_search_lights_the_tiles_of_its_page_until_the_player_is_home_again()
    {
        var driver = magazine.Driver;
        driver.Find<HUBScreen>().OpenPanel(HUBMode.Calendar);
        driver.StepSeconds(1);
        driver.Press(driver.FindAll<IssueGameButton>().First(static kind => kind.puzzleType == PuzzleType.Sudoku));
        magazine.Open(Magazine.Month, 4);
        Assert.Equal([true, true], Lit());
        driver.Press("Page before");
        driver.StepSeconds(1);
        Assert.Equal([true, true], Lit());
        ScreenTransitions.instance!.ReturnToHUB();
        driver.StepUntil(() => GameState.currentState == GameState.STATE.ShowingHUB, 5, "the home screen");
        magazine.Open(Magazine.Month, 5);
        Assert.Equal([false, false], Lit());
        driver.AssertNoErrors();

        static IEnumerable<bool> Lit() => Magazine.Page.ActivePanels.Where(static tile => tile.HasPuzzle).Select(static tile => tile.Face.IsLit);
    }

    /// <summary>First today's page, then earlier days, then the special issues; never tomorrow's page.</summary>
    [Fact]
    public void The_nearest_puzzle_comes_first()
    {
        var order = new List<int>();
        while (Issues.FindNearestPuzzleType(PuzzleType.Sudoku, ignoreIDs: order) is { } found)
            order.Add(found.ID);
        var days = Enumerable.Range(0, Today + 1).Reverse().ToList();
        Assert.Equal(days, order.SkipLast(2).Select(id => id / 10).Distinct());
        Assert.Equal([201, 211], order.TakeLast(2));
        foreach (var id in order)
            Content.ForceCompleted(PuzzleType.Sudoku, id, false);
        Assert.Null(Issues.FindNearestPuzzleType(PuzzleType.Sudoku));
    }

    [Fact]
    public void Nothing_leads_to_an_issue_that_was_taken_back()
    {
        var driver = magazine.Driver;
        var today = WideSheet.IsShown ? "Play" : "Play Today";
        Assert.NotNull(driver.TryFind(today));
        GameSaveManager.RecordHiddenIssue(Magazine.Month, true);
        GameSaveManager.tasks.BuildTasks(true);
        Assert.All(GameSaveManager.tasks.ActiveTasks, static task => Assert.Equal(Magazine.Special, task.issue!.dbID));
        GameSaveManager.RecordHiddenIssue(Magazine.Special, true);
        GameSaveManager.tasks.BuildTasks(true);
        Assert.Empty(GameSaveManager.tasks.ActiveTasks);
        driver.StepSeconds(1);
        Assert.Null(driver.TryFind(today));
        driver.AssertNoErrors();
    }

    /// <summary>The player solves a puzzle of a special issue while a monthly one is open.</summary>
    [Fact]
    public void A_puzzle_counts_for_its_issue_whatever_is_being_played()
    {
        var special = Content.GetIssueUsingDBID(Magazine.Special)!;
        Issues.SetActiveIssue(Content.GetIssueUsingDBID(Magazine.Month));
        Content.ForceCompleted(PuzzleType.Sudoku, 201, false);
        Issues.UpdatePuzzleCompleted(PuzzleType.Sudoku, 201, false);
        Assert.Equal(50, special.PercentComplete);
        Assert.Equal(special, Specials.MostCompleteSpecialIssue);
    }

    /// <summary>An issue counts as begun once its first puzzle is paid for, even if the player then cancels the choice of the difficulty.</summary>
    [Fact]
    public void An_issue_that_was_paid_for_stands_among_those_in_progress()
    {
        var (driver, special) = (magazine.Driver, Content.GetIssueUsingDBID(Magazine.Special)!);
        special.Setup(special.dbID, special.Title, special.Description, 0, 1);
        magazine.Open(Magazine.Special, 0);
        driver.Press(Magazine.Tile(PuzzleType.Sudoku));
        driver.StepSeconds(1);
        Assert.False(Specials.IsStillActive(special));
        driver.Press("Play for");
        driver.StepSeconds(1);
        driver.Press(Key.Escape);
        driver.StepSeconds(1);
        Assert.True(Specials.IsStillActive(special));
    }

    /// <summary>Adds an issue as if it had just arrived. Its page can have one of the month's Sudokus.</summary>
    private static Issue Special(int id, int number, string description = "#TAG:sudo", int pageOf = 0)
    {
        var issue = new Issue();
        issue.Setup(id, $"#{number}.Orchard", description, 0, 1);
        var page = new PageDefinition(id * 100, 0, 1);
        page.AddPuzzle(PuzzleType.Sudoku, 0, 1, 0, 0, 0, pageOf * 10 + 1);
        issue.Add(page);
        Issues.SetupIssueVisuals(issue, true);
        return issue;
    }
}
