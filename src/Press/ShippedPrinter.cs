using Gridwise.Press.Composer;
using Gridwise.Press.Database;
using Gridwise.Press.Economy;
using Gridwise.Press.Events;
using Gridwise.Press.Kinds;
using Gridwise.Press.Notices;
using Gridwise.Press.Snippets;

namespace Gridwise.Press;

/// <summary>Prints the database that ships with the game: the introduction, special issues, and last, this and next month.</summary>
public static class ShippedPrinter
{
    public static void Print(DateTime now, string path, int cores, CancellationToken cancellation = default)
    {
        using var writer = new ContentWriter(path);
        writer.CreateAllTables();
        writer.Add("DataUpdates", ContentDatabase.ShippedDateName, ContentSchema.WriteDate(now));
        var thisMonth = new DateOnly(now.Year, now.Month, 1);
        foreach (var issue in Plan(thisMonth)) IssuePrinter.Print(issue, writer, cores, cancellation);
        EventPrinter.Print(thisMonth, thisMonth.AddMonths(2).AddDays(-1), writer);
        foreach (var month in Months(thisMonth)) NoticePrinter.Print(month, [.. SpecialPlanner.PlanMonth(month, PrintedKinds.InPrint)], writer);
        SnippetPrinter.Print(SnippetStock.All, writer);
        PriceList.Print(writer);
        writer.Complete(ContentDatabase.SmallestFile);
    }

    private static IEnumerable<IssuePlan> Plan(DateOnly thisMonth)
    {
        foreach (var special in SpecialPlanner.PlanFirst(PrintedKinds.InPrint)) yield return special;
        foreach (var month in Months(thisMonth))
        {
            yield return MonthPlanner.Plan(month.Year, month.Month, PrintedKinds.InPrint);
            foreach (var special in SpecialPlanner.PlanMonth(month, PrintedKinds.InPrint)) yield return special;
        }
    }

    private static DateOnly[] Months(DateOnly thisMonth) => [thisMonth.AddMonths(-1), thisMonth, thisMonth.AddMonths(1)];
}
