using System.Globalization;
using Gridwise.AppFrame;
using Gridwise.Engine.Testing;
using Gridwise.Game.Tests.Pages;
using Gridwise.Platform.Desktop;
using Gridwise.PlayerServices;
using Gridwise.Save;
using Gridwise.Wallet;

namespace Gridwise.Game.Tests.PlayerServices.Reminders;

/// <summary>Players who stay away, on a desktop of their own.</summary>
public sealed class ReminderTests : IDisposable
{
    private static readonly string Program = Path.Combine(AppContext.BaseDirectory, "Gridwise");

    private readonly SessionBus bus = new();
    private readonly Systemd systemd = new();
    private readonly Desktop desktop;

    public ReminderTests() => desktop = new Desktop(bus.Address);

    public void Dispose()
    {
        desktop.Dispose();
        systemd.Dispose();
        bus.Dispose();
    }

    [Fact]
    public void Twenty_days_away_bring_each_reminder_at_its_time_and_one_gift()
    {
        using var magazine = new Magazine(null, "Game_NewDay");
        var driver = magazine.Driver;
        Remind(magazine);
        driver.Close();
        Assert.EndsWith("--user enable --now gridwise-reminders.timer\n", AwaitWord());

        var planned = ReminderPlan.Load(driver.Folder).Waiting;
        Assert.Equal([3, 5, 6, 7, 8, 9], planned.Select(static reminder => reminder.number));
        var back = new DateTime(2026, 11, 3, 9, 0, 0);
        var started = systemd.PassUntil(back, bus.Address);
        Assert.All(started, static start => Assert.Equal(0, start.ExitCode));
        Assert.Equal(["15 18", "15 20", "17 08", "21 08", "28 08", "01 08"], started.Select(static start => start.Time.ToString("dd HH", CultureInfo.InvariantCulture)));
        Assert.Equal(planned.Select(static reminder => (reminder.title, reminder.body)), desktop.Notes);
        // A timer that goes off again has nothing to say.
        systemd.PassUntil(back, bus.Address);
        Assert.Equal(planned.Count, desktop.Notes.Count);

        // It is what the reminder has named, and waits for a player who only looks in and is gone again.
        driver.Begin(back.AddDays(-1));
        Collect(driver, 1);
        driver.Find<HelpshiftGiftedPopup>();
        driver.Close();
        driver.Begin(back);
        Collect(driver);
        var card = Assert.IsType<string>(GameSaveManager.rewards.GetAwardedGiftCards(0));
        Assert.EndsWith($" 50 Tokens and {new WelcomeBack(50, 0, card).DescribeCard()}", planned.Single(static reminder => reminder.number == 8).body);
        driver.Close();
        // Then the same day again; a clock set back to before the journey; one that is ahead by a week, and then that week itself.
        var visits = new (DateTime Time, int Gifts)[] { (back.AddHours(3), 1), (back.AddDays(-19), 1), (back.AddDays(1), 1), (back.AddDays(8), 2), (back.AddDays(2), 2), (back.AddDays(8), 2) };
        foreach (var (time, gifts) in visits)
        {
            driver.Begin(time);
            Collect(driver);
            Assert.Equal((time, gifts), (time, Transactions.local_transaction_list.Count(static line => line.StartsWith("pI;dgift;iback", StringComparison.Ordinal))));
            driver.Close();
        }
    }

    /// <summary>Takes the reward of the day, and whatever else the game offers at its start.</summary>
    private static void Collect(Driver driver, int most = 3)
    {
        driver.StepUntil(() => LoadGridwise.GamePlaying, 20, "the start of play");
        for (driver.StepSeconds(2); most > 0 && driver.TryFind("Collect") is not null; most--)
        {
            driver.Press("Collect");
            driver.StepSeconds(4);
        }
    }

    /// <summary>Starts to remind the player, as if he had agreed.</summary>
    private void Remind(Magazine magazine)
    {
        MobileNotifications.Desktop = new DesktopNotifications(bus.Address, "", systemd.Alarm(Program, "--data", magazine.Driver.Folder, "--remind"), magazine.Driver.World.Log.Warn);
        GameSaveManager.instance!.ShownMessage("ENABLE_NOTIFICATIONS");
        _ = MobileNotifications.Instance!.Authorize();
        magazine.Driver.StepUntil(static () => NotificationManager.Instance.Authorised, 5, "the desktop's answer");
    }

    /// <summary>Nobody waits for systemctl, but this test.</summary>
    private string AwaitWord()
    {
        for (var tries = 0; tries < 100 && systemd.Told.Length == 0; tries++) Thread.Sleep(50);
        return systemd.Told;
    }
}
