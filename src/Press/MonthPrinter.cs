using Gridwise.Press.Composer;
using Gridwise.Press.Database;
using Gridwise.Press.Kinds;

namespace Gridwise.Press;

/// <summary>Prints the issue of one month into a content database of its own, ready to be merged.</summary>
public static class MonthPrinter
{
    /// <summary>The same month always gives the same issue. The file appears only once it is whole.</summary>
    /// <param name="cores">How many cores may be used.</param>
    public static void Print(int year, int month, string path, int cores, CancellationToken cancellation = default)
    {
        using var writer = new ContentWriter(path);
        IssuePrinter.Print(MonthPlanner.Plan(year, month, PrintedKinds.All), writer, cover: null, cores, cancellation);
        writer.Complete();
    }
}
