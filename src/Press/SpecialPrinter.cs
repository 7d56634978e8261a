using Gridwise.Press.Composer;
using Gridwise.Press.Database;
using Gridwise.Press.Kinds;

namespace Gridwise.Press;

/// <summary>Prints a special issue into a content database of its own, ready to be published.</summary>
public static class SpecialPrinter
{
    /// <summary>False when no shelf has an issue of this number.</summary>
    public static bool Print(int number, string path, int cores, CancellationToken cancellation = default)
    {
        if (Shelf.Find(number) is not var (shelf, place) || !SpecialPlanner.IsInPrint(shelf, PrintedKinds.InPrint)) return false;
        using var writer = new ContentWriter(path);
        IssuePrinter.Print(SpecialPlanner.Plan(shelf, place, PrintedKinds.InPrint), writer, cores, cancellation);
        writer.Complete();
        return true;
    }
}
