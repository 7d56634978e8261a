using System.Globalization;
using Gridwise.Rules;

namespace Gridwise.Press.Snippets;

/// <summary>All snippets we have, and which of them belongs to which day.</summary>
public static class SnippetStock
{
    private const char LineEnd = '\r';
    private const int IdsPerType = 10_000;

    /// <summary>What the days of the week bring, Monday first.</summary>
    private static readonly SnippetType[] week =
        [SnippetType.Anagram, SnippetType.WordOfTheDay, SnippetType.Question, SnippetType.Riddle, SnippetType.MissingLetters, SnippetType.NumericalSequence, SnippetType.WonderfulWords];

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
    ];

    private static readonly Dictionary<int, Snippet> byId = All.ToDictionary(snippet => snippet.Id);
    private static readonly ILookup<SnippetType, Snippet> byType = All.ToLookup(snippet => snippet.Type);

    /// <summary>What happened on that day, if we know of anything; else the next snippet of the weekday's type.</summary>
    public static Snippet For(DateOnly date)
    {
        if (byId.TryGetValue(Id(SnippetType.OnThisDay, date.Month * 100 + date.Day), out var anniversary)) return anniversary;
        var choice = byType[week[((int)date.DayOfWeek + 6) % 7]].ToArray();
        return choice[date.DayNumber / 7 % choice.Length];
    }

    private static int Id(SnippetType type, int number) => (int)type * IdsPerType + number;

    private static IEnumerable<Snippet> Read(string name, SnippetType type, int fields)
    {
        using var stream = typeof(SnippetStock).Assembly.GetManifestResourceStream($"snippets/{name}.txt") ?? throw new InvalidOperationException($"The press was built without {name}.");
        using var reader = new StreamReader(stream);
        while (reader.ReadLine() is { } line)
        {
            var parts = line.Split('|', StringSplitOptions.TrimEntries);
            if (parts.Length != fields + 1) throw new FormatException($"{name}: \"{line}\" needs {fields} fields after its number.");
            yield return Make(Id(type, int.Parse(parts[0], CultureInfo.InvariantCulture)), type, parts);
        }
    }

    private static Snippet Make(int id, SnippetType type, string[] parts) => type switch
    {
        SnippetType.Question or SnippetType.NumericalSequence => new(id, type, parts[1], Answers(id, parts[2], parts[3].Split(';', StringSplitOptions.TrimEntries), parts[4])),
        SnippetType.MissingLetters => new(id, type, parts[1], parts[2] + LineEnd + parts[3]),
        SnippetType.OnThisDay => new(id, type, parts[2], null),
        SnippetType.WonderfulWords => new(id, type, parts[1], null),
        _ => new(id, type, parts[1], parts[2]),
    };

    private static string Answers(int id, string right, string[] wrong, string reason)
    {
        string[] lines = [reason.Length > 0 ? $"={right};{reason}" : $"={right}", .. wrong];
        new SeededRandom(id).Mix<string>(lines);
        return string.Join(LineEnd, lines);
    }
}
