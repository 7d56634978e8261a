using System.Diagnostics;
using System.Globalization;
using Gridwise.Press.Composer;
using Gridwise.Press.Database;

namespace Gridwise.Press;

/// <summary>The command that prints content databases.</summary>
public static class PrintCommand
{
    public const string Usage = """
        print month YEAR-MONTH --out FILE [--cores N]   prints one month's issue
        print special NUMBER --out FILE [--cores N]     prints a special issue. 92 is the second one about Sudoku, which is
                                                        the kind with the number 9, and 1910 is the tenth
        print shipped --out FILE [--cores N]            prints the database that comes with the game; add
                                                        --day 2026-12-24 for the one of another day
        print kept YEAR-MONTH --out FILE                saves a month's issue as it is printed now. Later versions of the press
                                                        copy it from assets/issues
        """;

    public static void Run(CommandArguments arguments, TextWriter notes)
    {
        var path = arguments.Text("out") is { Length: > 0 } text ? text : throw new CommandException("Name the file to print: --out FILE.");
        var cores = arguments.Number("cores", Environment.ProcessorCount);
        if (cores < 1)
            throw new CommandException("--cores must be at least 1.");
        var watch = Stopwatch.StartNew();
        switch (arguments.Words)
        {
            case ["month", var name]:
                var month = Month(name);
                MonthPrinter.Print(month.Year, month.Month, path, cores);
                break;
            case ["kept", var name]:
                Keep(Month(name), path, cores);
                break;
            case ["special", var name]:
                if (!int.TryParse(name, NumberStyles.None, CultureInfo.InvariantCulture, out var number) || !SpecialPrinter.Print(number, path, cores))
                    throw new CommandException($"There is no special issue {name}.");
                break;
            case ["shipped"]:
                var now = DateTime.Now;
                if (
                    arguments.Text("day") is { Length: > 0 } day
                    && !DateTime.TryParseExact(day, "yyyy-MM-dd", CultureInfo.InvariantCulture, DateTimeStyles.None, out now)
                )
                    throw new CommandException($"\"{day}\" is no day; write it like 2026-12-24.");
                ShippedPrinter.Print(now, path, cores);
                break;
            default:
                throw new CommandException(Usage);
        }
        notes.WriteLine(FormattableString.Invariant($"Printed {path} in {watch.Elapsed.TotalSeconds:0.0} s."));
    }

    private static DateOnly Month(string name) =>
        DateOnly.TryParseExact(name, "yyyy-MM", CultureInfo.InvariantCulture, DateTimeStyles.None, out var month)
            ? month
            : throw new CommandException($"\"{name}\" is no month; write it like 2027-03.");

    private static void Keep(DateOnly month, string path, int cores)
    {
        var printed = $"{path}.db";
        MonthPrinter.Print(month.Year, month.Month, printed, cores);
        using (var database = ContentDatabase.Open(printed, readOnly: true))
        using (var file = File.Create(path))
            PublishedMonth.Take(month, database).Write(file);
        File.Delete(printed);
    }
}
