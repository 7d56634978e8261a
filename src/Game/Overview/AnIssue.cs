namespace Gridwise.Overview;

/// <summary>A month with all its pages, in weeks from Monday.</summary>
public sealed class AnIssue : Component
{
    public const float StepX = 194, StepY = 242;

    /// <summary>One for each day a month can have; set by the scene.</summary>
    public IReadOnlyList<APage> APages { get; set; } = [];

    public Issue? activeIssue { get; private set; }

    public void AssignIssue(Issue issue)
    {
        activeIssue = issue;
        var first = ManageIssues.FirstOfMonth(issue.Date);
        var lead = (first - Statistics.Monday(first)).Days;
        for (var index = 0; index < APages.Count; index++)
        {
            var page = APages[index];
            var day = first.AddDays(index);
            page.Node.Active = day.Month == first.Month;
            if (!page.Node.Active) continue;
            var cell = lead + index;
            page.Rect.Place(cell % 7 * StepX, cell / 7 * StepY, APage.Width, APage.Height);
            page.AssignPageDefinition(issue, index, day.ToString("ddd, d", StringTable.Dates), day);
        }
        Rect.Place(0, 0, Rect.Width, (lead + DateTime.DaysInMonth(first.Year, first.Month) + 6) / 7 * StepY);
    }
}
