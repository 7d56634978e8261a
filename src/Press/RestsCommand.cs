using System.Globalization;
using Gridwise.Press.Composer;
using Gridwise.Press.Reading;

namespace Gridwise.Press;

/// <summary>Tells how soon a regular reader meets the same again.</summary>
public static class RestsCommand
{
    public const string Usage =
        """
        rests [--from YEAR-MONTH] [--days 400] [--list] reads the magazine day by day and tells, by kind, how soon long answers,
                                                        clues, themes and pictures return; --list names the hastiest
        """;

    /// <summary>After so many days nobody minds: answers, clues, themes, pictures.</summary>
    private static readonly int[] longEnough = [60, 180, 180, 180];

    private const int Listed = 40;

    public static void Run(CommandArguments arguments, TextWriter output)
    {
        var from = MonthPlanner.FirstPublished;
        if (arguments.Text("from") is { } name && !DateOnly.TryParseExact(name, "yyyy-MM", CultureInfo.InvariantCulture, DateTimeStyles.None, out from)) throw new CommandException($"\"{name}\" is no month; write it like 2027-03.");
        var days = arguments.Number("days", 400);
        if (days < 1) throw new CommandException("--days must be at least 1.");

        var shown = RegularReader.Read(from, from.AddDays(days - 1));
        output.WriteLine("Shortest rest in days (how many of all return sooner than after 60 days, clues, themes and pictures 180)");
        Tell("daily pages alone", [.. shown.Where(static showing => !showing.IsSpecial)], output);
        var returns = Tell("with special issues", shown, output);
        if (!arguments.Has("list")) return;
        foreach (var (showing, rest) in returns.OrderBy(static one => one.Days).Take(Listed)) output.WriteLine($"{rest,4} {showing.Day:yyyy-MM-dd} {showing.Kind}{(showing.IsSpecial ? " special" : "")}: {showing.Name}");
    }

    private static List<(Showing Showing, int Days)> Tell(string head, IReadOnlyList<Showing> shown, TextWriter output)
    {
        var things = Enum.GetValues<ShownThing>();
        var rests = RegularReader.Rests(shown);
        output.WriteLine();
        output.WriteLine($"{head,-22}{string.Concat(things.Select(static thing => $"{thing,20}"))}");
        foreach (var kind in rests.GroupBy(static one => one.Showing.Kind).OrderBy(static kind => kind.Key, StringComparer.Ordinal)) Write(kind.Key, [.. kind]);
        Write("all", rests);
        return rests;

        void Write(string kind, IReadOnlyList<(Showing Showing, int Days)> ofKind) => output.WriteLine($"{kind,-22}{string.Concat(things.Select(thing => $"{Text(thing, [.. ofKind.Where(one => one.Showing.Thing == thing)]),20}"))}");
    }

    private static string Text(ShownThing thing, IReadOnlyList<(Showing Showing, int Days)> shown)
    {
        if (shown.Count == 0) return "";
        var shortest = shown.Min(static one => one.Days);
        var hasty = shown.Count(one => one.Days < longEnough[(int)thing]);
        return shortest == int.MaxValue ? $"never (0/{shown.Count})" : $"{shortest} ({hasty}/{shown.Count})";
    }
}
