namespace Gridwise.Press.Words;

/// <summary>What is left of a word without its endings: one grid holds no two words of one stem.</summary>
public static class WordStem
{
    private const int Shortest = 3, ShortestRoot = 2, LongRoot = 5;

    /// <summary>Longer endings stand before those they end in.</summary>
    private static readonly string[] endings = ["NESS", "INGS", "IONS", "IES", "IED", "IER", "ING", "ION", "ERS", "ORS", "EST", "FUL", "ES", "ED", "ER", "OR", "LY", "S", "Y", "E"];

    /// <summary>Words that say nothing by themselves.</summary>
    private static readonly string[] small = ["THE", "AND", "FOR", "OUT", "OFF", "ONE", "ALL", "WITH"];

    /// <summary>Words that hardly any clue can do without.</summary>
    private static readonly string[] usual = ["YOU", "YOUR", "THAT", "THATS", "LIKE", "WHAT", "WHATS", "WHO", "WHERE", "WHEN", "HOW", "FROM", "NOT", "ITS", "CAN", "GET", "HAS", "HAVE", "HIS", "HER", "ARE", "WAS", "BUT", "INTO", "OVER", "TOO", "THIS"];

    private const string Accented = "ÀÁÂÃÄÇÈÉÊËÌÍÎÏÑÒÓÔÕÖÙÚÛÜ", Plain = "AAAAACEEEEIIIINOOOOOUUUU";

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

    /// <summary>The roots that no other answer's clue may contain, as it would give this one away. A phrase's small words don't count.</summary>
    public static IEnumerable<string> RootsOf(string answer) =>
        answer.Contains(' ') || answer.Contains('-') ? answer.Split(' ', '-').Where(static word => word.Length >= Shortest).Except(small).Except(usual).Select(RootOf) : [RootOf(answer)];

    /// <summary>The roots of a clue's words, without accents.</summary>
    public static IEnumerable<string> RootsIn(string clue)
    {
        var letters = string.Concat(clue.ToUpperInvariant().Select(static letter => char.IsAsciiLetterUpper(letter) ? letter : Accented.IndexOf(letter) is >= 0 and var place ? Plain[place] : ' '));
        return letters.Split(' ').Where(static word => word.Length >= Shortest).Select(RootOf);
    }

    /// <summary>Shorter than a stem, so that DRIED and DRYER are found with DRY.</summary>
    private static string RootOf(string word)
    {
        var ending = endings.FirstOrDefault(ending => word.Length - ending.Length >= ShortestRoot && word.EndsWith(ending, StringComparison.Ordinal)) ?? "";
        var root = word[..^ending.Length];
        // CONDITIONER is found with CONDITION.
        if (ending.Length > 0 && root.Length > LongRoot) return RootOf(root);
        while (root.Length > ShortestRoot && root[^1] is 'E' or 'I' or 'Y') root = root[..^1];
        return root.Length > Shortest && root[^1] == root[^2] ? root[..^1] : root;
    }
}
