using System.Globalization;
using Gridwise.Press.Kinds;
using Gridwise.Rules;

namespace Gridwise.Press.Composer;

/// <summary>Plans the issue of a month: a page a day, gentle on Mondays and demanding on Sundays. A month's plan depends on the month alone.</summary>
public static class MonthPlanner
{
    /// <summary>The month of the first issue; print runs count from here.</summary>
    private const int FirstMonth = 2026 * 12 + 9;

    /// <summary>The date of every plain print: whatever a publisher puts out is newer.</summary>
    internal static readonly DateOnly FirstPublished = new(2026, 10, 1);

    /// <summary>How demanding the pages are, Monday first.</summary>
    private static readonly double[] week = [0, 0.15, 0.3, 0.45, 0.6, 0.85, 1];

    public static IssuePlan Plan(int year, int month, IReadOnlyList<PrintedKind> kinds)
    {
        var first = new DateOnly(year, month, 1);
        var turn = year * 12 + month - 1 - FirstMonth;
        var run = turn * 2;
        var desk = new PageDesk([.. kinds.Where(kind => kind.Facts.CountsAs != PuzzleType.Crossword)], PageTemplates.Daily, new SeededRandom(run));
        var pages = Enumerable.Range(0, DateTime.DaysInMonth(year, month)).Select(first.AddDays).Select(day =>
        {
            var demand = week[((int)day.DayOfWeek + 6) % 7];
            var (tiles, slots) = desk.LayOut(demand, kind => kind.Type == PuzzleType.Sudoku ? SmallSudoku(kind) : kind.Sizes, [.. Daily(demand, kinds)]);
            return new PagePlan(year * 10_000 + month * 100 + day.Day, day.Day, day, demand, tiles, slots);
        });
        return new(year * 100 + month, run, first.ToString("MMMM yyyy", CultureInfo.InvariantCulture), "", first, Cover: null, [.. pages]) { TurnIn = _ => turn };
    }

    /// <summary>What no day is without: a Sudoku of nine by nine, and a crossword that grows with the week.</summary>
    private static IEnumerable<PuzzleOrder> Daily(double demand, IReadOnlyList<PrintedKind> kinds)
    {
        if (kinds.FirstOrDefault(kind => kind.Type == PuzzleType.Sudoku) is { } sudoku) yield return new(sudoku, sudoku.Sizes[^1]);
        var crossword = demand switch { < 0.25 => PuzzleType.Crossword_Diamond, < 0.7 => PuzzleType.Crossword, _ => PuzzleType.Crossword_Challenger };
        if (kinds.FirstOrDefault(kind => kind.Type == crossword) is { } today) yield return new(today, today.Sizes[0]);
    }

    /// <summary>A second Sudoku on a page is a small one.</summary>
    private static PrintedSize[] SmallSudoku(PrintedKind sudoku) => [.. sudoku.Sizes.SkipLast(1)];
}
