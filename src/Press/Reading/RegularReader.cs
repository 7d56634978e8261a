using System.Text.Json.Nodes;
using Gridwise.Press.Composer;
using Gridwise.Press.Kinds;
using Gridwise.Press.Words;
using Gridwise.Rules;
using Gridwise.Rules.Words;

namespace Gridwise.Press.Reading;

/// <summary>Simulates a reader who reads every page and every special issue, to check how soon things are repeated.</summary>
public static class RegularReader
{
    /// <summary>Returns everything shown in this period that could be repeated.</summary>
    /// <param name="from">The first day of a month.</param>
    /// <param name="to">The last day.</param>
    public static IReadOnlyList<Showing> Read(DateOnly from, DateOnly to, bool withSpecials = true) =>
        [
            .. Issues(from, to, withSpecials)
                .AsParallel()
                .AsOrdered()
                .SelectMany(static issue => Read(issue.Day, issue.Plan))
                .Where(showing => showing.Day <= to)
                .OrderBy(static showing => showing.Day),
        ];

    /// <summary>Calculates for each thing how many days ago it was last shown; <see cref="int.MaxValue"/> if it is new.</summary>
    /// <param name="shown">The things in chronological order.</param>
    public static List<(Showing Showing, int Days)> Rests(IEnumerable<Showing> shown)
    {
        var last = new Dictionary<(ShownThing, string), DateOnly>();
        var rests = new List<(Showing, int)>();
        foreach (var showing in shown)
        {
            rests.Add((showing, last.TryGetValue((showing.Thing, showing.Name), out var before) ? showing.Day.DayNumber - before.DayNumber : int.MaxValue));
            last[(showing.Thing, showing.Name)] = showing.Day;
        }
        return rests;
    }

    /// <summary>Whether a card is reserved for a holiday such as Christmas, and therefore repeated every year.</summary>
    public static bool WaitsForItsDay(Deck deck, int card) => HolidayCalendar.Of(deck, card) is not null;

    private static IEnumerable<(DateOnly Day, IssuePlan Plan)> Issues(DateOnly from, DateOnly to, bool withSpecials)
    {
        // The first issue of each series comes with the game.
        if (withSpecials)
            foreach (var special in SpecialPlanner.PlanFirst(PrintedKinds.InPrint))
                yield return (from, special);
        for (var month = from; month <= to; month = month.AddMonths(1))
        {
            yield return (month, MonthPlanner.Plan(month.Year, month.Month, PrintedKinds.InPrint));
            if (withSpecials)
                foreach (var special in SpecialPlanner.PlanMonth(month, PrintedKinds.InPrint))
                    yield return (month, special);
        }
    }

    private static IEnumerable<Showing> Read(DateOnly day, IssuePlan issue)
    {
        // Kinds that use no stock never repeat anything, and needn't be printed.
        issue = issue with
        {
            Pages = [.. issue.Pages.Select(static page => page with { Slots = [.. page.Slots.Where(static slot => slot.Order.Kind.Stock is not null)] })],
        };
        return issue
            .Pages.Zip(new PrintRun(issue, 1, CancellationToken.None).Print())
            .SelectMany(page =>
                page.Second.SelectMany(puzzle =>
                    Read(puzzle).Select(shown => new Showing(page.First.Date ?? day, issue, puzzle.Order, page.First.Demand, shown.Thing, shown.Name))
                )
            );
    }

    private static IEnumerable<(ShownThing Thing, string Name)> Read(PlacedPuzzle placed)
    {
        var (kind, puzzle, board) = (placed.Order.Kind, placed.Puzzle, placed.Puzzle.Describe());
        if (kind.Facts.Category == PuzzleCategory.Picture)
            return [(ShownThing.Picture, puzzle.Title)];
        // The title of a saying is its author, so use the text.
        if (board["solution"] is JsonArray rows)
            return [(ShownThing.Saying, Saying.LettersOf(string.Concat(rows)))];
        if (kind.Stock != WordStock.AnswersName)
            return [(kind.Stock == WordStock.ThemesName ? ShownThing.Theme : ShownThing.Scene, puzzle.Title)];

        var letters = (string)board["solution"]!;
        string[] answers = [.. WordRun.Read(letters, (int)board["size"]!)];
        var clues = $"{board["across"]}|{board["down"]}".Split('|').Chunk(3).Where(static clue => clue.Length == 3);
        return
        [
            .. answers.Select(static answer => (ShownThing.Answer, answer)),
            .. clues.Zip(answers, static (clue, answer) => (ShownThing.Clue, $"{answer}: {clue[2]}")),
            .. kind.Facts.CountsAs == PuzzleType.Crossword
                ? [(ShownThing.Shape, string.Concat(letters.Select(static letter => char.IsAsciiLetterUpper(letter) ? '.' : letter)))]
                : Array.Empty<(ShownThing, string)>(),
        ];
    }
}
