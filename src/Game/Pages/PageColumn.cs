namespace Gridwise.Pages;

/// <summary>The column beside the tiles on the wide sheet, which leads to other pages.
/// It shows the month, or the special issue with its cover and pages.</summary>
public sealed class PageColumn : Component
{
    public const float CoverTop = 32;

    private const float AdvertRoom = 178;
    private const float PagesEdge = 8;

    private const string MonthPattern = "MMMM yyyy";

    private Issue? issue;
    private Issue? month;
    private PageDefinition? front;

    public required DailyPageScreen Screen { get; init; }
    public required Node Month { get; init; }
    public required Text MonthName { get; init; }
    public required Button Earlier { get; init; }
    public required Button Later { get; init; }
    public required HUBCalendarMonth Days { get; init; }
    public required RectTransform Special { get; init; }
    public required HUBSpecialIssue Cover { get; init; }
    public required ScrollView Pages { get; init; }
    public required Func<HUBSpecialPage> MakePage { get; init; }

    /// <summary>The height of the special issue: normally, and during the tutorial, whose text is below.</summary>
    public required (float Whole, float WhileTeaching) Heights { get; init; }

    private readonly List<HUBSpecialPage> pages = [];

    private static List<Issue> Months =>
        [
            .. PuzzleDataManager
                .instance!.Issues.Where(static issue => issue.HasDate && issue.Date <= GameSaveManager.TimeNow())
                .OrderBy(static issue => issue.Date),
        ];

    /// <summary>Shows the current page in its month or issue, and the progress of all pages there.</summary>
    public void Refresh()
    {
        if (!Node.ActiveInTree || DailyPageScreen.ActivePage is not { } page || DailyPageScreen.ActiveIssue is not { } shown)
            return;
        // After turning the page, show its own month again.
        if (page != front || month is not null && !Months.Contains(month))
            month = shown.HasDate ? shown : null;
        (issue, front) = (shown, page);
        Month.Active = shown.HasDate;
        Special.Node.Active = !shown.HasDate;
        var index = shown.LookupPageIndex(page);
        if (shown.HasDate)
            ShowMonth(month!);
        else
            ShowIssue(shown, index);
        LayIssue();
    }

    public void Clicked_Day(HUBDay day) => Screen.TurnTo(month!, day.Day - 1);

    /// <summary>Shows another month, without leaving the page.</summary>
    public void Clicked_Month(int step)
    {
        var months = Months;
        if (months.ElementAtOrDefault(months.IndexOf(month!) + step) is not { } other)
            return;
        Sfx.Play("LittleScroll");
        ShowMonth(other);
    }

    /// <summary>When the page opens again, show its own month, whichever the player has looked at.</summary>
    protected override void OnEnabled()
    {
        front = null;
        Refresh();
    }

    protected override void OnStarted() => Footer.instance?.TeachingChanged += LayIssue;

    private void ShowMonth(Issue shown)
    {
        month = shown;
        MonthName.Value = shown.Date.ToString(MonthPattern, StringTable.Dates);
        var months = Months;
        var place = months.IndexOf(shown);
        (Earlier.Node.Active, Later.Node.Active) = (place > 0, place < months.Count - 1);
        if (Days.ActiveIssue == shown)
            Days.ConfigureVisibleDays();
        else
            Days.Setup(shown);
        Days.HighlightPage(issue, issue!.LookupPageIndex(DailyPageScreen.ActivePage!));
    }

    private void ShowIssue(Issue shown, int index)
    {
        Cover.Configure(shown);
        while (pages.Count < shown.TotalPages)
        {
            var made = MakePage();
            made.Node.Get<Button>()!.Clicked += () => Screen.TurnTo(issue!, made.PageNumber - 1);
            pages.Add(made);
        }
        for (var i = 0; i < pages.Count; i++)
        {
            if (shown.GetPage(i) is { } page)
                pages[i].Setup(shown, page, i, false);
            else
                pages[i].Node.Active = false;
            pages[i].Frame!.Enabled = i == index;
        }
    }

    /// <summary>Fits the issue's height to the space. The tutorial's text is below the cover, and hides the pages, which can't be opened yet.</summary>
    private void LayIssue()
    {
        var teaches = Footer.instance is { ShowingTutorial: true };
        var height = teaches ? Heights.WhileTeaching : Heights.Whole - (BannerStrip.Instance is { Node.Active: true } ? AdvertRoom : 0);
        Special.Place(Special.OffsetMin.X, -Special.OffsetMax.Y, Special.Width, height);
        Pages.Rect.Place(0, -Pages.Rect.OffsetMax.Y, Special.Width, Math.Max(0, height + Pages.Rect.OffsetMax.Y - PagesEdge));
        Pages.Node.Active = !teaches;
        Cover.Rect.Y = -(teaches ? (Heights.WhileTeaching - Cover.Rect.Height) / 2 : CoverTop) - Cover.Rect.Height * (1 - Cover.Rect.Pivot.Y);
        Footer.instance?.activeEventPanel.Node.Active = !WideSheet.IsShown || issue is not { HasDate: false };
    }
}
