using System.Globalization;
using Gridwise.Events;
using Gridwise.Game.Tests.Pages;
using Gridwise.Player.Content;
using Gridwise.Player.Save;
using Gridwise.PlayerServices;
using Gridwise.Rules;

namespace Gridwise.Game.Tests.PlayerServices.Reminders;

public sealed class ScheduleTests
{
    /// <summary>For each time at which the player leaves: the number of reminders, and between which times they are shown.</summary>
    [Fact]
    public void Each_reminder_has_its_hour()
    {
        using var magazine = new Magazine();
        var clock = magazine.Driver.World.Clock;
        var content = PuzzleDataManager.instance!;
        PuzzleEvents.Instance!.Merge(77, PuzzleEventType.JIGSAW, Time("2026-10-20 06:15"), Time("2026-10-27 06:15"), "", "", "", 0, 0);
        // The player hasn't solved enough puzzles for the one before.
        PuzzleEvents.Instance.Merge(76, PuzzleEventType.JIGSAW, Time("2026-10-18 06:15"), Time("2026-10-20 06:15"), "", "", "", 1000, 0);
        // On each page, one of the two Sudokus stays unsolved.
        foreach (var page in content.GetIssueUsingDBID(Magazine.Month)!.Pages)
            content.ForceCompleted(PuzzleType.Sudoku, page.GetUnfinishedPuzzles(out _)[0].ID, true);
        foreach (
            var (gone, number, first, last) in new[]
            {
                ("2026-10-14 11:59", 2, "2026-10-14 13:10", "2026-10-14 13:39"),
                ("2026-10-14 12:00", 2, "2026-10-14 19:30", "2026-10-14 19:58"),
                ("2026-10-14 19:00", 3, "2026-10-15 18:20", "2026-10-15 20:44"),
                ("2026-10-14 19:00", 5, "2026-10-15 20:50", "2026-10-15 20:58"),
                ("2026-10-14 19:00", 6, "2026-10-17 08:05", "2026-10-17 08:39"),
                ("2026-10-14 19:00", 10, "2026-10-20 08:15:30", "2026-10-20 08:15:30"),
                ("2026-12-31 23:50", 9, "2027-01-01 08:00:30", "2027-01-01 08:00:30"),
            }
        )
        {
            clock.Date = Time(gone);
            for (var tries = 0; tries < 20; tries++)
            {
                var reminders = ReminderSchedule.Make(clock.Date);
                Assert.DoesNotContain(reminders, other => other.number == (number == 2 ? 3 : 2));
                Assert.InRange(reminders.Single(other => other.number == number).time, Time(first), Time(last));
                Assert.All(reminders, static reminder => Assert.DoesNotContain('{', reminder.title + reminder.body));
            }
        }

        static DateTime Time(string text) => DateTime.Parse(text, CultureInfo.InvariantCulture);
    }

    /// <summary>The player left the game open two days in a row, and the computer shuts down later.
    /// Once the streak has ended, the reminder promises no larger reward.</summary>
    [Theory]
    [InlineData("2026-10-15 00:30", 15, true)]
    [InlineData("2026-10-15 21:00", 16, false)]
    [InlineData("2026-10-16 09:00", 16, false)]
    public void A_streak_is_saved_on_the_day_on_which_it_would_end(string gone, int day, bool grows)
    {
        using var magazine = new Magazine();
        GameSaveManager.Stats.ShownDailyReward();
        GameSaveManager.Stats.ConsecutiveDailyRewards = 2;
        var now = magazine.Driver.World.Clock.Date = DateTime.Parse(gone, CultureInfo.InvariantCulture);
        var reminder = ReminderSchedule.Make(now).Single(static reminder => reminder.number == 5);
        Assert.Equal((day, grows), (reminder.time.Day, reminder.body.Contains("bigger")));
    }

    /// <summary>The reward doesn't grow every day.</summary>
    [Fact]
    public void The_daily_reward_is_larger_if_its_reminder_says_so()
    {
        var firstDay = new DateTime(2026, 10, 14, 9, 0, 0);
        using var magazine = new Magazine(firstDay, "Game_NewDay");
        var player = magazine.Driver;
        var (tokens, reward, reminder) = (GameSaveManager.Tokens, 0, "");
        for (var day = 1; day < 8; day++)
        {
            player.Close();
            player.Begin(firstDay.AddDays(day));
            player.CollectAll();
            var last = reward;
            (reward, tokens) = (GameSaveManager.Tokens - tokens, GameSaveManager.Tokens);
            if (day > 1)
                Assert.Equal((day, reward > last), (day, new[] { "bigger", "growing" }.Any(reminder.Contains)));
            reminder = ReminderSchedule.Make(GameSaveManager.TimeNow()).Single(static reminder => reminder.number == 5).body;
        }
    }

    [Theory]
    [InlineData(5, 100, null)]
    [InlineData(4, 1200, null)]
    [InlineData(3, 100, 505)]
    public void Tokens_are_told_of_once_they_are_full(int tokens, int seconds, int? delay)
    {
        using var magazine = new Magazine();
        GameSaveManager.spend_Tokens(GameSaveManager.Tokens - tokens);
        GameSaveManager.Stats.ReceivedFreeToken();
        var now = magazine.Driver.World.Clock.Date += TimeSpan.FromSeconds(seconds);
        var reminder = ReminderSchedule.Make(now).SingleOrDefault(static reminder => reminder.number == 1);
        Assert.Equal(delay, reminder is null ? null : (int)Math.Round((reminder.time - now).TotalSeconds));
    }
}
