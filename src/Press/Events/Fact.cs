namespace Gridwise.Press.Events;

/// <summary>Surprising facts, each with a title and a question that makes curious.</summary>
/// <param name="Title">What the event is called.</param>
/// <param name="Months">The months that it is meant for, if not for all.</param>
public sealed record Fact(string Title, string Question, string Text, string? Months = null)
{
    private static readonly LaidOut<ILookup<string, Fact>> stock = new(Read);

    /// <summary>The facts of one section: "letters", "words" or "tiles".</summary>
    public static Fact[] All(string section) => [.. stock.Value[section]];

    /// <summary>One of them by its number; after the last one the first comes again.</summary>
    public static Fact Of(string section, int number)
    {
        var facts = All(section);
        return facts[number % facts.Length];
    }

    private static ILookup<string, Fact> Read()
    {
        using var stream = typeof(Fact).Assembly.GetManifestResourceStream("words/facts.txt") ?? throw new InvalidOperationException("The press was built without its facts.");
        using var reader = new StreamReader(stream);
        var facts = new List<(string Section, Fact Fact)>();
        var section = "";
        while (reader.ReadLine() is { } line)
        {
            if (line.StartsWith('#')) section = line[1..].Trim();
            else if (line.Split('|', StringSplitOptions.TrimEntries) is [var title, var question, var text, .. var months]) facts.Add((section, new(title, question, text, months.FirstOrDefault())));
        }
        return facts.ToLookup(static entry => entry.Section, static entry => entry.Fact);
    }
}
