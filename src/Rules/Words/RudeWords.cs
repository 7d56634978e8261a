namespace Gridwise.Rules.Words;

/// <summary>Words that no puzzle may show, not even in a row of mixed letters.</summary>
public static class RudeWords
{
    private static readonly Lazy<string[]> all = new(() =>
    {
        using var reader = new StreamReader(Resources.Open("words/rude-words.txt"));
        return reader.ReadToEnd().Split('\n', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
    });

    /// <summary>In capitals, the shortest first.</summary>
    public static IReadOnlyList<string> All => all.Value;

    /// <summary>True when one can be read anywhere in a row of letters. GRAPE fails too: ask this of mixed letters only.</summary>
    public static bool AreIn(string letters) => All.Any(word => letters.Contains(word, StringComparison.Ordinal));

    /// <summary>True for a rude word, or several of them: ask this of answers.</summary>
    public static bool Contains(string word) =>
        All.Any(rude => word.StartsWith(rude, StringComparison.Ordinal) && word[rude.Length..] is "" or "S");
}
