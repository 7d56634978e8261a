namespace Gridwise.Press.Words;

/// <summary>What is left of a word without its endings: one grid holds no two words of one stem.</summary>
public static class WordStem
{
    private const int Shortest = 3;

    /// <summary>Longer endings stand before those they end in.</summary>
    private static readonly string[] endings = ["NESS", "INGS", "IONS", "IES", "IED", "IER", "ING", "ION", "ERS", "ORS", "EST", "FUL", "ES", "ED", "ER", "OR", "LY", "S", "Y", "E"];

    /// <summary>Words that say nothing by themselves.</summary>
    private static readonly string[] small = ["THE", "AND", "FOR", "OUT", "OFF", "ONE", "ALL", "WITH"];

    public static string Of(string word)
    {
        var ending = endings.FirstOrDefault(ending => word.Length - ending.Length >= Shortest && word.EndsWith(ending, StringComparison.Ordinal));
        if (ending is null) return word;
        var stem = word[..^ending.Length];
        // RUNNER is RUN, and DANCED is DANC, as DANCE is.
        return stem.Length > Shortest && stem[^1] == stem[^2] ? stem[..^1] : stem;
    }

    /// <summary>The stems of all words of an answer that mean something.</summary>
    public static IEnumerable<string> OfAll(string text) =>
        text.Split(' ', '-').Where(word => word.Length >= Shortest && !small.Contains(word)).Select(Of);
}
