using Gridwise.Press.Composer;
using Gridwise.Press.Database;
using Gridwise.Press.Economy;
using Gridwise.Press.Events;
using Gridwise.Press.Kinds;
using Gridwise.Press.Notices;
using Gridwise.Press.Snippets;

namespace Gridwise.Press;

/// <summary>Prints the database that comes with the game: the introduction, special issues, and the last, current and next month.</summary>
public static class ShippedPrinter
{
    public static void Print(DateTime now, string path, int cores, CancellationToken cancellation = default)
    {
        using var writer = new ContentWriter(path);
        writer.CreateAllTables();
        writer.Add("DataUpdates", ContentDatabase.ShippedDateName, ContentSchema.WriteDate(now));
        var thisMonth = new DateOnly(now.Year, now.Month, 1);
        foreach (var special in SpecialPlanner.PlanFirst(PrintedKinds.InPrint))
            IssuePrinter.Print(special, writer, cores, cancellation);
        foreach (var month in Months(thisMonth))
        {
            IReadOnlyList<IssuePlan> specials = [.. SpecialPlanner.PlanMonth(month, PrintedKinds.InPrint)];
            IssuePrinter.Print(month, writer, cores, cancellation);
            foreach (var special in specials)
                IssuePrinter.Print(special, writer, cores, cancellation);
            NoticePrinter.Print(month, specials, writer);
        }
        EventPrinter.Print(thisMonth, thisMonth.AddMonths(2).AddDays(-1), writer);
        SnippetPrinter.Print(SnippetStock.All, writer);
        PriceList.Print(writer);
        writer.Complete(ContentDatabase.SmallestFile);
    }

    private static DateOnly[] Months(DateOnly thisMonth) => [thisMonth.AddMonths(-1), thisMonth, thisMonth.AddMonths(1)];
}
