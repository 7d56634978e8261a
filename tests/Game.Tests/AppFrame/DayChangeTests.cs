using System.Globalization;
using Gridwise.AppFrame;
using Gridwise.Engine;
using Gridwise.Game.Tests.Pages;
using Gridwise.Hub;
using Gridwise.Pages;
using Gridwise.Player.Configuration;
using Gridwise.Player.Save;
using Gridwise.Rules;
using Gridwise.Ui;

namespace Gridwise.Game.Tests.AppFrame;

/// <summary>Midnight passes while the game is open.</summary>
public sealed class DayChangeTests
{
    private const string NewDay = "Thursday, October 15, 2026";

    [Theory]
    [InlineData(Place.Home)]
    [InlineData(Place.Page)]
    [InlineData(Place.Popup)]
    [InlineData(Place.Game)]
    [InlineData(Place.Reward)]
    public void Midnight_leads_from_a_page_to_the_new_day_and_waits_for_whoever_is_in_a_puzzle(Place place)
    {
        using var magazine = new Magazine(null, "Game_NewDay");
        var driver = magazine.Driver;
        magazine.Reach(place);
        driver.World.Clock.Date = new DateTime(2026, 10, 14, 23, 59, 58);
        driver.StepSeconds(10);
        if (place is not (Place.Home or Place.Page))
        {
            Assert.Null(driver.TryFind(NewDay));
            magazine.Leave(place);
        }
        CollectDay(magazine, NewDay);
        if (place is Place.Game or Place.Reward)
        {
            Assert.Equal((GameState.STATE.ShowingDailyPage, 14), (GameState.currentState, DailyPageScreen.ActivePage!.PageNumber));
            driver.StepSeconds(1);
            driver.Press("home");
        }
        OpenToday(magazine, "Thu, Oct 15, 2026");
        Assert.Equal(15, DailyPageScreen.ActivePage!.PageNumber);
        driver.AssertNoErrors();
    }

    /// <summary>The window was minimized while the player was choosing a difficulty.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_puzzle_paid_for_yesterday_opens_in_the_morning(bool paysDays)
    {
        using var magazine = new Magazine(null, paysDays ? ["Game_NewDay"] : []);
        var driver = magazine.Driver;
        magazine.Open(Magazine.Month, 4);
        driver.Press(Magazine.Tile(PuzzleType.Sudoku));
        driver.StepSeconds(1);
        driver.Press("Play for");
        driver.StepSeconds(1);
        driver.World.NotifyPause(true);
        driver.World.Clock.Date = new DateTime(2026, 10, 15, 8, 0, 0);
        driver.World.NotifyPause(false);
        driver.StepSeconds(1);
        driver.Press("Hard");
        driver.StepUntil(() => GameState.currentState == GameState.STATE.ShowingPuzzle, 5, "the puzzle");
        driver.StepSeconds(2);
        Assert.False(Layers.AwaitAnswer);
        driver.AssertNoErrors();
    }

    /// <summary>The game stays open with a puzzle overnight, and is then closed.</summary>
    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(true, true)]
    public void A_day_played_in_yesterdays_puzzle_counts(bool plays, bool isKilled)
    {
        using var magazine = new Magazine(null, "Game_NewDay");
        var driver = magazine.Driver;
        magazine.Reach(Place.Game);
        var tokens = GameSaveManager.Tokens;
        driver.World.Clock.Date = new DateTime(2026, 10, 15, 8, 0, 0);
        driver.StepSeconds(10);
        if (plays)
        {
            driver.Press(Key.Up);
            driver.StepSeconds(10);
        }
        if (isKilled)
            driver.Kill();
        else
            driver.Close();
        driver.Begin(new DateTime(2026, 10, 16, 8, 0, 0));
        driver.StepUntil(() => driver.TryFind("Friday, October 16, 2026") is not null, 20, "the day's reward");
        Assert.Equal((plays ? 2 : 1, plays), (GameSaveManager.Stats.ConsecutiveDailyRewards, GameSaveManager.Tokens > tokens));
    }

    /// <summary>At home, the new suggestions are shown, unless the player was led to another panel since midnight.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Who_is_led_to_a_panel_after_midnight_stays_there(bool afterMidnight)
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        magazine.Open(Magazine.Month, 13);
        if (afterMidnight)
            Pass();
        ScreenTransitions.instance!.GoHome(HUBMode.Specials);
        driver.StepUntil(() => GameState.currentState == GameState.STATE.ShowingHUB, 10, "the home screen");
        if (!afterMidnight)
            Pass();
        driver.StepSeconds(3);
        var home = driver.Find<HUBScreen>();
        Assert.Equal((afterMidnight, !afterMidnight), (home.panel_Specials.PanelOpened, home.panel_Challenges.PanelOpened));

        void Pass()
        {
            driver.World.Clock.Date = new DateTime(2026, 10, 15, 0, 0, 1);
            driver.StepSeconds(8);
        }
    }

    [Fact]
    public void A_greeting_that_stood_there_overnight_leads_to_the_new_day()
    {
        using var magazine = new Magazine(null, "Game_NewDay");
        var driver = magazine.Driver;
        driver.Close();
        File.WriteAllText(
            Path.Combine(driver.Folder, "switches.json"),
            """{"Enabled":true,"Settings":{"Game_Tutorial":false,"Game_PrintsMonths":false,"Firebase_Database":false}}"""
        );
        driver.Begin(new DateTime(2026, 10, 15, 22, 0, 0));
        driver.StepUntil(() => driver.TryFind("Start") is not null, 20, "the greeting");
        driver.StepSeconds(1);
        driver.World.Clock.Date = new DateTime(2026, 10, 16, 8, 0, 0);
        driver.Press("Start");
        CollectDay(magazine, "Friday, October 16, 2026");
        OpenToday(magazine, "Fri, Oct 16, 2026");
        Assert.Equal(16, DailyPageScreen.ActivePage!.PageNumber);
    }

    [Fact]
    public void A_reward_that_stood_there_overnight_shows_all_that_it_pays()
    {
        using var magazine = new Magazine(null, "Game_NewDay");
        var driver = magazine.Driver;
        driver.World.Clock.Date = new DateTime(2026, 10, 15, 0, 0, 1);
        driver.StepUntil(() => driver.TryFind(NewDay) is not null, 10, "the day's reward");
        driver.World.Clock.Date = new DateTime(2026, 10, 16, 8, 0, 0);
        driver.StepSeconds(6);
        driver.Press(Key.Up);
        driver.StepUntil(() => driver.TryFind("Friday, October 16, 2026") is not null, 10, "the next day");
        var (shown, tokens) = (driver.Find<DailyRewardGW>().reward.Value, GameSaveManager.Tokens);
        driver.Press("Collect");
        Assert.Equal((shown, 2), ($"{GameSaveManager.Tokens - tokens}", GameSaveManager.Stats.ConsecutiveDailyRewards));
    }

    /// <summary>If the clock is wrong, the player only loses the days that it skips, and no day is paid twice.
    /// Each day in a row pays its own amount; later ones pay that of the last.</summary>
    [Fact]
    public void The_streak_goes_by_the_days_that_the_player_came()
    {
        using var magazine = new Magazine(null, "Game_NewDay");
        var driver = magazine.Driver;
        driver.Close();
        File.WriteAllText(Path.Combine(driver.Folder, AWSConfig.FileName), """{"1.0":{"currency_daily_reward":{"none":{"tokens":[1,2,3,4,5,6,7]}}}}""");
        driver.Begin();
        driver.StepUntil(() => LoadGridwise.GamePlaying, 20, "the start of play");
        var days = new (string Time, int Streak)[]
        {
            ("2026-10-15 00:10", 1),
            ("2026-10-14 23:10", 0),
            ("2026-10-15 00:05", 0),
            ("2026-10-16 07:00", 2),
            // The clock is two days ahead for a while, and later years behind for a moment.
            ("2026-10-19 07:00", 1),
            ("2026-10-17 07:00", 2),
            ("2026-10-18 07:00", 3),
            ("2026-10-18 23:00", 0),
            ("2026-10-19 00:00", 0),
            ("2026-10-20 07:00", 4),
            ("2021-01-01 00:00", 0),
            ("2026-10-20 07:10", 0),
            ("2026-10-21 07:00", 5),
            ("2026-10-22 07:00", 6),
            ("2026-10-23 07:00", 7),
            ("2026-10-24 07:00", 7),
        };
        foreach (var (time, streak) in days)
        {
            var now = DateTime.Parse(time, CultureInfo.InvariantCulture);
            // Minimise the window on every second day.
            if (now.Day % 2 == 0)
                driver.World.NotifyPause(true);
            driver.World.Clock.Date = now;
            if (now.Day % 2 == 0)
                driver.World.NotifyPause(false);
            driver.StepSeconds(8);
            Assert.Equal((time, streak), (time, Layers.AwaitAnswer ? GameSaveManager.Stats.ConsecutiveDailyRewards : 0));
            var tokens = GameSaveManager.Tokens;
            if (streak > 0)
                CollectDay(magazine, now.ToString("dddd, MMMM d, yyyy", CultureInfo.InvariantCulture));
            Assert.Equal((time, streak), (time, GameSaveManager.Tokens - tokens));
            Assert.Contains(now.ToString("ddd, MMM dd, yyyy", CultureInfo.InvariantCulture), driver.Words);
        }
        driver.AssertNoErrors();
    }

    private static void CollectDay(Magazine magazine, string date)
    {
        var driver = magazine.Driver;
        driver.StepUntil(() => driver.TryFind(date) is not null, 10, "the day's reward");
        driver.StepSeconds(1);
        driver.Press("Collect");
        driver.StepUntil(() => !Layers.AwaitAnswer, 10, "its end");
        driver.StepSeconds(0.5);
    }

    private static void OpenToday(Magazine magazine, string date)
    {
        var driver = magazine.Driver;
        driver.StepUntil(() => GameState.currentState == GameState.STATE.ShowingHUB, 10, "the home screen");
        driver.StepSeconds(1);
        Assert.Contains(date, driver.Words);
        // The new suggestions are visible.
        driver.Press("close");
        driver.StepSeconds(1);
        if (!WideSheet.IsShown)
        {
            driver.Press("Play Today");
            driver.StepSeconds(1);
        }
        driver.Press("Play");
        driver.StepUntil(() => Magazine.Screen.totallyVisible, 10, "the page");
    }
}
