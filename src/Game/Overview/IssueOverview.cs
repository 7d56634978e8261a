using System.Collections;

namespace Gridwise.Overview;

/// <summary>The overview of all pages: those of a month, or the special issues with theirs. Clicking a page opens it.</summary>
public sealed class IssueOverview : PopupHandler
{
    /// <summary>The space below the pages and covers, which scroll to the sheet's lower edge.</summary>
    public const float Foot = 53;

    private (Issue Issue, int Page)? chosen;
    private Issue? shown;

    public required Text Title { get; init; }
    public required Button Other { get; init; }
    public required Button Previous { get; init; }
    public required Button Next { get; init; }
    public required ScrollView Scroller { get; init; }
    public required Node MonthPart { get; init; }
    public required AnIssue Month { get; init; }
    public required HUBStatBarChart Chart { get; init; }
    public required Node SpecialsPart { get; init; }

    /// <summary>The pages of the selected special issue on the wide sheet.</summary>
    public required Node SpecialPages { get; init; }

    /// <summary>The names of the months to which the arrows lead, if there is space for them.</summary>
    public required Text PreviousName { get; init; }
    public required Text NextName { get; init; }

    /// <summary>Lays everything out for the current sheet. This and the next property are set by the scene.</summary>
    public Action Arrange { get; set; } = null!;
    public Func<SpecialIssueContainer> MakeBox { get; set; } = null!;

    public override PopupButton? BackAnswer => PopupButton.Cancel;

    /// <summary>Opens the overview with the current issue, or with today's month if there is none.</summary>
    public void Show()
    {
        if ((DailyPageScreen.ActiveIssue ?? ManageIssues.instance?.GetMonthlyIssue(GameSaveManager.TimeNow())) is not { } issue)
            return;
        Show(issue);
        if (PopupController.Instance is { } popups)
            popups.Run(LeadToPage(popups.ShowCustomPopup(this)));
    }

    public void Show(Issue issue)
    {
        shown = issue;
        Arrange();
        (MonthPart.Active, SpecialsPart.Active) = (issue.HasDate, !issue.HasDate);
        (Chart.Node.Active, SpecialPages.Active) = (issue.HasDate, !issue.HasDate);
        Scroller.Content = issue.HasDate ? MonthPart : SpecialsPart;
        Scroller.Position = default;
        Other.Node.GetBelow<Icon>()!.Picture = issue.HasDate ? "star" : "calendar";
        if (issue.HasDate)
            ShowMonth(issue);
        else
            ShowSpecials(issue);
    }

    /// <summary>Switches between the months and the special issues.</summary>
    public void Clicked_Other()
    {
        Sfx.Play("SelectPuzzle");
        var issues = ManageIssues.instance!;
        var other = MonthPart.Active
            ? issues.ActiveSpecialIssue ?? issues.SpecialIssues.FirstOrDefault(static issue => !issue.Locked)
            : issues.GetMonthlyIssue(GameSaveManager.TimeNow());
        if (other is not null)
            Show(other);
    }

    public void Clicked_Month(int step)
    {
        Sfx.Play("SelectPuzzle");
        if (Neighbour(step) is { } issue)
            ShowMonth(issue);
    }

    public void Clicked_Page(Issue issue, APage page)
    {
        if (PopupController.Instance?.RemoveCustomPopup(this) != true)
            return;
        Sfx.Play("SelectPuzzle");
        chosen = (issue, page.Index);
    }

    public void Clicked_Close() => Close(PopupButton.Cancel);

    protected override void OnCreated() => World.ViewChanged += Turned;

    protected override void OnDestroyed() => World.ViewChanged -= Turned;

    private void Turned()
    {
        if (Node.Active && shown is not null)
            Show(shown);
    }

    private IEnumerator LeadToPage(Popup asked)
    {
        chosen = null;
        yield return asked.NextAnswer();
        if (chosen is var (issue, page))
            ScreenTransitions.instance?.ShowPage(issue, page);
    }

    private void ShowMonth(Issue issue)
    {
        shown = issue;
        Month.AssignIssue(issue);
        Title.Value = issue.Date.ToString("MMMM yyyy", StringTable.Dates);
        (Previous.Node.Active, Next.Node.Active) = (Neighbour(-1) is not null, Neighbour(1) is not null);
        PreviousName.Value = NameOf(Neighbour(-1));
        NextName.Value = NameOf(Neighbour(1));
        // A single name can use the space of both.
        (PreviousName.ShrinkTo, NextName.ShrinkTo) = (NextName.Value.Length > 0 ? 24 : 0, PreviousName.Value.Length > 0 ? 24 : 0);
        Chart.Reset();
        // In this month, count the days that have begun, as the home screen does.
        var days = issue.FindPage(GameSaveManager.TimeNow()) is >= 0 and var today ? today + 1 : issue.TotalDays;
        foreach (var category in new[] { PuzzleCategory.Word, PuzzleCategory.Logic, PuzzleCategory.Picture })
            ShowCategory(issue, days, category);
        MonthPart.Rect.Height = Month.Rect.Height + Foot;
        if (WideSheet.IsShown)
            return;
        Chart.Rect.Place(0, Month.Rect.Height + 30, Chart.Rect.Width, 3 * HUBStatBarChart.RowStep);
        MonthPart.Rect.Height += 30 + 3 * HUBStatBarChart.RowStep;
    }

    private static string NameOf(Issue? month) => month?.Date.ToString("MMMM", StringTable.Dates) ?? "";

    private void ShowCategory(Issue issue, int days, PuzzleCategory category)
    {
        var (completed, inProgress, unplayed) = (0, 0, 0);
        foreach (var type in issue.puzzleStats.Keys)
        {
            if (PuzzleDataManager.GetPuzzleCategory(type) != category)
                continue;
            issue.GetPuzzleStatsToDay(days, type, Issue.AllSizes, out var waiting, out var solved, out var begun);
            (completed, inProgress, unplayed) = (completed + solved, inProgress + begun, unplayed + waiting);
        }
        Chart.ConfigureSegment(StringTable.Get($"overview_{category}"), completed, inProgress, unplayed);
    }

    private void ShowSpecials(Issue shown)
    {
        Title.Value = StringTable.Get("specials_title");
        Previous.Node.Active = Next.Node.Active = false;
        PreviousName.Value = NextName.Value = "";
        // Create the boxes again, as issues may have been unlocked or moved since.
        SpecialsPart.DestroyChildren();
        SpecialPages.DestroyChildren();
        SpecialIssueContainer? box = null;
        foreach (var shelf in (ManageIssues.instance?.hubSpecials as HUBSpecials)?.Shelves ?? [])
        {
            // The wide sheet shows all covers together.
            if (box is null || !WideSheet.IsShown)
                box = MakeBox();
            box.Fill(shelf);
            if (!shelf.ContainsIssue(shown))
                continue;
            var seen = box.AssignIssue(shown, true);
            // Scroll after the boxes were laid out in the next frame. The margin keeps it out of the fade at the bottom.
            CallLater(() => Scroller.Reveal(seen, 110, 0), 0.05f);
        }
    }

    /// <summary>The previous or next month, if it has begun.</summary>
    private Issue? Neighbour(int step) =>
        Month.activeIssue is { } issue && issue.Date.AddMonths(step) is var month && month <= GameSaveManager.TimeNow()
            ? ManageIssues.instance?.GetMonthlyIssue(month)
            : null;
}
