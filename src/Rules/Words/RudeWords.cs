using System.Buffers;

namespace Gridwise.Rules.Words;

/// <summary>Words that must not appear in a puzzle, not even by chance among random letters.</summary>
public static class RudeWords
{
    private const int Short = 256;

    private static readonly Lazy<string[]> all = new(() =>
    {
        using var reader = new StreamReader(Resources.Open("words/rude-words.txt"));
        return reader.ReadToEnd().Split('\n', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
    });

    private static readonly Lazy<string[]> amongLetters = new(() => [.. all.Value, "NIG"]);

    private static readonly Lazy<SearchValues<string>> any = new(() => SearchValues.Create(all.Value, StringComparison.Ordinal));
    private static readonly Lazy<SearchValues<string>> anyAmongLetters = new(() => SearchValues.Create(amongLetters.Value, StringComparison.Ordinal));

    /// <summary>The words in capitals, the shortest first.</summary>
    public static IReadOnlyList<string> All => all.Value;

    /// <summary>A longer list for random letters only. Its additional words may be part of normal ones, such as NIGHT.</summary>
    public static IReadOnlyList<string> AmongLetters => amongLetters.Value;

    /// <summary>Whether a sequence of letters contains a rude word. Only use it for random letters, as it also rejects words such as GRAPE.</summary>
    public static bool AreIn(ReadOnlySpan<char> letters) => letters.ContainsAny(any.Value);

    /// <summary>Like <see cref="AreIn"/>, with the longer list for random letters.</summary>
    public static bool AreAmong(ReadOnlySpan<char> letters) => letters.ContainsAny(anyAmongLetters.Value);

    /// <summary>Like <see cref="AreAmong"/>, but reads the letters in both directions.</summary>
    public static bool AreInEither(ReadOnlySpan<char> letters)
    {
        if (AreAmong(letters))
            return true;
        Span<char> back = letters.Length <= Short ? stackalloc char[letters.Length] : new char[letters.Length];
        letters.CopyTo(back);
        back.Reverse();
        return AreAmong(back);
    }

    /// <summary>Whether a word contains a rude one when read backwards, as players do in a word search.
    /// Ignores rude words that can also be read forwards, such as in TITAN, as those can't be avoided.</summary>
    public static bool AreBackwardsIn(string word)
    {
        var back = string.Concat(word.Reverse());
        return All.Any(rude => back.Contains(rude, StringComparison.Ordinal) && !word.Contains(rude, StringComparison.Ordinal));
    }

    /// <summary>Whether an answer is a rude word, or the plural of one.</summary>
    public static bool Contains(string word) => All.Any(rude => word.StartsWith(rude, StringComparison.Ordinal) && word[rude.Length..] is "" or "S");
}
