using Gridwise.Press.Covers;
using Gridwise.Press.Kinds;
using Gridwise.Rules;

namespace Gridwise.Press.Composer;

/// <summary>Plans the special issues: a few pages with one kind of puzzle, which get harder; and the introduction for new players.</summary>
public static class SpecialPlanner
{
    /// <summary>The number of the introduction issue.</summary>
    public const int Introduction = 1;

    private const int PagesPerIssue = 4;
    private const int IssuesAMonth = 2;

    private static readonly Shelf[] shelves = [.. Shelf.All, Shelf.Mixed];

    /// <summary>The kinds on each page of the introduction. Those that are easiest to understand come first.</summary>
    private static readonly PuzzleType[][] introduction =
    [
        [
            PuzzleType.Sudoku,
            PuzzleType.PictureCross,
            PuzzleType.Wordsearch,
            PuzzleType.WordGuess,
            PuzzleType.PictureBlock,
            PuzzleType.Crossword_Diamond,
            PuzzleType.NoughtsCrosses,
        ],
        [
            PuzzleType.Bridges,
            PuzzleType.PicturePath,
            PuzzleType.Futoshiki,
            PuzzleType.LinkWords,
            PuzzleType.PictureSweep,
            PuzzleType.OneClue,
            PuzzleType.CrossSum,
        ],
    ];

    /// <summary>The introduction and the first special issue of every shelf, which come with the game.</summary>
    public static IReadOnlyList<IssuePlan> PlanFirst(IReadOnlyList<PrintedKind> kinds) =>
        [PlanIntroduction(kinds), .. IssueSequence.Of(null, kinds).Select(static issue => issue.Plan())];

    /// <summary>The special issues published with a month. The shelves take turns, and continue their series.</summary>
    public static IReadOnlyList<IssuePlan> PlanMonth(DateOnly month, IReadOnlyList<PrintedKind> kinds) =>
        [.. IssueSequence.Of(month, kinds).Skip(1).Select(static issue => issue.Plan())];

    /// <param name="place">The place of the issue in its series, from 1.</param>
    public static IssuePlan Plan(Shelf shelf, int place, IReadOnlyList<PrintedKind> kinds)
    {
        DateOnly? month =
            place == 1 ? null : MonthPlanner.FirstPublished.AddMonths(((place - 2) * shelves.Length + Array.IndexOf(shelves, shelf)) / IssuesAMonth);
        return IssueSequence.Of(month, kinds).Single(issue => issue.Id == shelf.IssueNumber(place)).Plan();
    }

    internal static IEnumerable<DealtIssue> DealFirst(StockRows rows, IReadOnlyList<PrintedKind> kinds) =>
        shelves.Where(shelf => IsInPrint(shelf, kinds)).Select(shelf => Deal(shelf, 1, -1, rows, kinds));

    internal static IEnumerable<DealtIssue> Deal(DateOnly month, StockRows rows, IReadOnlyList<PrintedKind> kinds)
    {
        var before = MonthPlanner.TurnOf(month);
        for (var issue = before * IssuesAMonth; issue < (before + 1) * IssuesAMonth; issue++)
        {
            if (issue < 0)
                continue;
            var shelf = shelves[issue % shelves.Length];
            if (IsInPrint(shelf, kinds))
                yield return Deal(shelf, 2 + issue / shelves.Length, before, rows, kinds);
        }
    }

    public static bool IsInPrint(Shelf shelf, IReadOnlyList<PrintedKind> kinds) =>
        shelf == Shelf.Mixed || kinds.Any(kind => kind.Type == shelf.Type && shelf.SizesOf(kind).Count > 0);

    private static DealtIssue Deal(Shelf shelf, int place, int month, StockRows rows, IReadOnlyList<PrintedKind> kinds)
    {
        IReadOnlyList<PrintedKind> chosen = shelf == Shelf.Mixed ? kinds : [.. kinds.Where(kind => kind.Type == shelf.Type)];
        var number = shelf.IssueNumber(place);
        var pages = Deal(
            number,
            PagesPerIssue,
            chosen,
            PageTemplates.Special,
            shelf.SizesOf,
            static _ => [],
            (order, demand) => rows.Deal(order, demand, number, month, isSpecial: true)
        );
        return new(number, pages, laidOut =>
        {
            var cover = new ShelfCover(shelf, place);
            return new(number, RunOf(number), cover.Title, $"#TAG:{shelf.Code}", Month: null, cover.Paint, laidOut)
            {
                TurnIn = stock => TurnIn(stock, shelf, place),
                ComesWith = month,
            };
        });
    }

    /// <summary>The index of an issue among all that use the same stock, as their series take turns.
    /// The mixed series comes second, because it needs little and leaves more for the first.</summary>
    private static int TurnIn(string? stock, Shelf shelf, int place)
    {
        Shelf[] sharing = [.. Shelf.All.Where(other => PrintedKinds.All.Any(kind => kind.Type == other.Type && kind.Stock == stock))];
        sharing = [.. sharing.Take(1), Shelf.Mixed, .. sharing.Skip(1)];
        return (place - 1) * sharing.Length + Array.IndexOf(sharing, shelf);
    }

    /// <summary>Plans the introduction. Its puzzles are the easiest ones of several, so they can't be chosen in advance.</summary>
    private static IssuePlan PlanIntroduction(IReadOnlyList<PrintedKind> kinds)
    {
        var pages = Deal(
            Introduction,
            introduction.Length,
            kinds,
            PageTemplates.Introduction,
            static kind => kind.FirstSizes,
            page =>
                [
                    .. introduction[page - 1]
                        .SelectMany(type => kinds.Where(kind => kind.Type == type))
                        .Select(static kind => new PuzzleOrder(kind, kind.FirstSizes[0])),
                ],
            static (_, _) => null
        );
        return new DealtIssue(Introduction, pages, static laidOut =>
            new(
                Introduction,
                RunOf(Introduction),
                "#1.Welcome to Gridwise",
                "#TAG:intro;#FREE",
                Month: null,
                static () => CoverPainter.Paint("Welcome", CoverTheme.Welcome, CoverBoard.Mixed),
                laidOut
            )
            {
                TurnIn = static _ => -1,
                Draws = 4,
            }
        ).Plan();
    }

    private static int RunOf(int number) => number * 2 + 1;

    private static IReadOnlyList<DealtPage> Deal(
        int number,
        int pages,
        IReadOnlyList<PrintedKind> kinds,
        IReadOnlyList<PageTemplate> templates,
        Func<PrintedKind, IReadOnlyList<PrintedSize>> sizes,
        Func<int, IReadOnlyList<PuzzleOrder>> given,
        Func<PuzzleOrder, double, DealtCard?> card
    )
    {
        var desk = new PagePlanner(kinds, templates, new SeededRandom(RunOf(number)));
        return
        [
            .. Enumerable
                .Range(1, pages)
                .Select(page =>
                {
                    var demand = (page - 1.0) / (pages - 1);
                    var (template, orders) = desk.Deal(demand, sizes, given(page));
                    return new DealtPage(template, [.. orders.Select(order => new DealtPuzzle(order, card(order, demand)))])
                    {
                        Id = number * 100 + page,
                        Number = page,
                        Demand = demand,
                    };
                }),
        ];
    }
}
