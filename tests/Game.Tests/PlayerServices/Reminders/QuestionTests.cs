using System.Text.Json;
using Gridwise.AppFrame;
using Gridwise.Engine.Testing;
using Gridwise.Game.Tests.AppFrame;
using Gridwise.Game.Tests.Pages;
using Gridwise.Platform;
using Gridwise.Player.Configuration;
using Gridwise.Player.Save;
using Gridwise.PlayerServices;
using Gridwise.Rules;
using Gridwise.Ui.Popups;

namespace Gridwise.Game.Tests.PlayerServices.Reminders;

/// <summary>Tests the magazine's own questions, such as asking for a review.</summary>
public sealed class QuestionTests
{
    private static readonly DateTime Monday = new(2026, 10, 12, 9, 0, 0);

    /// <summary>Two questions are due after a puzzle, but only one is asked per day.
    /// A player who doesn't like the magazine is led to the help desk, and isn't asked again.</summary>
    [Fact]
    public void A_day_has_room_for_one_question()
    {
        using var magazine = Start("""{"review_address":"http://localhost/review"}""", 12);
        var driver = magazine.Driver;
        magazine.SolveOne(0);
        driver.Press("No");
        driver.StepSeconds(2);
        Assert.Same(ContactSupport.instance, PopupController.Instance2!.GetActive());
        ContactSupport.instance!.Clicked_Close();
        driver.StepSeconds(1);
        magazine.SolveOne(1);
        Assert.False(PopupController.Instance!.IsVisible());

        driver.World.Clock.Date = Monday.AddDays(1);
        driver.StepSeconds(6);
        magazine.SolveOne(2);
        driver.Press("Yes, please");
        driver.StepSeconds(1);
        Assert.True(NotificationManager.Instance.Authorised);
        driver.World.Clock.Date = Monday.AddDays(2);
        driver.StepSeconds(6);
        magazine.SolveOne(3);
        Assert.False(PopupController.Instance.IsVisible());
        driver.AssertNoErrors();
    }

    /// <summary>The question is asked three times per version, at least two days apart.
    /// Players who have declined aren't asked again, even if they return after weeks.</summary>
    [Fact]
    public void Who_declines_is_asked_less_and_less()
    {
        using var magazine = Start("{}", 11, "Game_NewDay");
        var driver = magazine.Driver;
        var asks = NotificationManager.Instance;
        Assert.Null(asks.AskUserToAllowNotifications(false));
        GameSaveManager.Stats.SetPuzzlesCompleted(PuzzleType.Sudoku, 12);
        foreach (var (hours, asked) in new[] { (0, true), (47, false), (1, true), (48, true), (480, false) })
        {
            driver.World.Clock.Date += TimeSpan.FromHours(hours);
            Assert.Equal((hours, asked), (hours, asks.AskUserToAllowNotifications(false) is not null));
            if (!asked)
                continue;
            driver.StepSeconds(1);
            driver.Press("No, thanks");
            driver.StepSeconds(1);
        }
        driver.Close();
        driver.Begin(Monday.AddDays(60));
        driver.StepUntil(() => LoadGridwise.GamePlaying, 20, "the start of play");
        driver.StepSeconds(2);
        driver.Press("Collect");
        driver.StepSeconds(4);
        Assert.False(PopupController.Instance!.IsVisible());
    }

    [Theory]
    [InlineData("99.3", true)]
    [InlineData("1.2.8", false)]
    [InlineData("1.2", false)]
    [InlineData("soon", false)]
    public void A_newer_version_is_told_of_at_each_start_and_leads_to_its_page(string latest, bool newer)
    {
        using var magazine = Start($$"""{"latest_version":"{{latest}}","update_address":"https://example.org/gridwise"}""", 1);
        var driver = magazine.Driver;
        Assert.Equal(newer, driver.TryFind("Get it") is not null);
        if (!newer)
            return;
        driver.Press("Get it");
        driver.StepSeconds(1);
        Assert.Equal("https://example.org/gridwise", driver.World.Browser.LastPage);
        Restart(driver);
        driver.Press("Later");
        driver.StepSeconds(4);
        Assert.Null(driver.TryFind("Get it"));
        GameConfigData.Instance.Set("latest_version", JsonSerializer.SerializeToElement("99.4"));
        driver.StepSeconds(4);
        Assert.NotNull(driver.TryFind("Get it"));
    }

    /// <summary>Starts the game for a player who has solved this many puzzles, on a desktop with notifications.</summary>
    private static Magazine Start(string hosted, int solved, params string[] switchedOn)
    {
        var magazine = new Magazine(Monday, switchedOn);
        GameSaveManager.Stats.SetPuzzlesCompleted(PuzzleType.Sudoku, solved);
        magazine.Driver.Close();
        File.WriteAllText(Path.Combine(magazine.Driver.Folder, AWSConfig.FileName), $$"""{"1.0":{{hosted}}}""");
        magazine.Driver.Begin();
        Restart(magazine.Driver, false);
        return magazine;
    }

    private static void Restart(Driver driver, bool closes = true)
    {
        if (closes)
        {
            driver.Close();
            driver.Begin();
        }
        MobileNotifications.Desktop = new Kiosk();
        driver.StepUntil(() => LoadGridwise.GamePlaying, 20, "the start of play");
        driver.StepSeconds(3);
    }

    /// <summary>Simulates notifications that are never clicked.</summary>
    private sealed class Kiosk : INotifications
    {
        public Task<bool> Available() => Task.FromResult(true);

        public Task<bool> Show(string title, string text, CancellationToken end) => Task.FromResult(false);

        public void Schedule(IReadOnlyList<DateTime> times) { }
    }
}
