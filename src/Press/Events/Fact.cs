namespace Gridwise.Press.Events;

/// <summary>Surprising facts, each with a title and a question that makes curious.</summary>
/// <param name="Title">What the event is called.</param>
public sealed record Fact(string Title, string Question, string Text)
{
    private static readonly Lazy<ILookup<string, Fact>> stock = new(Read);

    /// <summary>The facts of one section: "letters", "words" or "tiles".</summary>
    public static Fact Of(string section, int turn)
    {
        var facts = stock.Value[section].ToArray();
        return facts[turn % facts.Length];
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
            else if (line.Split('|', StringSplitOptions.TrimEntries) is [var title, var question, var text]) facts.Add((section, new(title, question, text)));
        }
        return facts.ToLookup(static entry => entry.Section, static entry => entry.Fact);
    }
}
