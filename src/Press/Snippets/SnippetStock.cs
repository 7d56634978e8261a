/*
 * Reads lists of snippets from the assembly's resources once, during static initialization, and
 * derives the snippet for a date from its day number alone. Read splits each line and Make turns
 * the parts into a snippet. Both indexes are built from All and must stay below it, as static
 * initializers run from top to bottom. A missing list or a malformed line makes the whole class
 * unusable.
 */
using System.Globalization;
using Gridwise.Rules;

namespace Gridwise.Press.Snippets;

/// <summary>All snippets, and the selection for each day.</summary>
public static class SnippetStock
{
    private const char LineEnd = '\r';
    /// <summary>
    /// Keeps the ids of different types apart: number 12 of type 4 becomes 40012. A number of
    /// 10,000 or more would reach into the next type's range.
    /// </summary>
    private const int IdsPerType = 10_000;
    private const string Retired = "retired";

    /// <summary>The types in the order in which they are used, so that a week has seven different ones.</summary>
    private static readonly SnippetType[] turns =
    [
        SnippetType.Anagram,
        SnippetType.Question,
        SnippetType.WordOfTheDay,
        SnippetType.Dingbat,
        SnippetType.NumericalSequence,
        SnippetType.OnThisDay,
        SnippetType.Riddle,
        SnippetType.MissingLetters,
        SnippetType.WonderfulWords,
    ];

    public static IReadOnlyList<Snippet> All { get; } =
    [
        .. Read("anagrams", SnippetType.Anagram, 2),
        .. Read("words", SnippetType.WordOfTheDay, 2),
        .. Read("riddles", SnippetType.Riddle, 2),
        .. Read("sequences", SnippetType.NumericalSequence, 4),
        .. Read("questions", SnippetType.Question, 4),
        .. Read("on-this-day", SnippetType.OnThisDay, 2),
        .. Read("missing-letters", SnippetType.MissingLetters, 3),
        .. Read("word-notes", SnippetType.WonderfulWords, 1),
        .. Read("picture-riddles", SnippetType.Dingbat, 1),
    ];

    /// <summary>
    /// A number used twice in a list makes this throw.
    /// </summary>
    private static readonly Dictionary<int, Snippet> byId = All.ToDictionary(snippet => snippet.Id);
    private static readonly ILookup<SnippetType, Snippet> byType = All.Where(static snippet => !snippet.IsRetired).ToLookup(snippet => snippet.Type);

    /// <summary>The snippet for a date. Within a type, all are used before any is repeated.</summary>
    public static Snippet For(DateOnly date)
    {
        var type = turns[date.DayNumber % turns.Length];
        // Entries of this type are numbered by month and day, so 25 December has the id 71225. A
        // day without an entry gets one by rotation below.
        if (type == SnippetType.OnThisDay && byId.TryGetValue(Id(type, date.Month * 100 + date.Day), out var anniversary))
            return anniversary;
        var choice = byType[type].ToArray();
        // The quotient grows by one each time the type's turn returns, which steps through the
        // list. Day 739,000 has turn 1 and quotient 82,111, so of 100 questions it gets the one at
        // index 11. Changing the number of snippets in use shifts the choice for other dates.
        return choice[date.DayNumber / turns.Length % choice.Length];
    }

    public static byte[] ReadPicture(string name)
    {
        using var stream = Open(name);
        using var bytes = new MemoryStream();
        stream.CopyTo(bytes);
        return bytes.ToArray();
    }

    private static Stream Open(string name) =>
        typeof(SnippetStock).Assembly.GetManifestResourceStream($"snippets/{name}")
        ?? throw new InvalidOperationException($"The press was built without {name}.");

    private static int Id(SnippetType type, int number) => (int)type * IdsPerType + number;

    private static IEnumerable<Snippet> Read(string name, SnippetType type, int fields)
    {
        using var stream = Open($"{name}.txt");
        using var reader = new StreamReader(stream);
        while (reader.ReadLine() is { } line)
        {
            var parts = line.Split('|', StringSplitOptions.TrimEntries);
            // With two fields, a line has three parts, or four if the last is "retired". Any other
            // count is rejected, even that of a blank line.
            var isRetired = parts.Length == fields + 2 && parts[^1] == Retired;
            if (!isRetired && parts.Length != fields + 1)
                throw new FormatException($"{name}: \"{line}\" needs {fields} fields after its number.");
            yield return Make(Id(type, int.Parse(parts[0], CultureInfo.InvariantCulture)), type, parts) with
            {
                IsRetired = isRetired,
            };
        }
    }

    private static Snippet Make(int id, SnippetType type, string[] parts) =>
        type switch
        {
            SnippetType.Question or SnippetType.NumericalSequence => new(
                id,
                type,
                parts[1],
                Answers(id, parts[2], parts[3].Split(';', StringSplitOptions.TrimEntries), parts[4])
            ),
            SnippetType.MissingLetters => new(id, type, parts[1], parts[2] + LineEnd + parts[3]),
            SnippetType.OnThisDay => new(id, type, parts[2], null),
            SnippetType.WonderfulWords => new(id, type, parts[1], null),
            SnippetType.Dingbat => new(id, type, "What does the picture say?", parts[1]) { Picture = $"{parts[0]}.png" },
            _ => new(id, type, parts[1], parts[2]),
        };

    /// <summary>
    /// Puts the right answer, marked with "=" and followed by its reason if there is one, among the
    /// wrong ones. The id is the seed, so the order doesn't depend on the date or on other
    /// snippets.
    /// </summary>
    private static string Answers(int id, string right, string[] wrong, string reason)
    {
        string[] lines = [reason.Length > 0 ? $"={right};{reason}" : $"={right}", .. wrong];
        new SeededRandom(id).Mix<string>(lines);
        return string.Join(LineEnd, lines);
    }
}
