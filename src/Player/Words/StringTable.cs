using System.Globalization;
using System.Text.Json;

namespace Gridwise.Player.Words;

/// <summary>Provides the game's texts by name: "menu_help" is the text "help" in menu.json.
/// If a text is missing, its name is shown in square brackets.</summary>
public static class StringTable
{
    /// <summary>The file with the texts that all kinds of puzzle share.</summary>
    private const string AllKinds = "Puzzle";

    private static readonly WorldLocal<Dictionary<string, string>> Words = new(static () => Read(World.Current.Localisation.Folders("texts")));

    /// <summary>The English texts, used if a translation has a mistake.</summary>
    private static readonly WorldLocal<Dictionary<string, string>> English = new(static () => Read(World.Current.Localisation.Folders("texts").TakeLast(1)));

    private static readonly WorldLocal<IReadOnlyList<KeyValuePair<string, string>>> Sorted = new(static () =>
        [.. Words.Value.OrderBy(static words => words.Key, StringComparer.Ordinal)]
    );

    private static readonly WorldLocal<DateTimeFormatInfo> Names = new(ReadNames);

    /// <summary>The names of months and days, for dates that the player reads.</summary>
    public static DateTimeFormatInfo Dates => Names.Value;

    /// <summary>Writes a date with a month and a day in the order of the player's language.</summary>
    /// <param name="pattern">The pattern in the English order, as in "ddd, MMM d, yyyy".</param>
    public static string Date(DateTime date, string pattern)
    {
        foreach (var (month, day) in (ReadOnlySpan<(string, string)>)[("MMMM", "dd"), ("MMMM", "d"), ("MMM", "dd"), ("MMM", "d")])
        {
            var english = $"{month} {day}";
            if (!pattern.Contains(english, StringComparison.Ordinal))
                continue;
            pattern = pattern
                .Replace($"{english}, yyyy", Order("date_order.year", month, day, "yyyy"), StringComparison.Ordinal)
                .Replace(english, Order("date_order", month, day), StringComparison.Ordinal);
            break;
        }
        return date.ToString(pattern, Dates);

        // The words between the parts aren't a part of the pattern, so they are in quotes.
        static string Order(string id, params string[] parts) => $"\"{Get(id, [.. parts.Select(static part => $"\"{part}\"")])}\"";
    }

    /// <summary>Returns a text, with its placeholders {0}, {1} and so on replaced.</summary>
    public static string Get(string id, params object[] args)
    {
        if (FindString(id) is { } words)
            return args.Length == 0 ? words : Fill(id, words, args) ?? Fill(id, English.Value.GetValueOrDefault(id, ""), args) ?? Placeholder(id, args);
        World.Current.Log.Error($"There are no words for \"{id}\".");
        return Placeholder(id, args);
    }

    /// <summary>Replaces the placeholders. Null if the text has one without an argument.</summary>
    private static string? Fill(string id, string words, object[] args)
    {
        try
        {
            return string.Format(CultureInfo.InvariantCulture, words, args);
        }
        catch (FormatException)
        {
            World.Current.Log.WarnOnce($"The words \"{id}\" have a wrong place: {words}");
            return null;
        }
    }

    /// <summary>Returns a text with an amount in place of {0}. The singular has the same name with ".one" added.</summary>
    public static string Count(string id, int amount) => Get(amount == 1 ? id + ".one" : id, Numbers.Grouped(amount));

    /// <summary>Returns a kind's own text, or else the one that all kinds share.</summary>
    public static string Of(PuzzleType kind, string name, params object[] args)
    {
        var own = $"{Kinds.CountsAs(kind)}_{name}";
        return Get(FindString(own) is null ? $"{AllKinds}_{name}" : own, args);
    }

    public static string Of(PuzzleDifficulty difficulty) => Get($"button_{difficulty.ToString().ToLowerInvariant()}");

    /// <summary>Returns a text with its placeholders, or null if it is missing.</summary>
    public static string? FindString(string id) => Words.Value.GetValueOrDefault(id);

    /// <summary>All texts, sorted by name.</summary>
    public static IReadOnlyList<KeyValuePair<string, string>> All => Sorted.Value;

    /// <summary>The text to show if one is missing: its name and the arguments, each in square brackets.</summary>
    public static string Placeholder(string id, params object[] args) =>
        string.Join(' ', args.Prepend(id).Select(static part => string.Create(CultureInfo.InvariantCulture, $"[{part}]")));

    private static DateTimeFormatInfo ReadNames()
    {
        var dates = (DateTimeFormatInfo)DateTimeFormatInfo.InvariantInfo.Clone();
        // .NET expects 13 months, as some calendars have that many.
        dates.MonthNames = dates.MonthGenitiveNames = [.. List("date_months", dates.MonthNames.AsSpan(0, 12)), ""];
        dates.AbbreviatedMonthNames = dates.AbbreviatedMonthGenitiveNames = [.. List("date_months.short", dates.AbbreviatedMonthNames.AsSpan(0, 12)), ""];
        dates.DayNames = List("date_days", dates.DayNames);
        dates.AbbreviatedDayNames = List("date_days.short", dates.AbbreviatedDayNames);
        return dates;

        static string[] List(string id, ReadOnlySpan<string> otherwise) =>
            FindString(id)?.Split(' ') is { } names && names.Length == otherwise.Length ? names : otherwise.ToArray();
    }

    private static Dictionary<string, string> Read(IEnumerable<string> folders)
    {
        var found = new Dictionary<string, string>(StringComparer.Ordinal);
        World.Current.Guard("Reading the game's words", () =>
        {
            // The first folder is that of the player's language. Texts that are missing there are English.
            foreach (var file in folders.SelectMany(static folder => Directory.EnumerateFiles(folder, "*.json", SearchOption.AllDirectories)))
                World.Current.Guard(file, () => ReadFile(file, found));
        });
        return found;
    }

    private static void ReadFile(string file, Dictionary<string, string> found)
    {
        using var text = JsonDocument.Parse(File.ReadAllText(file));
        var area = Path.GetFileNameWithoutExtension(file);
        // Ignore empty texts, which haven't been translated yet.
        foreach (var entry in text.RootElement.EnumerateObject())
            if (entry.Value.GetString() is { Length: > 0 } words)
                found.TryAdd($"{area}_{entry.Name}", words);
    }
}
