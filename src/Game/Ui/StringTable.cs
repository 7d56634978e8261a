using System.Globalization;
using System.Text.Json;

namespace Gridwise.Ui;

/// <summary>The game's words by name, from the file of its language. A name without words shows in square brackets.</summary>
public static class StringTable
{
    private const string Language = "english";

    private static readonly WorldLocal<Dictionary<string, string>> Words = new(Load);

    /// <summary>The words of a key, with arguments in the places of {0}, {1} and so on.</summary>
    public static string Get(LocalizedTextKey key, params object[] args) => Get(key.ToString(), args);

    public static string Get(string id, params object[] args)
    {
        if (FindString(id) is { } words) return args.Length == 0 ? words : string.Format(CultureInfo.InvariantCulture, words, args);
        World.Current.Log.WarnOnce($"There are no words for \"{id}\".");
        return Placeholder(id, args);
    }

    /// <summary>The words as they are written, or null.</summary>
    public static string? FindString(string id) => Words.Value.GetValueOrDefault(id);

    /// <summary>What shows in place of missing words: the name and the arguments, each in brackets.</summary>
    public static string Placeholder(string id, params object[] args) =>
        string.Join(' ', args.Prepend(id).Select(static part => string.Create(CultureInfo.InvariantCulture, $"[{part}]")));

    private static Dictionary<string, string> Load()
    {
        var found = new Dictionary<string, string>(StringComparer.Ordinal);
        var file = Path.Combine(World.Current.Options.AssetFolder, "texts", Language + ".json");
        try
        {
            using var text = JsonDocument.Parse(File.ReadAllBytes(file));
            foreach (var part in text.RootElement.EnumerateObject())
                foreach (var entry in part.Value.EnumerateObject()) found[entry.Name] = entry.Value.GetString()!;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or JsonException)
        {
            World.Current.Log.Error($"The words of {Language} can't be read", exception);
        }
        return found;
    }
}
