using Gridwise.Press.Composer;
using Gridwise.Press.Database;
using Gridwise.Press.Kinds;

namespace Gridwise.Press;

/// <summary>Prints a special issue into a new content database for publishing.</summary>
public static class SpecialPrinter
{
    /// <summary>Returns false if there is no issue with this number.</summary>
    public static bool Print(int number, string path, int cores, CancellationToken cancellation = default)
    {
        if (Shelf.Find(number) is not var (shelf, place) || !SpecialPlanner.IsInPrint(shelf, PrintedKinds.InPrint))
            return false;
        using var writer = new ContentWriter(path);
        IssuePrinter.Print(SpecialPlanner.Plan(shelf, place, PrintedKinds.InPrint), writer, cores, cancellation);
        writer.Complete();
        return true;
    }
}
