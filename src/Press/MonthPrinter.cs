using Gridwise.Press.Composer;
using Gridwise.Press.Database;
using Gridwise.Press.Events;
using Gridwise.Press.Kinds;
using Gridwise.Press.Notices;
using Gridwise.Press.Snippets;

namespace Gridwise.Press;

/// <summary>Prints a month's issue, and the special issues published with it, into a new content database for merging.</summary>
public static class MonthPrinter
{
    /// <summary>Prints the file, which only appears when it is complete. The result for a month is always the same.</summary>
    /// <param name="cores">The maximum number of cores to use.</param>
    public static void Print(int year, int month, string path, int cores, CancellationToken cancellation = default)
    {
        using var writer = new ContentWriter(path);
        var first = new DateOnly(year, month, 1);
        IssuePrinter.Print(first, writer, cores, cancellation);
        IReadOnlyList<IssuePlan> specials = [.. SpecialPlanner.PlanMonth(first, PrintedKinds.InPrint)];
        foreach (var special in specials)
            IssuePrinter.Print(special, writer, cores, cancellation);
        NoticePrinter.Print(first, specials, writer);
        EventPrinter.Print(first, first.AddMonths(1).AddDays(-1), writer);
        SnippetPrinter.Print(Enumerable.Range(0, DateTime.DaysInMonth(year, month)).Select(day => SnippetStock.For(first.AddDays(day))).Distinct(), writer);
        writer.Complete();
    }
}
