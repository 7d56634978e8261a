using Gridwise.Press.Kinds;
using Gridwise.Press.Words;

namespace Gridwise.Press.Composer;

/// <summary>The issues in the order in which they come out. Each gets what those before it have left, so planning one means dealing the whole row from its start. That takes a moment, since nothing is printed, and the same month always gives the same issues.</summary>
internal static class IssueRow
{
    /// <summary>A clock that is years behind asks for months before the first one: their row begins so many years earlier.</summary>
    private const int Decade = 10;

    /// <summary>So many pages before an issue are laid out with it, so that it goes on from there.</summary>
    private const int PagesBefore = 2;

    /// <summary>The issues that come out in a month, the month's own first. Without a month, the special issues that come with the game.</summary>
    public static IReadOnlyList<DealtIssue> Of(DateOnly? month, IReadOnlyList<PrintedKind> kinds)
    {
        var (rows, hidden) = (new StockRows(kinds), WordStock.HiddenBefore);
        rows.Pass((deck, card) => deck is Deck<ClueAnswer> && hidden.Contains(deck.TitleOf(card)), 0);
        var next = MonthPlanner.FirstPublished;
        IReadOnlyList<DealtIssue> issues = [.. SpecialPlanner.DealFirst(rows, kinds)];
        if (month is not { } asked) return issues;

        while (next > asked) next = next.AddYears(-Decade);
        var desk = MonthPlanner.NewDesk(kinds);
        IReadOnlyList<DealtPage> before = [];
        for (; ; next = next.AddMonths(1))
        {
            if (KeptMonth.Find(next) is { } kept)
            {
                rows.Pass(kept.Has, MonthPlanner.TurnOf(next));
                foreach (var page in kept.Pages) desk.Pass(page);
                // This month is in print and kept as it is. It only gets a new plan for callers that ask for it; no player will see that.
                issues = [MonthPlanner.Deal(next, MonthPlanner.NewDesk(kinds), new(kinds), kinds)];
            }
            else
            {
                issues = [MonthPlanner.Deal(next, desk, rows, kinds) with { Before = before }];
                before = [.. issues[0].Pages.TakeLast(PagesBefore)];
            }
            issues = [.. issues, .. SpecialPlanner.Deal(next, rows, kinds)];
            if (next == asked) return issues;
        }
    }
}
