namespace Gridwise.Events.Phrase;

/// <summary>The two forms of each letter and digit in a phrase: capitals and normal digits are revealed, small letters and superscript digits are hidden.
/// All other characters are always visible.</summary>
public static class PhraseForm
{
    private const string Digits = "0123456789";
    private const string HiddenDigits = "\u2070\u2071\u00B2\u00B3\u2074\u2075\u2076\u2077\u2078\u2079";

    public static char Hide(char letter) =>
        letter is >= 'A' and <= 'Z' ? (char)(letter | 32)
        : Digits.IndexOf(letter) is >= 0 and var digit ? HiddenDigits[digit]
        : letter;

    public static char Shown(char letter) =>
        letter is >= 'a' and <= 'z' ? (char)(letter & ~32)
        : HiddenDigits.IndexOf(letter) is >= 0 and var digit ? Digits[digit]
        : letter;

    public static bool IsHidden(char letter) => letter is >= 'a' and <= 'z' || HiddenDigits.Contains(letter);

    public static string Hide(string phrase) => string.Concat(phrase.ToUpperInvariant().Select(Hide));

    public static string Shown(string phrase) => string.Concat(phrase.Select(Shown));
}
