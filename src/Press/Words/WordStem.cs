namespace Gridwise.Press.Words;

/// <summary>Removes the endings of words, to find related ones. A grid never has two words with the same stem.</summary>
public static class WordStem
{
    private const int Shortest = 3;
    private const int ShortestRoot = 2;
    private const int LongRoot = 5;

    /// <summary>The endings. Longer ones come before those with which they end.</summary>
    private static readonly string[] endings =
    [
        "NESS",
        "INGS",
        "IONS",
        "IES",
        "IED",
        "IER",
        "ING",
        "ION",
        "ERS",
        "ORS",
        "EST",
        "FUL",
        "ES",
        "ED",
        "ER",
        "OR",
        "LY",
        "S",
        "Y",
        "E",
    ];

    /// <summary>Words without a meaning of their own.</summary>
    private static readonly string[] small = ["THE", "AND", "FOR", "OUT", "OFF", "ONE", "ALL", "WITH"];

    /// <summary>Common words that many clues need.</summary>
    private static readonly string[] usual =
    [
        "YOU",
        "YOUR",
        "THAT",
        "THATS",
        "LIKE",
        "WHAT",
        "WHATS",
        "WHO",
        "WHERE",
        "WHEN",
        "HOW",
        "FROM",
        "NOT",
        "ITS",
        "CAN",
        "GET",
        "HAS",
        "HAVE",
        "HIS",
        "HER",
        "ARE",
        "WAS",
        "BUT",
        "INTO",
        "OVER",
        "TOO",
        "THIS",
    ];

    private const string Accented = "ÀÁÂÃÄÇÈÉÊËÌÍÎÏÑÒÓÔÕÖÙÚÛÜ";
    private const string Plain = "AAAAACEEEEIIIINOOOOOUUUU";

    public static string Of(string word)
    {
        var ending = endings.FirstOrDefault(ending => word.Length - ending.Length >= Shortest && word.EndsWith(ending, StringComparison.Ordinal));
        if (ending is null)
            return word;
        var stem = word[..^ending.Length];
        // RUNNER becomes RUN. DANCED becomes DANC, the same as DANCE.
        return stem.Length > Shortest && stem[^1] == stem[^2] ? stem[..^1] : stem;
    }

    /// <summary>The stems of all meaningful words in an answer.</summary>
    public static IEnumerable<string> OfAll(string text) => text.Split(' ', '-').Where(word => word.Length >= Shortest && !small.Contains(word)).Select(Of);

    /// <summary>The roots that must not appear in the clues of other answers, as they would reveal this one. Common words in a phrase are ignored.</summary>
    public static IEnumerable<string> RootsOf(string answer) =>
        answer.Contains(' ') || answer.Contains('-')
            ? answer.Split(' ', '-').Where(static word => word.Length >= Shortest).Except(small).Except(usual).Select(RootOf)
            : [RootOf(answer)];

    /// <summary>The roots of the words in a clue, without accents.</summary>
    public static IEnumerable<string> RootsIn(string clue)
    {
        var letters = string.Concat(
            clue.ToUpperInvariant()
                .Select(static letter =>
                    char.IsAsciiLetterUpper(letter) ? letter
                    : Accented.IndexOf(letter) is >= 0 and var place ? Plain[place]
                    : ' '
                )
        );
        return letters.Split(' ').Where(static word => word.Length >= Shortest).Select(RootOf);
    }

    /// <summary>The root of a word. It can be shorter than the stem, so that DRIED and DRYER both match DRY.</summary>
    private static string RootOf(string word)
    {
        var ending = endings.FirstOrDefault(ending => word.Length - ending.Length >= ShortestRoot && word.EndsWith(ending, StringComparison.Ordinal)) ?? "";
        var root = word[..^ending.Length];
        // Remove several endings, so that CONDITIONER matches CONDITION.
        if (ending.Length > 0 && root.Length > LongRoot)
            return RootOf(root);
        while (root.Length > ShortestRoot && root[^1] is 'E' or 'I' or 'Y')
            root = root[..^1];
        return root.Length > Shortest && root[^1] == root[^2] ? root[..^1] : root;
    }
}
