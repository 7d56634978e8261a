using System.Buffers;

namespace Gridwise.Rules.Words;

/// <summary>Words that no puzzle may show, not even in a row of mixed letters.</summary>
public static class RudeWords
{
    private const int Short = 256;

    private static readonly Lazy<string[]> all = new(() =>
    {
        using var reader = new StreamReader(Resources.Open("words/rude-words.txt"));
        return reader.ReadToEnd().Split('\n', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
    });

    private static readonly Lazy<string[]> amongLetters = new(() => [.. all.Value, "NIG"]);

    private static readonly Lazy<SearchValues<string>> any = new(() => SearchValues.Create(all.Value, StringComparison.Ordinal)), anyAmongLetters = new(() => SearchValues.Create(amongLetters.Value, StringComparison.Ordinal));

    /// <summary>In capitals, the shortest first.</summary>
    public static IReadOnlyList<string> All => all.Value;

    /// <summary>The same with what hurts only where letters lie about: NIGHT may hold it.</summary>
    public static IReadOnlyList<string> AmongLetters => amongLetters.Value;

    /// <summary>True when one can be read anywhere in a row of letters. GRAPE fails too: ask this of mixed letters only.</summary>
    public static bool AreIn(ReadOnlySpan<char> letters) => letters.ContainsAny(any.Value);

    /// <summary>The same for letters that lie about.</summary>
    public static bool AreAmong(ReadOnlySpan<char> letters) => letters.ContainsAny(anyAmongLetters.Value);

    /// <summary>The same for letters that lie about, and can be read from either end.</summary>
    public static bool AreInEither(ReadOnlySpan<char> letters)
    {
        if (AreAmong(letters)) return true;
        Span<char> back = letters.Length <= Short ? stackalloc char[letters.Length] : new char[letters.Length];
        letters.CopyTo(back);
        back.Reverse();
        return AreAmong(back);
    }

    /// <summary>True when one can be read anywhere in a word from its end, as an eye does that searches for words. What reads the same both ways doesn't count: TITAN has it anyhow.</summary>
    public static bool AreBackwardsIn(string word)
    {
        var back = string.Concat(word.Reverse());
        return All.Any(rude => back.Contains(rude, StringComparison.Ordinal) && !word.Contains(rude, StringComparison.Ordinal));
    }

    /// <summary>True for a rude word, or several of them: ask this of answers.</summary>
    public static bool Contains(string word) =>
        All.Any(rude => word.StartsWith(rude, StringComparison.Ordinal) && word[rude.Length..] is "" or "S");
}
