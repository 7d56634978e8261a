using Gridwise.Press.Composer;
using Gridwise.Press.Database;
using Gridwise.Press.Events;
using Gridwise.Press.Kinds;
using Gridwise.Press.Notices;
using Gridwise.Press.Snippets;

namespace Gridwise.Press;

/// <summary>Prints the issue of one month, and the special issues that come with it, into a content database of its own, ready to be merged.</summary>
public static class MonthPrinter
{
    /// <summary>The same month always gives the same issue. The file appears only once it is whole.</summary>
    /// <param name="cores">How many cores may be used.</param>
    public static void Print(int year, int month, string path, int cores, CancellationToken cancellation = default)
    {
        using var writer = new ContentWriter(path);
        var first = new DateOnly(year, month, 1);
        IssuePrinter.Print(first, writer, cores, cancellation);
        IReadOnlyList<IssuePlan> specials = [.. SpecialPlanner.PlanMonth(first, PrintedKinds.InPrint)];
        foreach (var special in specials) IssuePrinter.Print(special, writer, cores, cancellation);
        NoticePrinter.Print(first, specials, writer);
        EventPrinter.Print(first, first.AddMonths(1).AddDays(-1), writer);
        SnippetPrinter.Print(Enumerable.Range(0, DateTime.DaysInMonth(year, month)).Select(day => SnippetStock.For(first.AddDays(day))).Distinct(), writer);
        writer.Complete();
    }
}
