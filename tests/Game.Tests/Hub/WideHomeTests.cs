using Gridwise.AppFrame;
using Gridwise.Engagement;
using Gridwise.Engine;
using Gridwise.Engine.Testing;
using Gridwise.Game.Tests.Pages;
using Gridwise.Hub;
using Gridwise.Pages;
using Gridwise.Player.Content;
using Gridwise.Player.Save;
using Gridwise.PlayerServices;
using Gridwise.Rules;
using Gridwise.Scenes;

namespace Gridwise.Game.Tests.Hub;

public sealed class WideHomeTests
{
    private static HUBScreen Home => ScreenTransitions.instance!.screen_HUB!;

    [Fact]
    public void A_press_in_the_month_turns_the_wheel_and_one_on_the_wheel_leads_to_the_puzzle()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        driver.Resize(1280, 720);
        driver.StepSeconds(0.5);
        driver.Press("05");
        driver.StepSeconds(0.5);
        Assert.NotNull(driver.TryFind("Play\nOct 05"));
        driver.Press(driver.FindAll<DayArc>().Last());
        driver.StepUntil(() => Magazine.Screen.totallyVisible, 10, "the page");
        driver.StepSeconds(2);
        Assert.Equal(5, DailyPageScreen.ActivePage!.PageNumber);
        Assert.NotNull(driver.TryFind("Play for"));
        driver.Press(Key.Escape);
        driver.StepSeconds(1);
        driver.Press("home");
        driver.StepUntil(() => GameState.currentState == GameState.STATE.ShowingHUB, 10, "home");
        Assert.NotNull(driver.TryFind("Play\nToday"));
        driver.AssertNoErrors();
    }

    /// <summary>Clicks use the objects' actual positions, so they have to be drawn there.</summary>
    [Fact]
    public void What_can_be_pressed_is_drawn_where_it_stands()
    {
        using var magazine = new Magazine();
        magazine.Driver.Resize(1280, 720);
        magazine.Driver.StepSeconds(1);
        var elsewhere = Home
            .Node.GetAllBelow<Selectable>(inactiveToo: true)
            .Where(static control =>
            {
                for (var above = control.Node.Parent; above is not null; above = above.Parent)
                    if (above.Rect.Shift != default)
                        return true;
                return false;
            });
        Assert.Empty(elsewhere);
    }

    [Fact]
    public void What_is_open_stays_open_when_the_window_turns()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        foreach (var panel in new[] { Home.panel_Challenges, Home.panel_Monthly, Home.panel_Specials })
        {
            driver.Resize(1280, 720);
            driver.StepSeconds(0.5);
            Home.Open(panel);
            driver.StepSeconds(1);
            driver.Resize(768, 1024);
            driver.StepSeconds(0.5);
            Assert.True(panel.PanelOpened);
            driver.Resize(1280, 720);
            driver.StepSeconds(0.5);
            driver.Press(panel.CloseButton);
            driver.StepSeconds(1);
            Assert.Null(Home.ActivePanel);
        }
        var progress = ScreenTransitions.instance!.playerProgressPanel!;
        driver.Press(progress.Strip.More);
        driver.StepSeconds(1);
        driver.Resize(768, 1024);
        driver.StepSeconds(0.5);
        Assert.True(progress.IsOpen);
        driver.Resize(1280, 720);
        driver.StepSeconds(0.5);
        driver.Press(Key.Escape);
        driver.StepSeconds(1);
        var games = ScreenTransitions.instance.moreGames!;
        games.Show(
            "Other games",
            [
                .. Enumerable
                    .Range(1, 8)
                    .Select(static number => new OtherGame($"Game {number}", "Word by word.", "", "", 0, new Uri("https://example.org"), false)
                    {
                        Id = $"game{number}",
                    }),
            ]
        );
        driver.StepSeconds(1);
        driver.Resize(768, 1024);
        driver.StepSeconds(0.5);
        Assert.True(games.IsOpen);
        driver.Resize(1280, 720);
        driver.StepSeconds(0.5);
        driver.Press("close");
        driver.StepSeconds(0.1);
        // Resizing the window while the page is closing doesn't interrupt that.
        driver.Resize(1080, 1920);
        driver.StepSeconds(1);
        Assert.False(games.Node.Active);
        driver.AssertNoErrors();
    }

    [Theory, InlineData(1280, 720), InlineData(768, 1024)]
    public void The_month_has_its_numbers_each_time_it_opens(int width, int height)
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        driver.Resize(width, height);
        for (var opened = 0; opened < 2; opened++)
        {
            Home.Open(Home.panel_Monthly);
            driver.StepSeconds(1);
            Assert.NotNull(driver.TryFind("Total Puzzles"));
            driver.Press(Home.panel_Monthly.CloseButton);
            driver.StepSeconds(1);
        }
    }

    [Fact]
    public void The_wheel_only_writes_small_while_it_shows_many_puzzles()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        driver.Resize(1280, 720);
        driver.StepSeconds(0.5);
        var full = PuzzleDataManager.instance!.GetIssueUsingDBID(Magazine.Month)!.Pages[4].Puzzles;
        full.AddRange(Enumerable.Repeat(full[0], 10));
        var usual = LetterSize();
        driver.Press("05");
        Assert.True(LetterSize() < usual);
        driver.Press("06");
        Assert.Equal(usual, LetterSize());

        float LetterSize() => driver.FindAll<DayArc>().First().LetterSize;
    }

    [Fact]
    public void The_tour_points_at_what_the_wide_sheet_has()
    {
        AllScenes.Register();
        using var driver = new Driver(new DriverOptions { Window = (1280, 720), Start = static world => world.LoadScene("Game") });
        driver.StepUntil(() => LoadGridwise.GamePlaying, 20, "the start of play");
        for (var id = 1; id <= 5; id++)
            GameSaveManager.Stats.completedPuzzle(PuzzleType.Sudoku, id, out _);
        GameSaveManager.instance!.ShownMessage("TUTORIAL21_DAILYPAGE");
        driver.Close();
        driver.Begin();
        var stops = new[]
        {
            "Start",
            "Next",
            "Click the arrow to see more of the calendar.",
            "Next",
            "Click the X to close it.",
            "Here are the special issues.",
            "Next",
            "And here are your suggestions.",
            "Next",
            "Let's go",
        };
        foreach (var stop in stops)
        {
            driver.StepUntil(() => driver.TryFind(stop) is not null, 20, stop);
            driver.StepSeconds(1.5);
            if (stop.StartsWith("Click the X", StringComparison.Ordinal))
                driver.Press(Home.panel_Monthly.CloseButton.Node.Centre);
            // A click on the explanation does the same as one on its arrow.
            else if (stop.EndsWith("suggestions.", StringComparison.Ordinal))
                driver.Press(driver.Find(stop).Centre);
            else
                driver.Press(stop.EndsWith('.') ? "Tour arrow" : stop);
            driver.StepSeconds(0.5);
        }
        driver.StepSeconds(1);
        Assert.False(Tutorial.IsActive);
        driver.AssertNoErrors();
    }
}
