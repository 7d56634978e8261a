using System.Globalization;

namespace Gridwise.Player.Configuration;

/// <summary>The source revision that this game was built from, read from a file that the build writes.</summary>
public static class VCSRevision
{
    private const string Unknown = "<unknown>";
    private const int ShownDigits = 7;
    private const int LongestHash = 40;

    private static readonly WorldLocal<string> Read = new(static () => Parse(ReadFile()));

    /// <summary>Shortened, so that a player can read it out to support.</summary>
    public static string Value => Read.Value;

    /// <summary>Parses "git:1a2b3c4", "svn:1234", or either without the prefix.</summary>
    public static string Parse(string text)
    {
        text = text.Trim();
        var colon = text.IndexOf(':');
        var revision = text[(colon + 1)..];
        return (colon < 0 ? "" : text[..colon].ToLowerInvariant()) switch
        {
            "git" => Git() ?? Unknown,
            "svn" => Svn() ?? Unknown,
            "" => Git() ?? Svn() ?? Unknown,
            _ => Unknown,
        };

        string? Git() => revision.Length is >= ShownDigits and <= LongestHash && revision.All(char.IsAsciiHexDigit) ? revision[..ShownDigits] : null;

        string? Svn() => int.TryParse(revision, NumberStyles.Integer, CultureInfo.InvariantCulture, out _) ? revision : null;
    }

    private static string ReadFile()
    {
        var file = Path.Combine(AppContext.BaseDirectory, "VCSRevision.txt");
        try
        {
            return File.Exists(file) ? File.ReadAllText(file) : "";
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            World.Current.Log.Warn($"The revision can't be read: {exception.Message}");
            return "";
        }
    }
}
