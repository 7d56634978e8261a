/*
 * Runs one of two reports from the command line. If the first argument is "returns", it passes the
 * rest to that report and ends; otherwise it picks kinds by their signs and prints a row for each
 * size and day that can be measured. The exit code is 0 after a report and 2 after the help text.
 */
using System.Globalization;
using Gridwise.Effort;
using Gridwise.Press.Kinds;

CultureInfo.DefaultThreadCurrentCulture = CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
if (args is ["returns", ..])
{
    // Month and count are read by position, so "specials" has to come after both.
    Returns.Tell(
        args.Length > 1 ? DateOnly.ParseExact(args[1], "yyyy-MM") : new(2027, 1, 1),
        args.Length > 2 ? int.Parse(args[2]) : 24,
        args.Contains("specials"),
        Console.Out
    );
    return 0;
}
var boards = args.Length > 1 ? int.Parse(args[1]) : 60;
// No arguments select all kinds. Unknown signs are ignored, and the help appears only if nothing
// matches.
var kinds = PrintedKinds.InPrint.Where(kind => args.Length == 0 || args[0] == "all" || args[0].Split(',').Contains(kind.Facts.Sign)).ToList();
if (kinds.Count == 0)
{
    Console.WriteLine(
        $"""
        Measures how hard the puzzles of each kind are at Easy, Medium and Hard, on Mondays, Thursdays and Sundays, for two solvers.
        Also counts the puzzles that are harder at a lower difficulty than at a higher one.

          killer,armada 200    measures 200 puzzles of each size of these kinds; "all" for all kinds
          returns 2027-01 24   counts instead how often pictures, sayings, themes, grids, answers and kinds are repeated in two years of daily pages,
                               and after how long; add "specials" to include the special issues

        The kinds are {string.Join(", ", PrintedKinds.InPrint.Select(static kind => kind.Facts.Sign))}.
        """
    );
    return 2;
}
Console.WriteLine("kind      size class day         good solver: easy medium hard   E>M  M>H | patient reader: easy medium hard   E>M  M>H");
// Kinds without a riddle give null and print no row.
foreach (var kind in kinds)
foreach (var size in kind.Sizes)
foreach (var (day, demand) in new[] { ("Monday", 0.0), ("Thursday", 0.45), ("Sunday", 1.0) })
    if (Measure.Of(kind, size, demand, boards) is { } measure)
        Console.WriteLine($"{kind.Facts.Sign, -12} {size.Side, 2} {size.Class, 3}   {day, -8} {measure}");
return 0;
