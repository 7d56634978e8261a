using Gridwise.Press.Database;
using Gridwise.Press.Kinds;
using Gridwise.Press.Snippets;

namespace Gridwise.Press.Composer;

/// <summary>Prints planned issues into a content database.</summary>
public static class IssuePrinter
{
    /// <summary>The type of the slot for the daily snippet.</summary>
    internal const int SnippetSlot = 1;

    /// <summary>Prints the issue of a month.</summary>
    public static void Print(DateOnly month, ContentWriter writer, int cores, CancellationToken cancellation)
    {
        if (PublishedMonth.Find(month) is { } kept)
            kept.Print(writer);
        else
            Print(MonthPlanner.Plan(month.Year, month.Month, PrintedKinds.InPrint), writer, cores, cancellation);
    }

    public static void Print(IssuePlan issue, ContentWriter writer, int cores, CancellationToken cancellation)
    {
        var printed = new PrintRun(issue, cores, cancellation).Print();
        // Give all of them the same old date, so that a publisher's editions always replace them.
        var published = ContentSchema.WriteDate(MonthPlanner.FirstPublished.ToDateTime(TimeOnly.MinValue));
        writer.Add("Issue", issue.Id, published, issue.Name, issue.Description, issue.Month is { } month ? DateCode(month) : 0, 1, issue.Cover?.Invoke(), null);
        foreach (var (page, puzzles) in issue.Pages.Zip(printed))
        {
            writer.Add(
                "IssuePage",
                page.Id,
                issue.Id,
                page.Date is { } date ? DateCode(date) : 0,
                page.Number,
                0,
                page.Tiles.FirstOrDefault(tile => tile.IsOffers)?.OffersCode ?? 0
            );
            if (page.Date is { } day)
                PrintSnippet(page, SnippetStock.For(day), writer);
            foreach (var (slot, placed) in page.Slots.Zip(puzzles))
            {
                var kind = slot.Order.Kind;
                writer.Add(kind.Facts.Table, [placed.Id, .. placed.Puzzle.Columns.Select(column => column.Value)]);
                writer.Add(
                    "IssuePagePuzzle",
                    page.Id,
                    (int)kind.Type,
                    slot.Order.Size.Class,
                    placed.Grade,
                    slot.Tile.Position,
                    slot.Tile.LayoutSize,
                    0,
                    placed.Id
                );
            }
        }
    }

    private static void PrintSnippet(PagePlan page, Snippet snippet, ContentWriter writer)
    {
        var tile = page.Tiles.First(tile => tile.IsSnippet);
        writer.Add("IssuePagePuzzle", page.Id, SnippetSlot, 0, 0, tile.Position, tile.LayoutSize, 0, snippet.Id);
    }

    /// <summary>The numeric form in which the catalogue stores a date.</summary>
    public static int DateCode(DateOnly date) => date.Day * 1_000_000 + date.Month * 10_000 + date.Year;
}
