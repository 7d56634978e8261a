using System.Globalization;
using System.Text;

namespace Gridwise.Server.Commands;

/// <summary>Makes text from strangers safe to print. Terminals execute control characters, and characters that change the writing direction can hide
/// text.</summary>
internal static class PlainText
{
    private const char Blot = '\uFFFD';

    public static string Of(string text) => Clean(text.ReplaceLineEndings("\n"), static letter => letter == '\n');

    /// <summary>The start of a text in a single line.</summary>
    public static string Brief(string text, int length)
    {
        var line = Clean(text.ReplaceLineEndings(" "), static _ => false);
        return line.Length <= length ? line : $"{line[..(char.IsHighSurrogate(line[length - 1]) ? length - 1 : length)]}…";
    }

    /// <summary>Formats a date in ticks, which may be out of range.</summary>
    public static string Date(long ticks) =>
        new DateTime(Math.Clamp(ticks, 0, DateTime.MaxValue.Ticks)).ToString("yyyy-MM-dd HH:mm", CultureInfo.InvariantCulture);

    private static string Clean(string text, Func<char, bool> stays)
    {
        var clean = new StringBuilder(text.Length);
        foreach (var letter in text)
            clean.Append(
                !stays(letter) && (char.IsControl(letter) || letter is >= '\u2028' and <= '\u202E' or >= '\u2066' and <= '\u2069' or '\u200E' or '\u200F')
                    ? Blot
                    : letter
            );
        return clean.ToString();
    }
}
