using System.Globalization;
using Gridwise.Press.Kinds;
using Gridwise.Rules;

namespace Gridwise.Press.Composer;

/// <summary>Plans the issue of a month: one page per day, easy on Mondays and hard on Sundays. The result only depends on the month.</summary>
public static class MonthPlanner
{
    /// <summary>The month of the first issue. It is also the date of all issues that the game prints itself, so that a publisher's are always newer.</summary>
    internal static readonly DateOnly FirstPublished = new(2026, 10, 1);

    /// <summary>How hard the pages are, from Monday to Sunday.</summary>
    private static readonly double[] week = [0, 0.15, 0.3, 0.45, 0.6, 0.85, 1];

    public static IssuePlan Plan(int year, int month, IReadOnlyList<PrintedKind> kinds) => IssueSequence.Of(new(year, month, 1), kinds)[0].Plan();

    /// <summary>The number of a month, counted from the first issue. It determines the number of the print run.</summary>
    internal static int TurnOf(DateOnly month) => (month.Year - FirstPublished.Year) * 12 + month.Month - FirstPublished.Month;

    /// <summary>Creates the desk that chooses the puzzles of all months, one after the other.</summary>
    internal static PagePlanner NewDesk(IReadOnlyList<PrintedKind> kinds) =>
        new([.. kinds.Where(static kind => kind.Facts.CountsAs != PuzzleType.Crossword)], PageTemplates.Daily, new SeededRandom(1));

    internal static DealtIssue Deal(DateOnly month, PagePlanner desk, StockRows rows, IReadOnlyList<PrintedKind> kinds)
    {
        var (id, turn) = (IssueNumber.OfMonth(month), TurnOf(month));
        DealtPage[] pages =
        [
            .. Enumerable
                .Range(0, DateTime.DaysInMonth(month.Year, month.Month))
                .Select(month.AddDays)
                .Select(day =>
                {
                    var demand = week[((int)day.DayOfWeek + 6) % 7];
                    var (template, orders) = desk.Deal(
                        demand,
                        static kind => kind.Type == PuzzleType.Sudoku ? SmallSudoku(kind) : kind.Sizes,
                        [.. Daily(demand, kinds)]
                    );
                    return new DealtPage(
                        template,
                        [.. orders.Select(order => new DealtPuzzle(order, rows.Deal(order, demand, id, turn, isSpecial: false, HolidayCalendar.On(day))))]
                    )
                    {
                        Id = day.Year * 10_000 + day.Month * 100 + day.Day,
                        Number = day.Day,
                        Date = day,
                        Demand = demand,
                    };
                }),
        ];
        return new(id, pages, laidOut =>
            new(id, turn * 2, month.ToString("MMMM yyyy", CultureInfo.InvariantCulture), "", month, Cover: null, laidOut) { TurnIn = _ => turn }
        );
    }

    /// <summary>The puzzles on every page: a 9 x 9 Sudoku, and a crossword that gets larger during the week.</summary>
    private static IEnumerable<PuzzleOrder> Daily(double demand, IReadOnlyList<PrintedKind> kinds)
    {
        if (kinds.FirstOrDefault(kind => kind.Type == PuzzleType.Sudoku) is { } sudoku)
            yield return new(sudoku, sudoku.Sizes[^1]);
        var crossword = demand switch
        {
            < 0.25 => PuzzleType.Crossword_Diamond,
            < 0.7 => PuzzleType.Crossword,
            _ => PuzzleType.Crossword_Challenger,
        };
        if (kinds.FirstOrDefault(kind => kind.Type == crossword) is { } today)
            yield return new(today, today.Sizes[0]);
    }

    /// <summary>The sizes for a second Sudoku on the page, which has to be smaller.</summary>
    private static PrintedSize[] SmallSudoku(PrintedKind sudoku) => [.. sudoku.Sizes.SkipLast(1)];
}
