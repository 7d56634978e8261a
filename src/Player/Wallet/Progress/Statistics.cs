using System.Text.Json;

namespace Gridwise.Player.Wallet;

/// <summary>Statistics on everything that the player has done.</summary>
public sealed partial class Statistics
{
    /// <summary>What the "days since" members return if something has never happened.</summary>
    public const int Never = -111111;

    private const int LongestStreak = 5;
    private const int RewardedDaysKept = 60;
    private const int SecondsOfDay = 24 * 60 * 60;

    /// <summary>Absences of more days than this are ignored, as they come from a wrong clock.</summary>
    private const int LongestAbsence = 1000;

    private const int LongestTokenWait = 5 * GameSaveManager.freeTokenDuration;

    /// <summary>Day and second numbers count from here.</summary>
    private static readonly DateTime FirstDay = new(2015, 1, 1);

    private readonly StatisticsRecord record;

    public Statistics()
        : this(new StatisticsRecord()) { }

    private Statistics(StatisticsRecord record) => this.record = record;

    private static GameSaveManager? Saves => GameSaveManager.instance;

    public int PuzzlesCompleted => record.puzzlesCompleted.Sum();

    public int PagesCompleted => record.pagesCompleted.Count;

    public int IssuesCompleted => record.issuesCompleted.Count;

    public int numWelcomeMessagesShown => record._numWelcomeMessagesShown;

    /// <summary>The date code of the page whose puzzle is being played; 0 if none is.</summary>
    public int ActivePuzzleDate_Compressed { get; private set; }

    /// <summary>The number of days in a row on which the player has come.
    /// At most five, unless <see cref="IncreaseConsecutiveDailyRewards"/> allows more.</summary>
    public int ConsecutiveDailyRewards
    {
        get => record._consecutiveDailyRewards;
        set => Keep(ref record._consecutiveDailyRewards, Math.Min(value, LongestStreak));
    }

    public static int GetCompressedDate(DateTime date) => date.Day * 1_000_000 + date.Month * 10_000 + date.Year;

    /// <summary>The date for a date code, or the first day for a month code. Invalid codes give the default date.</summary>
    public static DateTime ConvertCompressedDate(int date)
    {
        var (day, month, year) = (date > 999_999 ? date / 1_000_000 : 1, date / 10_000 % 100, date % 10_000);
        return year >= 1 && month is >= 1 and <= 12 && day >= 1 && day <= DateTime.DaysInMonth(year, month) ? new DateTime(year, month, day) : default;
    }

    public int GetPuzzleCount(PuzzleType type) => record.puzzlesCompleted[(int)type];

    /// <summary>The parameter is a date code, or the code of a special issue's page.</summary>
    public bool IsPageComplete(int date) => record.pagesCompleted.Contains(date);

    public bool IsPageComplete(Issue issue, PageDefinition page) => IsPageComplete(PageCode(issue, page));

    public bool IsIssueComplete(int issueID) => record.issuesCompleted.Contains(issueID);

    /// <summary>Days since the last daily reward. If a wrong clock has caused rewards for future days, these are ignored until their day comes.</summary>
    public int DaysSince_LastDailyReward() => DaysSince(record.rewardedDays.Where(static day => day <= Today).DefaultIfEmpty().Max());

    /// <summary>The last day on which the player came, on any computer. Null if there is none, or if a wrong clock has recorded future days.</summary>
    public int? LastVisit()
    {
        var day = record.rewardedDays.DefaultIfEmpty().Max();
        return day > 0 && day <= Today ? day : null;
    }

    /// <summary>The last day before the player's last absence of at least this length, and how long it was. Null once the player has been back for as long.
    /// It may take some starts until all of the player's computers have reported their days.</summary>
    public (int Day, int Days)? LastAbsence(int atLeast)
    {
        if (LastVisit() is null)
            return null;
        var days = record.rewardedDays.Append(Today).Distinct().OrderDescending().ToList();
        return days.Zip(days.Skip(1), static (back, last) => (Back: back, Day: last, Days: back - last))
            .Where(one => one.Days >= atLeast && one.Days < LongestAbsence && Today - one.Back < atLeast)
            .Select(static one => ((int, int)?)(one.Day, one.Days))
            .FirstOrDefault();
    }

    public int DaysSince_LastWelcomeMessage() => DaysSince(record._lastWelcomeMessage);

    /// <summary>Seconds since the last free token, limited to the time for five tokens.</summary>
    public int SecondsSince_LastFreeToken()
    {
        if (record._lastFreeToken == 0)
            return Never;
        var now = Now;
        // If the clock was set back, start again, as the wait could otherwise last for years.
        if (record._lastFreeToken > now)
            record._lastFreeToken = now;
        else if (now - record._lastFreeToken > LongestTokenWait)
            record._lastFreeToken = now - LongestTokenWait;
        return (int)(now - record._lastFreeToken);
    }

    /// <summary>The kinds that the player has never solved or begun, latest first.</summary>
    public List<PuzzleType> GetUnplayedPuzzleTypes() =>
        [
            .. Released
                .Reverse()
                .Where(type => GetPuzzleCount(type) == 0 && PuzzleDataManager.instance?.GetAmountPuzzlesInProgress(type, true, -1) is null or <= 1),
        ];

    public List<(int Count, PuzzleType Type)> GetCompletedPuzzlesInDescendingOrder() =>
        [.. Released.Select(type => (Count: GetPuzzleCount(type), type)).OrderByDescending(entry => entry.Count)];

    /// <summary>Sets the date code of the page whose puzzle is being played; 0 if none is.</summary>
    public void ActivePuzzleDate(int date) => ActivePuzzleDate_Compressed = date;

    /// <summary>The time played in seconds.</summary>
    public ulong TimePlayed => record._TimePlayed;

    public void addTime(int seconds) => record._TimePlayed += (ulong)seconds;

    public void IncreaseConsecutiveDailyRewards(int max) => Keep(ref record._consecutiveDailyRewards, Math.Min(record._consecutiveDailyRewards + 1, max));

    public void ShownDailyReward()
    {
        record.rewardedDays.Add(Today);
        if (record.rewardedDays.Count > RewardedDaysKept)
            record.rewardedDays.RemoveAt(0);
        Keep(ref record._lastDailyReward, Today);
    }

    public void ShownWelcomeMessage()
    {
        record._numWelcomeMessagesShown++;
        Keep(ref record._lastWelcomeMessage, Today);
    }

    public void ShownWatchVideoForDoubleReward() => Keep(ref record._lastWatchVideoForDoubleReward, PuzzlesCompleted);

    public void WatchedRewardedVideo() => Keep(ref record._RewardedVideosWatched, record._RewardedVideosWatched + 1);

    public void ReceivedFreeToken()
    {
        record._lastFreeToken = Now;
        Saves?.SaveSettings();
    }

    public string GetSaveData() => record.Write();

    /// <summary>Parses stored statistics. Throws a <see cref="JsonException"/> if the text is damaged.</summary>
    public static Statistics FromSaveData(string text) => new(StatisticsRecord.Read(text));

    /// <summary>Merges another computer's statistics by taking the larger or later values. Nothing is counted twice, and no count decreases.</summary>
    public void Merge(Statistics other)
    {
        var theirs = other.record;
        record._TimePlayed = Math.Max(record._TimePlayed, theirs._TimePlayed);
        record._IssuesCompleted = Math.Max(record._IssuesCompleted, theirs._IssuesCompleted);
        // A computer's first day pays nothing. If the player had a game before, that day still has its reward, and the streak goes on.
        if (IsNewBeside(record, theirs))
            (record._lastDailyReward, record.rewardedDays) = (0, []);
        var (theirLastDay, theirDays) = IsNewBeside(theirs, record) ? (0, []) : (theirs._lastDailyReward, theirs.rewardedDays);
        TakeLater(ref record._lastDailyReward, ref record._consecutiveDailyRewards, theirLastDay, theirs._consecutiveDailyRewards);
        // A wrong clock may have added many future days. They are limited separately, so that they can't displace the real ones.
        record.rewardedDays =
        [
            .. record.rewardedDays.Union(theirDays).Order().GroupBy(static day => day > Today).SelectMany(static days => days.TakeLast(RewardedDaysKept)),
        ];
        // If the other computer's save came late that morning, the streak began again. Now the days in between are known.
        // The player's first day never counts.
        var row = Enumerable.Range(0, LongestStreak).TakeWhile(ago => record.rewardedDays.IndexOf(record._lastDailyReward - ago) > 0).Count();
        record._consecutiveDailyRewards = Math.Max(record._consecutiveDailyRewards, row);
        TakeLater(ref record._lastWelcomeMessage, ref record._numWelcomeMessagesShown, theirs._lastWelcomeMessage, theirs._numWelcomeMessagesShown);
        TakeLater(ref record._lastFacebookPost, ref record._amountFacebookPosts, theirs._lastFacebookPost, theirs._amountFacebookPosts);
        TakeLater(ref record._lastTwitterPost, ref record._amountTwitterPosts, theirs._lastTwitterPost, theirs._amountTwitterPosts);
        if (theirs._lastFreeToken <= Now + SecondsOfDay)
            record._lastFreeToken = Math.Max(record._lastFreeToken, theirs._lastFreeToken);
        record._RewardedVideosWatched = Math.Max(record._RewardedVideosWatched, theirs._RewardedVideosWatched);
        record._lastWatchVideoForDoubleReward = Math.Max(record._lastWatchVideoForDoubleReward, theirs._lastWatchVideoForDoubleReward);
        TakeLarger(record.puzzlesCompleted, theirs.puzzlesCompleted);
        TakeLarger(record.achievementLevel, theirs.achievementLevel);
        TakeLarger(record.achievementLevelCustom, theirs.achievementLevelCustom);
        record.pagesCompleted.AddRange(theirs.pagesCompleted.Except(record.pagesCompleted).ToList());
        record.issuesCompleted.AddRange(theirs.issuesCompleted.Except(record.issuesCompleted).ToList());
        if (other.experience is null)
            return;
        XP_Active = true;
        experience!.Merge(other.experience);

        static bool IsNewBeside(StatisticsRecord one, StatisticsRecord other) =>
            one is { _consecutiveDailyRewards: 0, rewardedDays: [var first] } && other.rewardedDays.Any(day => day < first);

        static void TakeLater(ref int day, ref int count, int theirDay, int theirCount)
        {
            // It may already be tomorrow on the other computer. Later days come from a wrong clock.
            if (theirDay > day && theirDay <= Today + 1)
                (day, count) = (theirDay, theirCount);
            // A computer that was new on that day doesn't know the days before.
            else if (theirDay == day)
                count = Math.Max(count, theirCount);
        }

        static void TakeLarger(int[] own, int[] theirs)
        {
            for (var i = 0; i < own.Length && i < theirs.Length; i++)
                own[i] = Math.Max(own[i], theirs[i]);
        }
    }

    /// <summary>Extends the record if it was saved before the latest kinds of puzzle existed; true if that was necessary.</summary>
    public bool validatePuzzlesCompleted() => record.Widen();

    private static int Today => Math.Max(0, (GameSaveManager.TimeNow() - FirstDay).Days);

    private static ulong Now => (ulong)Math.Max(0, (GameSaveManager.TimeNow() - FirstDay).TotalSeconds);

    private static IReadOnlyList<PuzzleType> Released => PuzzleDataManager.ReleasedPuzzleTypes;

    private static int DaysSince(int day) => day == 0 ? Never : Today - day;

    private static void Keep(ref int place, int value)
    {
        place = value;
        Saves?.SaveSettings();
    }
}
