namespace Gridwise.Quiz;

/// <summary>Finds the answer for a typed number. If the answers contain numbers, that is the one with this number; otherwise,
/// the one at this position.</summary>
public sealed class TypedNumber
{
    private const int None = -1;

    private readonly string[] said;
    private string typed = "";

    /// <param name="answers">The answers in the order in which they are shown.</param>
    /// <param name="words">The number words in order, from zero. Those above 20 only tell that an answer contains a number.</param>
    public TypedNumber(IReadOnlyList<string> answers, IReadOnlyList<string> words)
    {
        var speaks = false;
        said =
        [
            .. answers.Select(answer =>
            {
                var digits = string.Concat(answer.Where(char.IsAsciiDigit));
                var spelled = answer
                    .Split([' ', '-', ','], StringSplitOptions.RemoveEmptyEntries)
                    .Select(word => Place(word, words))
                    .Where(static place => place >= 0)
                    .ToArray();
                speaks |= digits.Length > 0 || spelled.Length > 0;
                return digits.Length > 0 ? digits
                    : spelled is [var number and <= 20] ? Written(number)
                    : "";
            }),
        ];
        MeansPlaces = !speaks;
        if (MeansPlaces)
            said = [.. answers.Select(static (_, place) => Written(place + 1))];
    }

    /// <summary>Whether typed numbers are positions. These are printed on the answers.</summary>
    public bool MeansPlaces { get; }

    /// <summary>Adds a digit. Returns the index of the answer if no other is possible any more, or else -1.</summary>
    public int Take(char digit)
    {
        typed += digit;
        return said.Count(number => number.StartsWith(typed, StringComparison.Ordinal)) == 1 ? Array.IndexOf(said, typed) : None;
    }

    /// <summary>Ends the number. Returns the index of the answer with exactly this number, or -1.</summary>
    public int End()
    {
        var number = typed;
        typed = "";
        return number.Length > 0 && said.Count(other => other == number) == 1 ? Array.IndexOf(said, number) : None;
    }

    private static int Place(string word, IReadOnlyList<string> words)
    {
        for (var place = 0; place < words.Count; place++)
            if (words[place].Equals(word, StringComparison.OrdinalIgnoreCase))
                return place;
        return None;
    }

    private static string Written(int number) => number.ToString(System.Globalization.CultureInfo.InvariantCulture);
}
