/*
 * Reads what a regular reader is shown over some months and writes tables of repetition. The
 * public Tell groups the showings by thing and passes each group to the private Tell, which prints
 * one row, with its last column from TooEarly. TellKinds then works on page plans instead of
 * showings. Both depend on order: TooEarly replays showings one by one, and TellKinds takes
 * neighbouring pages as consecutive days.
 */
using Gridwise.Press.Composer;
using Gridwise.Press.Kinds;
using Gridwise.Press.Reading;
using Gridwise.Rules;

namespace Gridwise.Effort;

/// <summary>Checks how often things are repeated in the magazine, and after how many days.</summary>
public static class Returns
{
    private const int Month = 30;
    private const int HalfYear = 180;
    private const int Listed = 6;

    public static void Tell(DateOnly from, int months, bool withSpecials, TextWriter output)
    {
        // The last day is included: 1 January and 3 months give 31 March.
        var last = from.AddMonths(months).AddDays(-1);
        output.WriteLine($"{from:yyyy-MM-dd} to {last:yyyy-MM-dd}, {(withSpecials ? "daily pages and special issues" : "daily pages alone")}");
        output.WriteLine();
        output.WriteLine("              shown  different  most often  shortest rest  within 30 days  within 180  before others that fit");
        foreach (var shown in RegularReader.Read(from, last, withSpecials).GroupBy(static showing => showing.Thing).OrderBy(static thing => thing.Key))
            Tell($"{shown.Key}", [.. shown], output);
        output.WriteLine();
        TellKinds(
            [
                .. Enumerable
                    .Range(0, months)
                    .Select(from.AddMonths)
                    .SelectMany(static month => MonthPlanner.Plan(month.Year, month.Month, PrintedKinds.InPrint).Pages),
            ],
            output
        );
    }

    private static void Tell(string name, Showing[] shown, TextWriter output)
    {
        var rests = RegularReader.Rests(shown);
        var counts = shown
            .CountBy(static showing => showing.Name)
            .OrderByDescending(static entry => entry.Value)
            .ThenBy(static entry => entry.Key, StringComparer.Ordinal)
            .ToArray();
        var shortest = rests.Min(static rest => rest.Days);
        // A smallest rest of int.MaxValue means that nothing came back. Such rests also stay out
        // of both counts below, while a rest of 20 days is in both.
        var shortestRest = shortest == int.MaxValue ? "none" : $"{shortest}";
        var (inMonth, inHalfYear) = (rests.Count(static rest => rest.Days < Month), rests.Count(static rest => rest.Days < HalfYear));
        // The order of the enum matters here: TooEarly casts the kind to ICardKind, so only things
        // before Answer may reach it.
        var tooEarly = shown[0].Thing < ShownThing.Answer ? $"{TooEarly(shown)}" : "";
        output.WriteLine(
            $"{name, -10} {shown.Length, 8} {counts.Length, 10} {counts[0].Value, 11} {shortestRest, 14} {inMonth, 15} {inHalfYear, 11} {tooEarly, 23}"
        );
        if (counts[0].Value > 1 && counts[0].Key.Length < Month)
            output.WriteLine($"             {string.Join(", ", counts.Take(Listed).Select(static entry => $"{entry.Key} {entry.Value}"))}");
    }

    /// <summary>Counts the cards that were repeated although another suitable one had been used less often.</summary>
    private static int TooEarly(Showing[] shown)
    {
        var (times, early) = (new Dictionary<string, int>(), 0);
        foreach (var showing in shown)
        {
            var (kind, had) = ((ICardKind)showing.Order.Kind, times.GetValueOrDefault(showing.Name));
            var deck = kind.DeckOf(showing.Order.Size);
            // Cards with the same title count as one, and cards that wait for their day are no
            // alternative.
            var others = Enumerable.Range(0, deck.Count).Where(card => !RegularReader.WaitsForItsDay(deck, card)).ToLookup(deck.TitleOf);
            // If A was shown twice before and B once, a third A counts as early, provided that a
            // card titled B suits the demand. A title not shown yet counts as 0.
            if (
                had > 0
                && others.Contains(showing.Name)
                && others.Any(title => times.GetValueOrDefault(title.Key) < had && title.Any(card => kind.Suits(card, showing.Order.Size, showing.Demand)))
            )
                early++;
            times[showing.Name] = had + 1;
        }
        return early;
    }

    private static void TellKinds(PagePlan[] pages, TextWriter output)
    {
        output.WriteLine("kind            days  longest rest  two days running");
        foreach (var kind in PrintedKinds.InPrint)
        {
            int[] on = [.. pages.Index().Where(page => page.Item.Slots.Any(slot => slot.Order.Kind == kind)).Select(static page => page.Index)];
            // Days 3, 4 and 9 give rests of 1 and 5. Max needs at least one rest, so a kind must
            // be on two pages or more.
            var rests = on.Zip(on.Skip(1), static (one, next) => next - one).ToArray();
            output.WriteLine($"{kind.Facts.Name, -14} {on.Length, 5} {rests.Max(), 13} {rests.Count(static rest => rest == 1), 17}");
        }
        int[] shared = [.. pages.Zip(pages.Skip(1), static (one, next) => KindsOf(one).Intersect(KindsOf(next)).Count())];
        // Entry 0 compares pages 0 and 1, so day + 1 is the later page. A single month has no such
        // turn, hence DefaultIfEmpty below.
        var turns = shared.Where((_, day) => pages[day + 1].Number == 1).ToArray();
        output.WriteLine(
            $"Kinds that a page shares with the one before, Sudoku and crosswords apart: {shared.Average():0.00}; "
                + $"on the first of a month {turns.DefaultIfEmpty().Average():0.00}, {turns.DefaultIfEmpty().Max()} at most"
        );
        output.WriteLine(
            $"Days without a picture: {pages.Count(static page => !page.Slots.Any(static slot => slot.Order.Kind.Facts.Category == PuzzleCategory.Picture))}"
        );
    }

    private static IEnumerable<PuzzleType> KindsOf(PagePlan page) =>
        page
            .Slots.Select(static slot => slot.Order.Kind.Facts.CountsAs)
            .Where(static kind => kind is not (PuzzleType.Sudoku or PuzzleType.Crossword))
            .Distinct();
}
