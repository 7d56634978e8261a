namespace Gridwise.Quiz;

/// <summary>Finds the answer that a typed number means: where an answer speaks of a number it is the one that says this number, elsewhere the one at this place.</summary>
public sealed class TypedNumber
{
    private const int None = -1;

    private readonly string[] said;
    private string typed = "";

    /// <param name="answers">In the order of their places.</param>
    /// <param name="words">The words for numbers, from zero on. More can follow that are numbers, but none that is typed.</param>
    public TypedNumber(IReadOnlyList<string> answers, IReadOnlyList<string> words)
    {
        var speaks = false;
        said = [.. answers.Select(answer =>
        {
            var digits = string.Concat(answer.Where(char.IsAsciiDigit));
            var spelled = answer.Split([' ', '-', ','], StringSplitOptions.RemoveEmptyEntries).Select(word => Place(word, words)).Where(static place => place >= 0).ToArray();
            speaks |= digits.Length > 0 || spelled.Length > 0;
            return digits.Length > 0 ? digits : spelled is [var number and <= 20] ? Written(number) : "";
        })];
        MeansPlaces = !speaks;
        if (MeansPlaces) said = [.. answers.Select(static (_, place) => Written(place + 1))];
    }

    /// <summary>The answers have numbers, which are printed on them.</summary>
    public bool MeansPlaces { get; }

    /// <summary>Takes a digit; gives the answer if no other can be meant any more, else -1.</summary>
    public int Take(char digit)
    {
        typed += digit;
        return said.Count(number => number.StartsWith(typed, StringComparison.Ordinal)) == 1 ? Array.IndexOf(said, typed) : None;
    }

    /// <summary>No further digit comes: gives the answer that says what was typed, or -1.</summary>
    public int End()
    {
        var number = typed;
        typed = "";
        return number.Length > 0 && said.Count(other => other == number) == 1 ? Array.IndexOf(said, number) : None;
    }

    private static int Place(string word, IReadOnlyList<string> words)
    {
        for (var place = 0; place < words.Count; place++)
            if (words[place].Equals(word, StringComparison.OrdinalIgnoreCase)) return place;
        return None;
    }

    private static string Written(int number) => number.ToString(System.Globalization.CultureInfo.InvariantCulture);
}
