using Gridwise.Press.Covers;
using Gridwise.Press.Kinds;
using Gridwise.Rules;

namespace Gridwise.Press.Composer;

/// <summary>Plans special issues: a few pages of one kind, growing harder, and the introduction for newcomers.</summary>
public static class SpecialPlanner
{
    /// <summary>The number of the introduction issue.</summary>
    public const int Introduction = 1;

    private const int PagesPerIssue = 4, IssuesAMonth = 2;

    private static readonly Shelf[] shelves = [.. Shelf.All, Shelf.Mixed];

    /// <summary>What newcomers meet on each page: what can be understood at a glance comes first.</summary>
    private static readonly PuzzleType[][] introduction =
    [
        [PuzzleType.Sudoku, PuzzleType.PictureCross, PuzzleType.Wordsearch, PuzzleType.WordGuess, PuzzleType.PictureBlock, PuzzleType.Crossword_Diamond, PuzzleType.NoughtsCrosses],
        [PuzzleType.Bridges, PuzzleType.PicturePath, PuzzleType.Futoshiki, PuzzleType.LinkWords, PuzzleType.PictureSweep, PuzzleType.OneClue, PuzzleType.CrossSum],
    ];

    /// <summary>The introduction, and the first special issue of every shelf.</summary>
    public static IReadOnlyList<IssuePlan> PlanFirst(IReadOnlyList<PrintedKind> kinds) =>
        [PlanIntroduction(kinds), .. shelves.Where(shelf => IsInPrint(shelf, kinds)).Select(shelf => Plan(shelf, 1, kinds))];

    /// <summary>The special issues that come with a month: every shelf has its turn, and goes on where it ended.</summary>
    public static IEnumerable<IssuePlan> PlanMonth(DateOnly month, IReadOnlyList<PrintedKind> kinds)
    {
        var before = (month.Year - MonthPlanner.FirstPublished.Year) * 12 + month.Month - MonthPlanner.FirstPublished.Month;
        for (var issue = before * IssuesAMonth; issue < (before + 1) * IssuesAMonth; issue++)
        {
            if (issue < 0) continue;
            var shelf = shelves[issue % shelves.Length];
            if (IsInPrint(shelf, kinds)) yield return Plan(shelf, 2 + issue / shelves.Length, kinds);
        }
    }

    public static bool IsInPrint(Shelf shelf, IReadOnlyList<PrintedKind> kinds) => shelf == Shelf.Mixed || kinds.Any(kind => kind.Type == shelf.Type && shelf.SizesOf(kind).Count > 0);

    /// <param name="place">The issue's place in its series, from 1.</param>
    public static IssuePlan Plan(Shelf shelf, int place, IReadOnlyList<PrintedKind> kinds)
    {
        var chosen = shelf == Shelf.Mixed ? kinds : [.. kinds.Where(kind => kind.Type == shelf.Type)];
        var cover = new ShelfCover(shelf, place);
        return Plan(shelf.IssueNumber(place), cover.Title, $"#TAG:{shelf.Code}", cover.Paint, PagesPerIssue, chosen, PageTemplates.Special, shelf.SizesOf) with { TurnIn = stock => TurnIn(stock, shelf, place) };
    }

    /// <summary>Series that draw on the same stock take turns. The mixed one, which needs little, comes second and leaves the most to the first.</summary>
    private static int TurnIn(string? stock, Shelf shelf, int place)
    {
        Shelf[] sharing = [.. Shelf.All.Where(other => PrintedKinds.All.Any(kind => kind.Type == other.Type && kind.Stock == stock))];
        sharing = [.. sharing.Take(1), Shelf.Mixed, .. sharing.Skip(1)];
        return (place - 1) * sharing.Length + Array.IndexOf(sharing, shelf);
    }

    private static IssuePlan PlanIntroduction(IReadOnlyList<PrintedKind> kinds) =>
        Plan(Introduction, "#1.Welcome to Gridwise", "#TAG:intro;#FREE", () => CoverPainter.Paint("Welcome", CoverTheme.Welcome, CoverBoard.Mixed), introduction.Length, kinds, PageTemplates.Introduction, kind => kind.FirstSizes,
            page => [.. introduction[page - 1].SelectMany(type => kinds.Where(kind => kind.Type == type)).Select(kind => new PuzzleOrder(kind, kind.FirstSizes[0]))]) with
        { Draws = 4 };

    private static IssuePlan Plan(int number, string name, string description, Func<byte[]> cover, int pages, IReadOnlyList<PrintedKind> kinds, IReadOnlyList<PageTemplate> templates, Func<PrintedKind, IReadOnlyList<PrintedSize>> sizes, Func<int, IReadOnlyList<PuzzleOrder>>? given = null)
    {
        var run = number * 2 + 1;
        var desk = new PageDesk(kinds, templates, new SeededRandom(run));
        return new(number, run, name, description, Month: null, cover, [.. Enumerable.Range(1, pages).Select(page =>
        {
            var demand = (page - 1.0) / (pages - 1);
            var (tiles, slots) = desk.LayOut(demand, sizes, given?.Invoke(page) ?? []);
            return new PagePlan(number * 100 + page, page, null, demand, tiles, slots);
        })])
        { TurnIn = static _ => -1 };
    }
}
