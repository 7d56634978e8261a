namespace Gridwise.Hub;

/// <summary>The large day on the wide sheet, with its puzzles one click away: today, or the day selected in the month.</summary>
public sealed class OpenDay : Component
{
    private const float TitleSize = 136;
    private const float WordsSize = 52;

    public required HUBDay_Titles Wheel { get; init; }

    /// <summary>Provides the day's puzzles; invisible.</summary>
    public required HUBDay Day { get; init; }

    public required Text Weekday { get; init; }
    public required Text Number { get; init; }
    public required Text Month { get; init; }
    public required Text Title { get; init; }
    public required Button Play { get; init; }

    /// <summary>Contains everything that belongs to a day.</summary>
    public required Node Sun { get; init; }

    public Issue? Issue { get; private set; }
    public int Page { get; private set; } = -1;

    public void Show(Issue? issue, int page)
    {
        (Issue, Page) = (issue, page);
        if (issue is not null)
            Day.Show(page + 1, issue.GetPage(page), true);
    }

    /// <summary>Updates which puzzles are solved.</summary>
    /// <param name="news">A text to show instead of the invitation to play.</param>
    public void Refresh(bool isToday, string? news, PuzzleSearch search)
    {
        Sun.Active = Play.Node.Active = Issue is not null;
        (Title.Value, Title.Size) = (news ?? StringTable.Get("calendar_today"), news is null ? TitleSize : WordsSize);
        if (Issue is null)
            return;
        Day.UpdateProgess();
        Day.SearchPuzzles(search);
        Wheel.Show(Day);
        var date = Issue.Date.AddDays(Page);
        Weekday.Value = date.ToString("dddd", StringTable.Dates);
        Number.Value = date.ToString("dd", StringTable.Dates);
        Month.Value = date.ToString("MMMM", StringTable.Dates);
        if (!isToday)
            Title.Value = StringTable.Get("calendar_day", StringTable.Date(date, "MMM dd"));
    }
}
