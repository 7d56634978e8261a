using System.Numerics;

namespace Gridwise.Overview;

/// <summary>A month with all its pages as thumbnails, in weeks from Monday.</summary>
public sealed class AnIssue : Component
{
    private const float StepX = 194;
    private const float StepY = 242;
    private const float WideStep = 276;
    private const float WideWidth = 260;
    private const float WideGap = 18;
    private const float WideHeight = 1334;

    /// <summary>One for each of the 31 possible days; set by the scene.</summary>
    public IReadOnlyList<APage> APages { get; set; } = [];

    public Issue? activeIssue { get; private set; }

    public void AssignIssue(Issue issue)
    {
        activeIssue = issue;
        var first = ManageIssues.FirstOfMonth(issue.Date);
        var lead = (first - Statistics.Monday(first)).Days;
        var weeks = (lead + DateTime.DaysInMonth(first.Year, first.Month) + 6) / 7;
        // On the wide sheet, fit all weeks into the height, so that nothing has to scroll.
        var (step, size) = WideSheet.IsShown
            ? (new Vector2(WideStep, (WideHeight + WideGap) / weeks), new Vector2(WideWidth, MathF.Floor((WideHeight + WideGap) / weeks - WideGap)))
            : (new(StepX, StepY), new(APage.Width, APage.Height));
        for (var index = 0; index < APages.Count; index++)
        {
            var page = APages[index];
            var day = first.AddDays(index);
            page.Node.Active = day.Month == first.Month;
            if (!page.Node.Active)
                continue;
            var cell = lead + index;
            page.Rect.Place(cell % 7 * step.X, cell / 7 * step.Y, size.X, size.Y);
            page.AssignPageDefinition(issue, index, day.ToString("ddd, d", StringTable.Dates), day);
        }
        Rect.Place(0, 0, Rect.Width, weeks * step.Y);
    }
}
