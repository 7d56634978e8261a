using System.Collections.Concurrent;
using System.Globalization;
using Gridwise.Press;

namespace Gridwise.Year;

/// <summary>Prints the coming months once for all computers, since each would print the same.</summary>
internal sealed class PrintedMonths : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("gridwise-year-").FullName;
    private readonly ConcurrentDictionary<string, Lazy<string>> printed = [];

    public void Dispose() => Directory.Delete(folder, true);

    /// <summary>Copies the month after this day to where a computer keeps its printed months.</summary>
    public void Deliver(DateTime day, string computer)
    {
        var month = day.AddMonths(1);
        var name = month.ToString("yyyyMM", CultureInfo.InvariantCulture) + ".db";
        var file = Path.Combine(Directory.CreateDirectory(Path.Combine(computer, "printed")).FullName, name);
        if (!File.Exists(file))
            File.Copy(printed.GetOrAdd(name, _ => new Lazy<string>(() => Print(month, name))).Value, file);
    }

    private string Print(DateTime month, string name)
    {
        var file = Path.Combine(folder, name);
        MonthPrinter.Print(month.Year, month.Month, file, Environment.ProcessorCount);
        return file;
    }
}
