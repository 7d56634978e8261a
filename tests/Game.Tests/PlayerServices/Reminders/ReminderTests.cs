using System.Collections.Concurrent;
using System.Diagnostics;
using System.Globalization;
using System.Xml.Linq;
using Gridwise.AppFrame;
using Gridwise.Game.Tests.AppFrame;
using Gridwise.Game.Tests.Pages;
using Gridwise.Platform.Desktop;
using Gridwise.Player.Content;
using Gridwise.Player.Save;
using Gridwise.Player.Wallet;
using Gridwise.PlayerServices;
using Gridwise.Rules;

namespace Gridwise.Game.Tests.PlayerServices.Reminders;

/// <summary>Tests reminders for players who stay away, on a simulated desktop.</summary>
public sealed class ReminderTests : IDisposable
{
    private const string Agreed = "ENABLE_NOTIFICATIONS";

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
        Assert.Equal(
            ["15 18", "15 20", "17 08", "21 08", "28 08", "01 08"],
            started.Select(static start => start.Time.ToString("dd HH", CultureInfo.InvariantCulture))
        );
        Assert.Equal(planned.Select(static reminder => (reminder.title, reminder.body)), desktop.Notes);
        // If the timer runs again, there are no new reminders.
        systemd.PassUntil(back, bus.Address);
        Assert.Equal(planned.Count, desktop.Notes.Count);

        // The gift is the one mentioned in the reminder. If the player closes the game without collecting it, it is offered again.
        driver.Begin(back.AddDays(-1));
        driver.CollectAll(1);
        driver.Find<HelpshiftGiftedPopup>();
        driver.Close();
        driver.Begin(back);
        driver.CollectAll();
        var card = Assert.IsType<string>(GameSaveManager.rewards.GetAwardedGiftCards(0));
        Assert.EndsWith($" 50 Tokens and {new WelcomeBack(50, 0, card).DescribeCard()}", planned.Single(static reminder => reminder.number == 8).body);
        driver.Close();
        // Visits: on the same day again; with the clock set back to before the journey; a week ahead; and a week later, when the time is right again.
        var visits = new (DateTime Time, int Gifts)[]
        {
            (back.AddHours(3), 1),
            (back.AddDays(-19), 1),
            (back.AddDays(1), 1),
            (back.AddDays(8), 2),
            (back.AddDays(2), 2),
            (back.AddDays(8), 2),
        };
        foreach (var (time, gifts) in visits)
        {
            driver.Begin(time);
            driver.CollectAll();
            Assert.Equal(
                (time, gifts),
                (time, Transactions.local_transaction_list.Count(static line => line.StartsWith("pI;dgift;iback", StringComparison.Ordinal)))
            );
            driver.Close();
        }
    }

    /// <summary>Starts the real program. The desktop runs it for a reminder, a click opens the game, and when that is closed,
    /// it schedules new reminders.</summary>
    [Fact]
    public void A_press_opens_the_game()
    {
        using var magazine = new Magazine();
        var folder = magazine.Driver.Folder;
        GameSaveManager.instance!.ShownMessage(Agreed);
        magazine.Driver.Close();
        var plan = new ReminderPlan();
        plan.Add(new NotificationConfig(9, "A new month", "", DateTime.Now));
        plan.Save(folder);
        desktop.Player = static _ => Reaction.Presses;

        Directory.CreateSymbolicLink(Path.Combine(systemd.Home, "gridwise"), folder);
        var start = new ProcessStartInfo(Program, ["--remind"]) { RedirectStandardError = true };
        foreach (
            var (name, value) in new[]
            {
                ("XDG_DATA_HOME", systemd.Home),
                ("XDG_CONFIG_HOME", systemd.Home),
                ("PATH", $"{systemd.Home}:{Environment.GetEnvironmentVariable("PATH")}"),
                ("DBUS_SESSION_BUS_ADDRESS", bus.Address),
                ("SDL_VIDEO_DRIVER", "dummy"),
                ("SDL_AUDIO_DRIVER", "dummy"),
            }
        )
            start.Environment[name] = value;
        using var game = Process.Start(start)!;
        // When the game is ready, it checks again whether the desktop shows notifications.
        Wait(() => desktop.Questions > 1);
        Thread.Sleep(1500);
        Process.Start("kill", ["-TERM", $"{game.Id}"]).WaitForExit();
        Assert.Equal("", game.StandardError.ReadToEnd());
        game.WaitForExit();
        Assert.Equal((0, 1), (game.ExitCode, desktop.Notes.Count));
        Assert.EndsWith("--user enable --now gridwise-reminders.timer\n", AwaitWord());
        Assert.NotEmpty(ReminderPlan.Load(folder).Waiting);
        Assert.Contains($"ExecStart=\"{Program}\" \"--remind\"", File.ReadAllText(Path.Combine(systemd.Units, "gridwise-reminders.service")));
        // Reminders use local time, whichever time zone the player is in.
        Assert.All(ReminderPlan.Load(folder).Waiting, static reminder => Assert.Equal(DateTimeKind.Unspecified, reminder.time.Kind));
    }

    /// <summary>A game in the background or minimised shows reminders. They are removed when the player returns.</summary>
    [Fact]
    public void An_open_game_reminds_until_the_player_is_back()
    {
        using var magazine = new Magazine(null, "Game_NewDay");
        var world = magazine.Driver.World;
        Remind(magazine);
        desktop.Player = static _ => Reaction.Leaves;
        world.NotifyFocus(false);
        world.NotifyFocus(false);
        Assert.Equal([3, 5, 6, 7, 8, 9], MobileNotifications.Instance!.Scheduled.Select(static reminder => reminder.number));
        world.Clock.Date = new DateTime(2026, 10, 17, 8, 50, 0);
        Wait(() => desktop.Notes.Count == 1);
        Assert.Contains("challenge", desktop.Notes.Single().Title);
        world.NotifyFocus(true);
        Wait(() => desktop.TakenAway.Count == 1);
        Assert.Empty(MobileNotifications.Instance.Scheduled);

        desktop.Player = static _ => Reaction.Presses;
        world.NotifyFocus(false);
        world.Clock.Date = new DateTime(2026, 10, 20, 8, 50, 0);
        Wait(() => desktop.Notes.Count == 2);
        var number = 0;
        Wait(() => MobileNotifications.Instance.WasNotificationClicked(out number));
        Assert.Equal((6, false), (number, MobileNotifications.Instance.WasNotificationClicked(out _)));
        magazine.Driver.AssertNoErrors();
    }

    /// <summary>The game is still open on one computer, while the player solves the page's last puzzle on another.</summary>
    [Fact]
    public void Nobody_is_reminded_of_what_is_done_on_another_computer()
    {
        using var magazine = new Magazine();
        Remind(magazine);
        var content = PuzzleDataManager.instance!;
        var page = content.GetIssueUsingDBID(Magazine.Month)!.Pages[Places.Today];
        foreach (var reminded in new[] { true, false })
        {
            var solved = page.GetUnfinishedPuzzles(out _)[0].ID;
            content.ForceCompleted(PuzzleType.Sudoku, solved, true);
            if (reminded)
                magazine.Driver.World.NotifyFocus(false);
            else
                GameState.instance!.RemotePuzzleSaveChanged(PuzzleType.Sudoku, solved);
            magazine.Driver.StepSeconds(2);
            Assert.Equal(reminded, MobileNotifications.Instance!.Scheduled.Any(static reminder => reminder.number == 2));
        }
    }

    /// <summary>If there is no message bus, no notification service, or one that doesn't respond, players aren't asked whether they want reminders.</summary>
    [Fact]
    public async Task A_desktop_that_shows_nothing_says_so()
    {
        List<string> words = [];
        var here = new DesktopNotifications(bus.Address, "", null, words.Add);
        Assert.True(await here.Available());
        Assert.False(await new DesktopNotifications(null, "", null, words.Add).Available());
        Assert.Empty(words);
        desktop.Sleeps = true;
        Assert.False(await here.Available());
        desktop.Dispose();
        Assert.False(await here.Show("", "", TestContext.Current.CancellationToken));
        Assert.False(await new DesktopNotifications("unix:path=/nowhere", "", null, words.Add).Available());
        Assert.Equal(3, words.Count);
    }

    /// <summary>The game doesn't wait for systemd. Errors are logged.</summary>
    [Theory]
    [InlineData("exit 1", true)]
    [InlineData("exec sleep 20", false)]
    [InlineData(null, true)]
    public void A_systemd_that_fails_costs_no_time(string? script, bool warns)
    {
        using var other = new Systemd(script ?? "");
        if (script is null)
            File.Delete(other.Control);
        using var word = new BlockingCollection<string>();
        var watch = Stopwatch.StartNew();
        other.Alarm(Program).Set([DateTime.Now.AddDays(1)], word.Add);
        Assert.InRange(watch.Elapsed.TotalSeconds, 0, 10);
        Assert.Equal(warns, word.TryTake(out _, warns ? 30_000 : 1000, TestContext.Current.CancellationToken));
    }

    /// <summary>Paths and names can't add other settings to the systemd units.</summary>
    [Fact]
    public void What_systemd_reads_is_quoted()
    {
        systemd.Alarm("/home/ann/50% \"more\" $HOME/Gridwise", "--data", "/home/$USER").Set([new DateTime(2026, 10, 15, 8, 0, 30)], Assert.Fail);
        var service = File.ReadAllText(Path.Combine(systemd.Units, "gridwise-reminders.service"));
        Assert.Contains(
            """
            ConditionPathExists=/home/ann/50%% "more" $HOME/Gridwise

            [Service]
            ExecStart="/home/ann/50%% \"more\" $HOME/Gridwise" "--data" "/home/$$USER"
            """,
            service
        );
        List<string> words = [];
        systemd.Alarm("/home/ann/x\nExecStartPre=/bin/true").Set([DateTime.Now], words.Add);
        Assert.Single(words);
        Assert.Equal(service, File.ReadAllText(Path.Combine(systemd.Units, "gridwise-reminders.service")));
    }

    /// <summary>Names of folders can have special characters. If there is no task, none is deleted.</summary>
    [Fact]
    public void Windows_has_a_task_until_the_player_is_back()
    {
        const string program = @"C:\Games & <more>\Gridwise.exe";
        var file = Path.Combine(systemd.Home, "reminders.xml");
        var alarm = new TaskSchedulerAlarm(systemd.Home, [program, "--remind"], "S-1-5-21-1", systemd.Control);
        alarm.Set([], Assert.Fail);
        alarm.Set([new DateTime(2026, 10, 15, 8, 0, 30), new DateTime(2026, 11, 1, 20, 5, 0)], Assert.Fail);
        Assert.Equal($"/Create /TN Gridwise reminders ({Environment.UserName}) /XML {file} /F\n", AwaitWord());
        var task = XDocument.Load(file).Descendants().ToLookup(static part => part.Name.LocalName, static part => part.Value);
        Assert.Equal(["2026-10-15T08:00:30", "2026-11-01T20:05:00"], task["StartBoundary"]);
        Assert.Equal([program, "\"--remind\""], task["Command"].Concat(task["Arguments"]));
        alarm.Set([], Assert.Fail);
        Wait(() => systemd.Told.EndsWith($"/Delete /TN Gridwise reminders ({Environment.UserName}) /F\n", StringComparison.Ordinal));
    }

    /// <summary>Turns reminders on, as if the player had agreed.</summary>
    private void Remind(Magazine magazine)
    {
        MobileNotifications.Desktop = new DesktopNotifications(
            bus.Address,
            "",
            systemd.Alarm(Program, "--data", magazine.Driver.Folder, "--remind"),
            magazine.Driver.World.Log.Warn
        );
        GameSaveManager.instance!.ShownMessage(Agreed);
        _ = MobileNotifications.Instance!.Authorize();
        magazine.Driver.StepUntil(static () => NotificationManager.Instance.Authorised, 5, "the desktop's answer");
    }

    /// <summary>Waits for systemctl, which the game doesn't.</summary>
    private string AwaitWord()
    {
        Wait(() => systemd.Told.Length > 0);
        return systemd.Told;
    }

    private static void Wait(Func<bool> condition)
    {
        for (var waited = Stopwatch.StartNew(); !condition(); Thread.Sleep(20))
            Assert.InRange(waited.Elapsed.TotalMinutes, 0, 2);
    }
}
