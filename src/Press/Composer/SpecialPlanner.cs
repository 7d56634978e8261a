using Gridwise.Press.Covers;
using Gridwise.Press.Kinds;
using Gridwise.Rules;

namespace Gridwise.Press.Composer;

/// <summary>Plans special issues: a few pages of one kind, growing harder, and the introduction for newcomers.</summary>
public static class SpecialPlanner
{
    /// <summary>The number of the introduction issue.</summary>
    public const int Introduction = 1;

    private const int PagesPerIssue = 4;

    /// <summary>What newcomers meet on each page: what can be understood at a glance comes first.</summary>
    private static readonly PuzzleType[][] introduction =
    [
        [PuzzleType.Sudoku, PuzzleType.PictureCross, PuzzleType.Wordsearch, PuzzleType.WordGuess, PuzzleType.PictureBlock, PuzzleType.Crossword_Diamond, PuzzleType.NoughtsCrosses],
        [PuzzleType.Bridges, PuzzleType.PicturePath, PuzzleType.Futoshiki, PuzzleType.LinkWords, PuzzleType.PictureSweep, PuzzleType.OneClue, PuzzleType.CrossSum],
    ];

    /// <summary>The introduction, then the special issues of every shelf in turn until there are enough.</summary>
    public static IReadOnlyList<IssuePlan> PlanAll(IReadOnlyList<PrintedKind> kinds, int count)
    {
        var shelves = Shelf.All.Where(shelf => kinds.Any(kind => kind.Type == shelf.Type && shelf.SizesOf(kind).Count > 0)).Append(Shelf.Mixed).ToArray();
        var series = Math.Max(1, count / shelves.Length);
        var places = Enumerable.Range(1, series + 1).SelectMany(place => shelves.Select(shelf => (shelf, place)));
        return [PlanIntroduction(kinds), .. places.Take(Math.Max(count, shelves.Length)).Select(special => Plan(special.shelf, special.place, kinds))];
    }

    /// <param name="place">The issue's place in its series, from 1 to 9.</param>
    public static IssuePlan Plan(Shelf shelf, int place, IReadOnlyList<PrintedKind> kinds)
    {
        var chosen = shelf == Shelf.Mixed ? kinds : [.. kinds.Where(kind => kind.Type == shelf.Type)];
        var theme = CoverTheme.Of(shelf, place);
        var cover = CoverPainter.Paint(shelf.Name, theme, CoverBoard.Of(shelf));
        return Plan(shelf.Number * 10 + place, $"#{place}.{shelf.Name} {theme.Words}", $"#TAG:{shelf.Code}", cover, PagesPerIssue, chosen, PageTemplates.Special, shelf.SizesOf);
    }

    private static IssuePlan PlanIntroduction(IReadOnlyList<PrintedKind> kinds) =>
        Plan(Introduction, "#1.Welcome to Gridwise", "#TAG:intro;#FREE", CoverPainter.Paint("Welcome", CoverTheme.Welcome, CoverBoard.Mixed), introduction.Length, kinds, PageTemplates.Introduction, kind => kind.FirstSizes,
            page => [.. introduction[page - 1].SelectMany(type => kinds.Where(kind => kind.Type == type)).Select(kind => new PuzzleOrder(kind, kind.FirstSizes[0]))]) with
        { Draws = 4 };

    private static IssuePlan Plan(int number, string name, string description, byte[] cover, int pages, IReadOnlyList<PrintedKind> kinds, IReadOnlyList<PageTemplate> templates, Func<PrintedKind, IReadOnlyList<PrintedSize>> sizes, Func<int, IReadOnlyList<PuzzleOrder>>? given = null)
    {
        var run = number * 2 + 1;
        var desk = new PageDesk(kinds, templates, new SeededRandom(run));
        return new(number, run, name, description, MonthPlanner.FirstPublished, Month: null, cover, [.. Enumerable.Range(1, pages).Select(page =>
        {
            var demand = (page - 1.0) / (pages - 1);
            var (tiles, slots) = desk.LayOut(demand, sizes, given?.Invoke(page) ?? []);
            return new PagePlan(number * 100 + page, page, null, demand, tiles, slots);
        })])
        {
            // Neighbours on a shelf are far apart in the stocks, and so are equal places of different shelves.
            Turn = number % 10 * Shelf.All.Count + number / 10,
        };
    }
}
