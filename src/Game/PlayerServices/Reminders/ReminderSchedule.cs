namespace Gridwise.PlayerServices;

/// <summary>Chooses the reminders for a player who is leaving, and their times.</summary>
public sealed class ReminderSchedule
{
    private const int FavouritesLookedAt = 8;
    private const int NearLevel = 2;
    private const int NearPrize = 3;

    private static readonly TimeSpan Lead = TimeSpan.FromMinutes(1);
    private static readonly TimeSpan MonthLead = TimeSpan.FromSeconds(1000);

    /// <summary>A computer that has been used within this time probably will be again.</summary>
    private static readonly TimeSpan InUse = TimeSpan.FromDays(30);

    private readonly List<NotificationConfig> reminders = [];
    private readonly DateTime now;

    private ReminderSchedule(DateTime now) => this.now = now;

    private static Random Lot => World.Current.Random;

    private static Statistics Stats => GameSaveManager.Stats;

    /// <summary>Whether the player also uses another computer. Once this game is closed, it can't know what he does there.</summary>
    private static bool HasOthers => CloudSaveManager.Values.OthersWroteSince(DateTime.UtcNow - InUse);

    /// <summary>Creates all reminders for a player who leaves now.</summary>
    public static IReadOnlyList<NotificationConfig> Make(DateTime now)
    {
        var schedule = new ReminderSchedule(now);
        schedule.Tokens();
        if (!schedule.TodaysPage())
            schedule.NextLevel();
        schedule.DailyReward();
        schedule.Challenges();
        schedule.Gifts();
        schedule.Add(9, new DateTime(now.Year, now.Month, 1, 8, 0, 30).AddMonths(1), Words("month"), Words("month.text"), MonthLead);
        schedule.NextEvent();
        return schedule.reminders;
    }

    private void Tokens()
    {
        if (GameSaveManager.instance?.TokenRefreshActive(out var full) == true)
            AddOneOf(1, now + full, "tokens", 2);
    }

    /// <summary>Reminds the player if a single puzzle is left on today's page.</summary>
    private bool TodaysPage()
    {
        if (now.Hour > 18 || ManageIssues.instance?.IsTodaysPage_OnePuzzleAwayFromCompletion() is not { } last)
            return false;
        return AddOneOf(2, now.Hour <= 11 ? At(0, 13, 10, 39) : At(0, 19, 30, 58), "page", 3, PuzzleDataManager.GetPuzzleName(last.type));
    }

    /// <summary>Reminds the player if one of their favorite kinds is close to its next level.</summary>
    private void NextLevel()
    {
        var favourites = Stats
            .GetCompletedPuzzlesInDescendingOrder()
            .Select(static kind => kind.Type)
            .Where(static type => type != PuzzleType.PictureCrossColor)
            .Take(FavouritesLookedAt);
        var (distance, type) = favourites.Select(static type => (Distance: Stats.FindAchievementDistance(type), type)).MinBy(static kind => kind.Distance);
        if (distance is < 1 or > NearLevel)
            return;
        var draw = Lot.Next(3);
        Add(
            3,
            At(1, Lot.Next(18, 21), 20, 44),
            Words($"level.{draw}"),
            Words($"level.{draw}.text{One(distance)}", distance, PuzzleDataManager.GetPuzzleName(type)),
            Lead
        );
    }

    private void DailyReward()
    {
        var last = Stats.DaysSince_LastDailyReward();
        // If the game stayed open overnight, today's reward is still to come, and tomorrow would be too late for the streak.
        var day = last > 0 && now.Hour < 20 ? 0 : 1;
        var streak = last + day == 1 ? Stats.ConsecutiveDailyRewards : 0;
        var text = streak switch
        {
            // Promise nothing, as the reward may have come on the other computer.
            _ when HasOthers => "streak.0.tip",
            0 => Lot.Next(2) == 0 ? "streak.0" : "streak.0.tip",
            // The reward doesn't grow every day.
            var days when Prices.Day(days + 1) > Prices.Day(days) => $"streak.{Math.Min(days, 4)}",
            var days when Prices.Day(days + 1) < Prices.Day(int.MaxValue) => "streak.0",
            _ => "streak.most",
        };
        Add(5, At(day, 20, 50, 58), Words($"daily.{(HasOthers ? 2 : Lot.Next(3))}"), Words(text), Lead);
    }

    private void Challenges()
    {
        var left = GameSaveManager.tasks.tasksRemainingBeforePrize;
        Add(6, At(3, 8, 5, 39), Words("challenge"), left <= NearPrize && !HasOthers ? Words($"challenge.near{One(left)}", left) : Words("challenge.far"));
    }

    /// <summary>Announces the gifts after one and two weeks. If a wrong clock has spoilt the count of days, there are none.
    /// Players who also use another computer aren't told of them: if they play there, they aren't away.</summary>
    private void Gifts()
    {
        if (Stats.LastVisit() is not { } lastDay || HasOthers)
            return;
        var (week, fortnight) = (WelcomeBack.After(WelcomeBack.Week, lastDay), WelcomeBack.After(WelcomeBack.Fortnight, lastDay));
        Add(7, At(WelcomeBack.Week, 8, 10, 44), Words("missed"), Words("missed.text", week.Tokens, week.Coins));
        Add(8, At(WelcomeBack.Fortnight, 8, 20, 34), Words("back"), Words("back.text", fortnight.Tokens, fortnight.DescribeCard()));
    }

    private void NextEvent()
    {
        if (PuzzleEvents.Instance?.GetUpcomingEvent() is not { StartDate: var start })
            return;
        Add(10, start.Date.AddHours(Math.Max(8, start.Hour)).AddMinutes(start.Minute).AddSeconds(30), Words("event"), Words("event.text"), Lead);
    }

    /// <summary>A random time within a range of minutes, some days from today.</summary>
    private DateTime At(int days, int hour, int first, int last) => now.Date.AddDays(days).AddHours(hour).AddMinutes(Lot.Next(first, last + 1));

    private bool AddOneOf(int number, DateTime time, string words, int ways, params object[] args)
    {
        var draw = Lot.Next(ways);
        return Add(number, time, Words($"{words}.{draw}"), Words($"{words}.{draw}.text", args), Lead);
    }

    /// <summary>Adds a reminder; false if it would come too soon.</summary>
    private bool Add(int number, DateTime time, string title, string text, TimeSpan lead = default)
    {
        if (lead > TimeSpan.Zero && time - now <= lead)
            return false;
        reminders.Add(new NotificationConfig(number, title, text, time));
        return true;
    }

    private static string One(int amount) => amount == 1 ? ".one" : "";

    private static string Words(string name, params object[] args) => StringTable.Get($"reminder_{name}", args);
}
