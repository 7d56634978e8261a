namespace Gridwise.Press.Events;

/// <summary>A surprising fact, with a title and a question that makes the player curious.</summary>
/// <param name="Title">The title of the event.</param>
/// <param name="Months">The months in which it may be used; null for all.</param>
public sealed record Fact(string Title, string Question, string Text, string? Months = null)
{
    private static readonly CachedData<ILookup<string, Fact>> stock = new(Read);

    /// <summary>All facts in one section: "letters", "words" or "tiles".</summary>
    public static Fact[] All(string section) => [.. stock.Value[section]];

    /// <summary>The fact with this number. After the last one, they start again.</summary>
    public static Fact Of(string section, int number)
    {
        var facts = All(section);
        return facts[number % facts.Length];
    }

    private static ILookup<string, Fact> Read()
    {
        using var stream = typeof(Fact).Assembly.GetManifestResourceStream("words/facts.txt")
            ?? throw new InvalidOperationException("The press was built without its facts.");
        using var reader = new StreamReader(stream);
        var facts = new List<(string Section, Fact Fact)>();
        var section = "";
        while (reader.ReadLine() is { } line)
        {
            if (line.StartsWith('#'))
                section = line[1..].Trim();
            else if (line.Split('|', StringSplitOptions.TrimEntries) is [var title, var question, var text, .. var months])
                facts.Add((section, new(title, question, text, months.FirstOrDefault())));
        }
        return facts.ToLookup(static entry => entry.Section, static entry => entry.Fact);
    }
}
