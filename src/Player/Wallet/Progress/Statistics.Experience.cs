using System.Globalization;
using System.Text.Json;

namespace Gridwise.Player.Wallet;

/// <summary>Experience points for everything completed, and the resulting level.</summary>
public sealed partial class Statistics
{
    public const int xpReward_Puzzle = 1;
    public const int xpReward_Day = 10;
    public const int xpReward_Week = 100;
    public const int xpReward_Month = 200;
    public const int xpReward_MonthsX12 = 1000;
    public const int xpReward_SpecialPage = 10;
    public const int xpReward_SpecialIssue = 100;
    public const int xpReward_Event = 150;
    public const int xpPointsPerLevel = 100;

    /// <summary>Raised after all points have been recounted.</summary>
    public static readonly WorldEvent PointsCounted = new();

    private const int DaysAWeek = 7;

    /// <summary>The first Monday from which weeks are counted.</summary>
    private static readonly DateTime FirstWeek = new(2018, 1, 1);

    private ExperienceRecord? experience;

    /// <summary>Whether points are counted. That begins with the first recount or load.</summary>
    public bool XP_Active
    {
        get => experience is not null;
        set => experience = value ? experience ?? new ExperienceRecord() : null;
    }

    public int XP => experience?.Value ?? 0;

    public int XP_Puzzles => PuzzlesCompleted;
    public int XP_Days => experience?.Days ?? 0;
    public int XP_Weeks => experience?.Weeks ?? 0;
    public int XP_Months => experience?.Months ?? 0;
    public int XP_MonthsX12 => experience?.MonthsX12 ?? 0;
    public int XP_SpecialPages => experience?.SpecialPages ?? 0;
    public int XP_SpecialIssues => experience?.SpecialIssues ?? 0;
    public int XP_Events => experience?.Events ?? 0;

    public int XP_Puzzles_Points => XP_Puzzles * xpReward_Puzzle;
    public int XP_Days_Points => XP_Days * xpReward_Day;
    public int XP_Weeks_Points => XP_Weeks * xpReward_Week;
    public int XP_Months_Points => XP_Months * xpReward_Month;
    public int XP_MonthsX12_Points => XP_MonthsX12 * xpReward_MonthsX12;
    public int XP_SpecialPages_Points => XP_SpecialPages * xpReward_SpecialPage;
    public int XP_SpecialIssues_Points => XP_SpecialIssues * xpReward_SpecialIssue;
    public int XP_Events_Points => XP_Events * xpReward_Event;

    /// <summary>Whether the points have changed since they were last saved.</summary>
    public bool XP_NeedsSaving
    {
        get => experience is { Dirty: true };
        set
        {
            if (experience is not null)
                experience.Dirty = value;
        }
    }

    public static void ComputeLevelAndProgress(int xpValue, out int level, out float progress, out int pointsToNext)
    {
        level = xpValue / xpPointsPerLevel;
        pointsToNext = xpPointsPerLevel - xpValue % xpPointsPerLevel;
        progress = Progress(pointsToNext);
    }

    /// <summary>Recounts all points from the completed puzzles, pages and issues; -1 if the content isn't loaded.</summary>
    public int ComputeXP()
    {
        if (PuzzleDataManager.instance is not { } content)
            return -1;
        var before = GetXP_SaveData();
        XP_Active = true;
        var points = experience!;
        points.Level = 0;
        points.SpecialPages = record.pagesCompleted.Count(IsSpecialPage);
        points.Days = PagesCompleted - points.SpecialPages;
        points.Months = record.issuesCompleted.Count(content.IsIssueMonthly);
        points.SpecialIssues = IssuesCompleted - points.Months;
        points.Weeks = CountWeeks();
        points.MonthsX12 = points.Months / 12;
        points.Events = Saves?.GetTotalCompletedEvents() ?? 0;
        SumUp();
        points.Dirty |= GetXP_SaveData() != before;
        PointsCounted.Raise();
        return points.Value;
    }

    /// <summary>Computes the total from the counts.</summary>
    public void RecalcXP()
    {
        if (experience is null)
            return;
        var before = experience.Value;
        SumUp();
        experience.Dirty |= experience.Value != before;
    }

    /// <summary>Called when the player has collected the rewards of a timed event.</summary>
    public void UpdateXP_Events()
    {
        if (experience is null)
            return;
        experience.Events = Saves?.GetTotalCompletedEvents() ?? 0;
        RecalcXP();
        Saves?.SaveSettings();
    }

    /// <summary>Whether all other pages of this day's week are complete. Also returns the number of the week in the calendar.</summary>
    public bool HasWeekBeenCompleted(DateTime checkingDate, out int weekNumber)
    {
        weekNumber = 0;
        var monday = Monday(checkingDate);
        if (!IsWeekComplete(monday, day => day == checkingDate.Date || IsPageComplete(GetCompressedDate(day))))
            return false;
        weekNumber = ISOWeek.GetWeekOfYear(monday);
        return true;
    }

    public bool Has12MonthsBeenCompleted() => experience is { MonthsX12: not 0 } && XP_Months % 12 == 0;

    public string GetXP_SaveData() => experience?.Write() ?? "";

    /// <summary>Reads stored points. They replace the current ones at the start, and are merged with them later.</summary>
    public void LoadXP(string text, bool initialSync)
    {
        if (text.Length == 0)
            return;
        ExperienceRecord? read = null;
        try
        {
            read = ExperienceRecord.Read(text);
        }
        catch (JsonException exception)
        {
            World.Current.Log.Error("Failed to restore XP data", exception);
        }
        if (initialSync)
            experience = read;
        else if (read is not null)
        {
            XP_Active = true;
            experience!.Merge(read);
        }
    }

    private static float Progress(int pointsToNext) => 0.08f + 0.92f * (xpPointsPerLevel - pointsToNext) / xpPointsPerLevel;

    /// <summary>The Monday of a date's week.</summary>
    public static DateTime Monday(DateTime date) => date.Date.AddDays(-(((int)date.DayOfWeek + DaysAWeek - 1) % DaysAWeek));

    private static bool IsWeekComplete(DateTime monday, Predicate<DateTime> isComplete)
    {
        for (var day = 0; day < DaysAWeek; day++)
            if (!isComplete(monday.AddDays(day)))
                return false;
        return true;
    }

    /// <summary>Counts the completed weeks. The current week counts as soon as all its pages, including Sunday's, are solved.</summary>
    private int CountWeeks()
    {
        var pages = record.pagesCompleted.ToHashSet();
        return pages
            .Select(ConvertCompressedDate)
            .Count(day => day.DayOfWeek == DayOfWeek.Monday && day >= FirstWeek && IsWeekComplete(day, other => pages.Contains(GetCompressedDate(other))));
    }

    private void SumUp() =>
        experience!.Value =
            XP_Puzzles_Points
            + XP_Days_Points
            + XP_Weeks_Points
            + XP_Months_Points
            + XP_MonthsX12_Points
            + XP_SpecialPages_Points
            + XP_SpecialIssues_Points
            + XP_Events_Points;

    private void AddXP(int points)
    {
        if (experience is null)
            return;
        experience.Value += points;
        experience.Dirty = true;
    }

    private void AddXP_Day(int date)
    {
        if (experience is null)
            return;
        experience.Days++;
        AddXP(xpReward_Day);
        if (!HasWeekBeenCompleted(ConvertCompressedDate(date), out _))
            return;
        experience.Weeks++;
        AddXP(xpReward_Week);
    }

    private void AddXP_Month()
    {
        if (experience is null)
            return;
        experience.Months++;
        AddXP(xpReward_Month);
        if (experience.Months % 12 != 0 || experience.Months / 12 == experience.MonthsX12)
            return;
        experience.MonthsX12++;
        AddXP(xpReward_MonthsX12);
    }

    private void AddXP_SpecialPage()
    {
        if (experience is null)
            return;
        experience.SpecialPages++;
        AddXP(xpReward_SpecialPage);
    }

    private void AddXP_SpecialIssue()
    {
        if (experience is null)
            return;
        experience.SpecialIssues++;
        AddXP(xpReward_SpecialIssue);
    }
}
