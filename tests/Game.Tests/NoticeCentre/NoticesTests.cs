using Gridwise.AppFrame;
using Gridwise.Engine;
using Gridwise.Game.Tests.Pages;
using Gridwise.NoticeCentre;
using Gridwise.Player.Configuration;
using Gridwise.Player.Save;
using Gridwise.Rules;
using Gridwise.Ui.Popups;

namespace Gridwise.Game.Tests.NoticeCentre;

public sealed class NoticesTests
{
    private const string Rest =
        """ "container":{"Height":400},"title":{"Message":"A present"},"content":{"Description":"For you","button":{"Message":"Collect","Action":"[gift.currency:coin.50,open.webpage:https://example.org/present]"}} """;

    /// <summary>Players who aren't new get a letter, which can be read and answered once, and never returns. An invalid one is skipped.</summary>
    [Fact]
    public void A_letter_comes_once_and_its_present_too()
    {
        using var magazine = new Magazine(null, "Firebase_Database");
        var driver = magazine.Driver;
        Publish("broken", """{"ID":5,"container":{"Height":"tall"}}""");
        Publish("present", $$"""{"ID":6,"PublishStatus":2,{{Rest}},"control":{"allowDelete":true}  }""");
        Publish("draft", $$"""{"ID":7,"PublishStatus":1,{{Rest}} }""");
        driver.StepSeconds(12);
        Assert.False(Centre.IsOrHasShownNotice(6));

        GameSaveManager.Stats.SetPuzzlesCompleted(PuzzleType.Sudoku, 20);
        Publish("present", $$"""{"ID":6,"PublishStatus":2,{{Rest}},"control":{"allowDelete":true} }""");
        driver.StepUntil(static () => Centre.IsShowingNotice(6), 60, "the letter");
        Assert.False(Centre.IsOrHasShownNotice(5) || Centre.IsOrHasShownNotice(7));
        var log = File.ReadAllText(Path.Combine(driver.Folder, "gridwise.log"));
        Assert.Equal(2, log.Split("Error Parsing Json").Length);

        // Each operating system has its own list.
        Publish("elsewhere", $$"""{"ID":10,"PublishStatus":2,{{Rest}} }""", "device_amiga");
        Publish("here", $$"""{"ID":11,"PublishStatus":2,{{Rest}} }""", $"device_{App.Platform}");
        driver.StepUntil(static () => Centre.IsShowingNotice(11), 60, "the letter for this system");
        Assert.False(Centre.IsShowingNotice(10));
        Centre.RemoveNotice(11);

        // Letters in a trial are only sent to testers, and disappear when the player isn't one any more.
        Publish("trial", """{"ID":9,"PublishStatus":3,"container":{"Height":400}}""");
        driver.StepSeconds(12);
        Assert.False(Centre.IsShowingNotice(9));
        Publish("me", $$"""{"deviceID":"{{CloudSaveManager.ComputerName}}"}""", "testers");
        driver.StepUntil(static () => Centre.IsShowingNotice(9), 60, "the letter for testers");
        Publish("me", """{"deviceID":"another"}""", "testers");
        driver.StepUntil(static () => !Centre.IsShowingNotice(9), 60, "its end");
        // Even if a tester has deleted it, it comes once it is published.
        Publish("me", $$"""{"deviceID":"{{CloudSaveManager.ComputerName}}"}""", "testers");
        driver.StepUntil(static () => Centre.IsShowingNotice(9), 60, "the letter for testers again");
        Centre.RemoveNotice(9);
        Publish("trial", $$"""{"ID":9,"PublishStatus":2,{{Rest}} }""");
        driver.StepUntil(static () => Centre.IsShowingNotice(9), 60, "the letter for everybody");
        Centre.RemoveNotice(9);

        Centre.Show();
        driver.StepSeconds(1);
        var coins = GameSaveManager.Coins;
        driver.Press("Collect");
        driver.StepSeconds(0.1f);
        if (driver.TryFind("Collect") is not null)
            driver.Press("Collect");
        driver.StepSeconds(5);
        Assert.Equal((coins + 50, "https://example.org/present"), (GameSaveManager.Coins, driver.World.Browser.LastPage));
        Assert.False(Centre.IsShowingNotice(6));

        driver.Kill();
        driver.Begin();
        driver.StepUntil(() => LoadGridwise.GamePlaying, 20, "the game after the kill");
        driver.StepSeconds(12);
        Assert.False(Centre.IsShowingNotice(6));
        Assert.Equal(coins + 50, GameSaveManager.Coins);

        Publish("mistake", """{"ID":8,"PublishStatus":2,"container":{"Height":400}}""");
        driver.StepUntil(static () => Centre.IsShowingNotice(8), 60, "the letter with a mistake");
        Publish("mistake", "8\n", "revoked");
        driver.StepUntil(static () => !Centre.IsShowingNotice(8), 60, "its end");

        void Publish(string name, string json, string list = "device_all") =>
            File.WriteAllText(Path.Combine(Directory.CreateDirectory(Path.Combine(driver.Folder, "feed", "notices", list)).FullName, name + ".json"), json);
    }

    /// <summary>The button may also open a panel of the home screen, which closes the list. And some letters can't be deleted.</summary>
    [Theory]
    [InlineData("[gift.currency:coin.50,open.hub:specials]", true)]
    [InlineData("[gift.currency:coin.50]", false)]
    public void A_present_that_was_taken_is_not_offered_again(string action, bool allowDelete)
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        Centre.AddNotice(
            new()
            {
                ID = 505,
                container = new() { Height = 400 },
                content = new()
                {
                    button = new() { Message = "Collect", Action = action },
                },
                control = new() { allowDelete = allowDelete },
            }
        );
        Centre.Show();
        driver.StepSeconds(1);
        driver.Press("Collect");
        driver.StepSeconds(2);
        driver.Close();
        driver.Begin();
        driver.StepUntil(() => LoadGridwise.GamePlaying, 20, "the start of play");
        driver.StepSeconds(1);
        Centre.Show();
        driver.StepSeconds(1);
        Assert.Equal((!allowDelete, false), (Centre.IsShowingNotice(505), driver.TryFind("Collect") is not null));
        driver.AssertNoErrors();
    }

    /// <summary>A quick look at the list doesn't count as reading, but the player doesn't have to click the envelope.</summary>
    [Fact]
    public void What_lay_open_was_read()
    {
        using var magazine = new Magazine();
        Centre.AddNotice(
            new()
            {
                ID = 501,
                container = new() { Height = 400 },
                control = new(),
            }
        );
        foreach (var (seconds, unread) in new[] { (1, true), (4, false) })
        {
            Centre.Show();
            magazine.Driver.StepSeconds(seconds);
            Centre.Clicked_Close();
            magazine.Driver.StepSeconds(1);
            Assert.Equal(unread, !Centre.IsMarkedAsRead(501));
        }
    }

    [Fact]
    public void What_lay_in_the_shade_of_an_announced_letter_was_not_read()
    {
        using var magazine = new Magazine();
        GameSaveManager.Stats.SetPuzzlesCompleted(PuzzleType.Sudoku, 20);
        Centre.AddNotice(
            new()
            {
                ID = 501,
                container = new() { Height = 400 },
                control = new(),
            }
        );
        Centre.GotFirebaseNotice(
            new()
            {
                ID = 502,
                PublishStatus = 2,
                container = new() { Height = 400 },
                control = new() { announce = true },
            }
        );
        magazine.Driver.StepUntil(Centre.IsVisible, 10, "the announcement");
        magazine.Driver.StepSeconds(4);
        // A click on the shaded letter ends the announcement.
        magazine.Driver.Press(magazine.Driver.FindAll<Notice>().Single(static notice => notice.Code == 501).Node.Centre);
        Assert.True(Centre.closeButton.Interactable);
        magazine.Driver.Press(Key.Escape);
        magazine.Driver.StepSeconds(1);
        Assert.Equal((false, true), (Centre.IsMarkedAsRead(501), Centre.IsMarkedAsRead(502)));
    }

    /// <summary>It is nine in the morning, and the game stays open.</summary>
    [Theory]
    [InlineData("2026-10-14T08:00:00", "2026-10-14T10:00:00", 0)]
    [InlineData("2026-10-14T10:00:00", "2026-10-20T00:00:00", 1)]
    [InlineData("2026-10-16T00:00:00", "2026-10-20T00:00:00", 2)]
    [InlineData("2026-10-10T00:00:00", "2026-10-14T08:00:00", -1)]
    public void A_letter_comes_on_its_day(string start, string end, int comesAfter)
    {
        using var magazine = new Magazine(null, "Firebase_Database");
        var driver = magazine.Driver;
        GameSaveManager.Stats.SetPuzzlesCompleted(PuzzleType.Sudoku, 20);
        File.WriteAllText(
            Path.Combine(Directory.CreateDirectory(Path.Combine(driver.Folder, "feed", "notices", "device_all")).FullName, "news.json"),
            $$"""{"ID":6,"PublishStatus":2,{{Rest}},"control":{"StartTime":"{{start}}","EndTime":"{{end}}"} }"""
        );
        for (var day = 0; day < 3; day++)
        {
            driver.StepSeconds(12);
            Assert.Equal(comesAfter >= 0 && day >= comesAfter, Centre.IsShowingNotice(6));
            driver.World.Clock.Date += TimeSpan.FromDays(1);
        }
    }

    /// <summary>The game has been open since nine in the morning.</summary>
    [Fact]
    public void A_letter_for_one_afternoon_comes_to_a_game_that_is_open()
    {
        using var magazine = new Magazine(null, "Firebase_Database");
        var driver = magazine.Driver;
        GameSaveManager.Stats.SetPuzzlesCompleted(PuzzleType.Sudoku, 20);
        File.WriteAllText(
            Path.Combine(Directory.CreateDirectory(Path.Combine(driver.Folder, "feed", "notices", "device_all")).FullName, "news.json"),
            $$"""{"ID":6,"PublishStatus":2,{{Rest}},"control":{"StartTime":"2026-10-14T14:00:00","EndTime":"2026-10-14T18:00:00"} }"""
        );
        driver.StepSeconds(12);
        Assert.False(Centre.IsShowingNotice(6));
        driver.World.Clock.Date += TimeSpan.FromHours(5);
        driver.StepSeconds(12);
        Assert.True(Centre.IsShowingNotice(6));
        driver.AssertNoErrors();
    }

    /// <summary>A letter without settings has neither a button to mark it as read nor one to delete it.</summary>
    [Fact]
    public void A_letter_without_rules_just_lies_there()
    {
        using var magazine = new Magazine();
        Centre.AddNotice(
            new Notice.Config
            {
                ID = 504,
                PublishStatus = 2,
                container = new Notice.Container { Height = 400 },
                title = new Notice.Title { Message = "x" },
            }
        );
        var notice = magazine.Driver.World.Root.GetAllBelow<Notice>(inactiveToo: true).Single(static notice => notice.Code == 504);
        Assert.Equal((false, false, false), (notice.Unread, notice.markAsReadButton.Node.Active, notice.deleteButton.Node.Active));
    }

    [Fact]
    public void Words_without_a_title_run_beside_the_button_at_the_top()
    {
        using var magazine = new Magazine();
        Centre.AddNotice(
            new Notice.Config
            {
                ID = 507,
                PublishStatus = 2,
                container = new Notice.Container { Height = 400 },
                content = new Notice.Content { Description = "x" },
                control = new Notice.Control(),
            }
        );
        var notice = magazine.Driver.World.Root.GetAllBelow<Notice>(inactiveToo: true).Single(static notice => notice.Code == 507);
        var (words, button) = (notice.descriptionText.Rect, notice.markAsReadButton.Rect);
        Assert.True(words.ToCanvas(words.LocalMax).X <= button.ToCanvas(button.LocalMin).X);
    }

    [Theory]
    [InlineData("""{"Message":"Play","Action":"[play.pz:sudo.any]"}""", "Play")]
    [InlineData("""{"Action":"[play.pz:sudo.any]"}""", "Take a look...")]
    [InlineData("{}", null)]
    public void No_button_is_blank(string button, string? words)
    {
        using var magazine = new Magazine();
        var notice = Centre.MakeNotice();
        Assert.True(notice.Configure(Notice.Config.Read($$"""{"container":{},"content":{"button":{{button}} } }"""), false));
        Assert.Equal(words, notice.actionButton.Node.Active ? notice.actionButtonText.Value : null);
    }

    /// <summary>An announced letter waits until the player has finished, and its button works at the first click.</summary>
    [Fact]
    public void An_announced_letter_waits_for_its_turn_and_answers_at_once()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        GameSaveManager.Stats.SetPuzzlesCompleted(PuzzleType.Sudoku, 20);
        PopupController.Instance!.ShowMessage("Wait", "Somebody reads this.");
        Centre.GotFirebaseNotice(Notice.Config.Read($$"""{"ID":6,"PublishStatus":2,{{Rest}},"control":{"allowDelete":true,"announce":true} }"""));
        driver.StepSeconds(4);
        Assert.False(Centre.IsVisible());
        driver.Press("All right");
        driver.StepUntil(Centre.IsVisible, 4, "the letter");
        driver.StepSeconds(1);
        var coins = GameSaveManager.Coins;
        driver.Press("Collect");
        driver.StepSeconds(3);
        Assert.Equal(coins + 50, GameSaveManager.Coins);
        Assert.True(Centre.closeButton.Interactable);
        driver.AssertNoErrors();
    }

    [Theory]
    [InlineData("2.05:00:00", "2 days")]
    [InlineData("1.06:00:00", "1 day")]
    [InlineData("05:40:00", "6 hours")]
    [InlineData("01:01:00", "1 hour 1 minute")]
    [InlineData("00:45:00", "45 minutes")]
    [InlineData("-01:00:00", "0 minutes")]
    public void A_countdown_names_the_largest_unit(string left, string words)
    {
        using var magazine = new Magazine();
        var notice = Centre.MakeNotice();
        Assert.True(
            notice.Configure(
                new Notice.Config
                {
                    container = new Notice.Container { Height = 400 },
                    title = new Notice.Title { Message = "{endtime.remaining} left" },
                    control = new Notice.Control
                    {
                        EndTime = GameSaveManager.TimeNow() + TimeSpan.Parse(left, System.Globalization.CultureInfo.InvariantCulture),
                    },
                },
                false
            )
        );
        Assert.Equal(words + " left", notice.titleMessage.Value);
    }

    private static Notices Centre => ScreenTransitions.instance!.notices!;
}
