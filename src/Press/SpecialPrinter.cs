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
        var (shelf, place) = (Shelf.All.Append(Shelf.Mixed).FirstOrDefault(shelf => shelf.Number == number / 10), number % 10);
        if (shelf is null || place == 0 || (shelf != Shelf.Mixed && !PrintedKinds.InPrint.Any(kind => kind.Type == shelf.Type && shelf.SizesOf(kind).Count > 0))) return false;
        using var writer = new ContentWriter(path);
        IssuePrinter.Print(SpecialPlanner.Plan(shelf, place, PrintedKinds.InPrint), writer, cores, cancellation);
        writer.Complete();
        return true;
    }
}
