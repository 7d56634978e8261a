using Gridwise.Press.Kinds;
using Gridwise.Press.Words;

namespace Gridwise.Press.Composer;

/// <summary>Plans all issues in the order of publication. Each uses what the earlier ones have left,
/// so planning an issue means going through all issues before it.
/// That is quick, as nothing is printed, and the result for a month is always the same.</summary>
internal static class IssueSequence
{
    /// <summary>The number of years by which the series starts earlier, if a computer with a wrong clock asks for a month before the first one.</summary>
    private const int Decade = 10;

    /// <summary>The number of earlier pages that are laid out with an issue, so that its layout continues from them.</summary>
    private const int PagesBefore = 2;

    /// <summary>All issues published in a month, first the month's own. Without a month, the special issues that come with the game.</summary>
    public static IReadOnlyList<DealtIssue> Of(DateOnly? month, IReadOnlyList<PrintedKind> kinds)
    {
        var (rows, hidden) = (new StockRows(kinds), WordStock.HiddenBefore);
        rows.Pass((deck, card) => deck is Deck<ClueAnswer> && hidden.Contains(deck.TitleOf(card)), 0);
        var next = MonthPlanner.FirstPublished;
        IReadOnlyList<DealtIssue> issues = [.. SpecialPlanner.DealFirst(rows, kinds)];
        if (month is not { } asked)
            return issues;

        while (next > asked)
            next = next.AddYears(-Decade);
        var desk = MonthPlanner.NewDesk(kinds);
        IReadOnlyList<DealtPage> before = [];
        for (; ; next = next.AddMonths(1))
        {
            if (PublishedMonth.Find(next) is { } kept)
            {
                rows.Pass(kept.Has, MonthPlanner.TurnOf(next));
                foreach (var page in kept.Pages)
                    desk.Pass(page);
                // This month is already published and stored. Only plan it again for callers that ask for it; players get the stored one.
                issues = [MonthPlanner.Deal(next, MonthPlanner.NewDesk(kinds), new(kinds), kinds)];
            }
            else
            {
                issues = [MonthPlanner.Deal(next, desk, rows, kinds) with { Before = before }];
                before = [.. issues[0].Pages.TakeLast(PagesBefore)];
            }
            issues = [.. issues, .. SpecialPlanner.Deal(next, rows, kinds)];
            if (next == asked)
                return issues;
        }
    }
}
