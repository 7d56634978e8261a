using System.Text.Json;

namespace Gridwise.Player.Wallet;

/// <summary>What the player has done since the first day.</summary>
public sealed partial class Statistics
{
    /// <summary>The answer of all "days since" questions about what never was.</summary>
    public const int Never = -111111;

    private const int LongestStreak = 5, RewardedDaysKept = 60, SecondsOfDay = 24 * 60 * 60;

    /// <summary>In days. Before a longer one it was the clock that was years behind.</summary>
    private const int LongestAbsence = 1000;

    private const int LongestTokenWait = 5 * GameSaveManager.freeTokenDuration;

    /// <summary>Days and seconds are counted from here.</summary>
    private static readonly DateTime FirstDay = new(2015, 1, 1);

    private readonly StatisticsRecord record;

    public Statistics() : this(new StatisticsRecord()) { }

    private Statistics(StatisticsRecord record) => this.record = record;

    private static GameSaveManager? Saves => GameSaveManager.instance;

    public int PuzzlesCompleted => record.puzzlesCompleted.Sum();

    public int PagesCompleted => record.pagesCompleted.Count;

    public int IssuesCompleted => record.issuesCompleted.Count;

    public int numWelcomeMessagesShown => record._numWelcomeMessagesShown;

    /// <summary>The date code of the page whose puzzle is played; 0 for none.</summary>
    public int ActivePuzzleDate_Compressed { get; private set; }

    /// <summary>How many days in a row the player has come: up to five, unless <see cref="IncreaseConsecutiveDailyRewards"/> allows for more.</summary>
    public int ConsecutiveDailyRewards
    {
        get => record._consecutiveDailyRewards;
        set => Keep(ref record._consecutiveDailyRewards, Math.Min(value, LongestStreak));
    }

    public static int GetCompressedDate(DateTime date) => date.Day * 1_000_000 + date.Month * 10_000 + date.Year;

    /// <summary>The day of a date code, or the first of a month code; what is no date gives the first of all days.</summary>
    public static DateTime ConvertCompressedDate(int date)
    {
        var (day, month, year) = (date > 999_999 ? date / 1_000_000 : 1, date / 10_000 % 100, date % 10_000);
        return year >= 1 && month is >= 1 and <= 12 && day >= 1 && day <= DateTime.DaysInMonth(year, month) ? new DateTime(year, month, day) : default;
    }

    public int GetPuzzleCount(PuzzleType type) => record.puzzlesCompleted[(int)type];

    /// <summary>By a dated page's date code, or the code of a special issue's page.</summary>
    public bool IsPageComplete(int date) => record.pagesCompleted.Contains(date);

    public bool IsPageComplete(Issue issue, PageDefinition page) => IsPageComplete(PageCode(issue, page));

    public bool IsIssueComplete(int issueID) => record.issuesCompleted.Contains(issueID);

    /// <summary>A clock that was ahead has rewarded days that are still to come. They count when they do, and until then the last one before them does.</summary>
    public int DaysSince_LastDailyReward() => DaysSince(record.rewardedDays.Where(static day => day <= Today).DefaultIfEmpty().Max());

    /// <summary>The last day on which the player came, on any computer, and how long ago that is. Null for none, and while a clock that was ahead has left days that are still to come.</summary>
    public (int Day, int Ago)? LastVisit()
    {
        var day = record.rewardedDays.DefaultIfEmpty().Max();
        return day > 0 && day <= Today ? (day, Today - day) : null;
    }

    /// <summary>The day on which the player had last come before he stayed away for so many days, and for how many. Null when he has been back for as long: it may take some starts until all of his computers have told when he played there.</summary>
    public (int Day, int Days)? LastAbsence(int atLeast)
    {
        if (LastVisit() is null) return null;
        var days = record.rewardedDays.Append(Today).Distinct().OrderDescending().ToList();
        return days.Zip(days.Skip(1), static (back, last) => (Back: back, Day: last, Days: back - last)).Where(one => one.Days >= atLeast && one.Days < LongestAbsence && Today - one.Back < atLeast).Select(static one => ((int, int)?)(one.Day, one.Days)).FirstOrDefault();
    }

    public int DaysSince_LastWelcomeMessage() => DaysSince(record._lastWelcomeMessage);

    /// <summary>Seconds waited for the next free token: no more than five tokens' worth.</summary>
    public int SecondsSince_LastFreeToken()
    {
        if (record._lastFreeToken == 0) return Never;
        var now = Now;
        // After a clock was set back the wait begins anew, or it could last for years.
        if (record._lastFreeToken > now) record._lastFreeToken = now;
        else if (now - record._lastFreeToken > LongestTokenWait) record._lastFreeToken = now - LongestTokenWait;
        return (int)(now - record._lastFreeToken);
    }

    /// <summary>The kinds the player has never solved and is not in the middle of, the latest first.</summary>
    public List<PuzzleType> GetUnplayedPuzzleTypes() =>
        [.. Released.Reverse().Where(type => GetPuzzleCount(type) == 0 && PuzzleDataManager.instance?.GetAmountPuzzlesInProgress(type, true, -1) is null or <= 1)];

    public List<(int Count, PuzzleType Type)> GetCompletedPuzzlesInDescendingOrder() =>
        [.. Released.Select(type => (Count: GetPuzzleCount(type), type)).OrderByDescending(entry => entry.Count)];

    /// <summary>Notes the date code of the page whose puzzle is played; 0 for none.</summary>
    public void ActivePuzzleDate(int date) => ActivePuzzleDate_Compressed = date;

    /// <summary>In seconds.</summary>
    public ulong TimePlayed => record._TimePlayed;

    public void addTime(int seconds) => record._TimePlayed += (ulong)seconds;

    public void IncreaseConsecutiveDailyRewards(int max) => Keep(ref record._consecutiveDailyRewards, Math.Min(record._consecutiveDailyRewards + 1, max));

    public void ShownDailyReward()
    {
        record.rewardedDays.Add(Today);
        if (record.rewardedDays.Count > RewardedDaysKept) record.rewardedDays.RemoveAt(0);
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

    /// <summary>The statistics of a stored text; a damaged one is a <see cref="JsonException"/>.</summary>
    public static Statistics FromSaveData(string text) => new(StatisticsRecord.Read(text));

    /// <summary>Takes over what another computer knows better. Nothing is counted twice, and nothing gets less.</summary>
    public void Merge(Statistics other)
    {
        var theirs = other.record;
        record._TimePlayed = Math.Max(record._TimePlayed, theirs._TimePlayed);
        record._IssuesCompleted = Math.Max(record._IssuesCompleted, theirs._IssuesCompleted);
        TakeLater(ref record._lastDailyReward, ref record._consecutiveDailyRewards, theirs._lastDailyReward, theirs._consecutiveDailyRewards);
        // Of a clock that is ahead there may be many, which must not take the place of today's.
        record.rewardedDays = [.. record.rewardedDays.Union(theirs.rewardedDays).Order().GroupBy(static day => day > Today).SelectMany(static days => days.TakeLast(RewardedDaysKept))];
        TakeLater(ref record._lastWelcomeMessage, ref record._numWelcomeMessagesShown, theirs._lastWelcomeMessage, theirs._numWelcomeMessagesShown);
        TakeLater(ref record._lastFacebookPost, ref record._amountFacebookPosts, theirs._lastFacebookPost, theirs._amountFacebookPosts);
        TakeLater(ref record._lastTwitterPost, ref record._amountTwitterPosts, theirs._lastTwitterPost, theirs._amountTwitterPosts);
        if (theirs._lastFreeToken <= Now + SecondsOfDay) record._lastFreeToken = Math.Max(record._lastFreeToken, theirs._lastFreeToken);
        record._RewardedVideosWatched = Math.Max(record._RewardedVideosWatched, theirs._RewardedVideosWatched);
        record._lastWatchVideoForDoubleReward = Math.Max(record._lastWatchVideoForDoubleReward, theirs._lastWatchVideoForDoubleReward);
        TakeLarger(record.puzzlesCompleted, theirs.puzzlesCompleted);
        TakeLarger(record.achievementLevel, theirs.achievementLevel);
        TakeLarger(record.achievementLevelCustom, theirs.achievementLevelCustom);
        record.pagesCompleted.AddRange(theirs.pagesCompleted.Except(record.pagesCompleted).ToList());
        record.issuesCompleted.AddRange(theirs.issuesCompleted.Except(record.issuesCompleted).ToList());
        if (other.experience is null) return;
        XP_Active = true;
        experience!.Merge(other.experience);

        static void TakeLater(ref int day, ref int count, int theirDay, int theirCount)
        {
            // It may be tomorrow there; what is later than that comes of a wrong clock.
            if (theirDay > day && theirDay <= Today + 1) (day, count) = (theirDay, theirCount);
            // A computer that was new on that day knows nothing of those before.
            else if (theirDay == day) count = Math.Max(count, theirCount);
        }

        static void TakeLarger(int[] own, int[] theirs)
        {
            for (var i = 0; i < own.Length && i < theirs.Length; i++) own[i] = Math.Max(own[i], theirs[i]);
        }
    }

    /// <summary>True when the record was too short for today's kinds of puzzles.</summary>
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
