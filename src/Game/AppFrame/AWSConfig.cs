using System.Globalization;
using System.Text.Json;

namespace Gridwise.AppFrame;

/// <summary>The hosted configuration: one document with an entry for each version of the game. It is read from a file; a broken one leaves the last good one in force.</summary>
public static class AWSConfig
{
    /// <summary>The document beside the player's save, if there is one.</summary>
    public const string FileName = "google.json";

    private const string LastGoodKey = "AWSConfig";

    private static readonly WorldLocal<Dictionary<string, JsonElement>?> Current = new();

    /// <summary>The entry for this version, or null.</summary>
    public static IReadOnlyDictionary<string, JsonElement>? CurrentConfig => Current.Value;

    /// <summary>Reads the file, or what was good at an earlier start if it is broken. Where there is no file, the game's own values hold again.</summary>
    public static void Load(string version)
    {
        var world = World.Current;
        var path = Path.Combine(world.Options.DataFolder, FileName);
        if (!File.Exists(path))
        {
            world.Preferences.Delete(LastGoodKey);
            return;
        }
        try
        {
            if (LoadFromString(File.ReadAllText(path), version)) return;
        }
        catch (Exception exception) when (exception is JsonException or IOException or UnauthorizedAccessException)
        {
            world.Log.Warn($"The hosted configuration can't be read; the last good one stays in force. {exception.Message}");
        }
        if (world.Preferences.GetString(LastGoodKey) is { Length: > 0 } last) world.Guard("The last good configuration", () => LoadFromString(last, version));
    }

    /// <summary>Takes the entry of exactly this version, or else of the highest one below it.</summary>
    private static bool LoadFromString(string text, string version)
    {
        var document = JsonSerializer.Deserialize<Dictionary<string, Dictionary<string, JsonElement>>>(text) ?? [];
        var chosen = document.GetValueOrDefault(version)
            ?? document.Where(entry => Number(entry.Key) <= Number(version)).OrderBy(entry => Number(entry.Key)).LastOrDefault().Value;
        if (chosen is null) return false;
        Current.Value = chosen;
        World.Current.Preferences.SetString(LastGoodKey, text);
        return true;
    }

    /// <summary>A version by which entries are ordered; what is missing or no number counts as 0.</summary>
    private static Version Number(string version)
    {
        var parts = version.Split('.');
        return new Version(Part(0), Part(1), Part(2));

        int Part(int index) => index < parts.Length && int.TryParse(parts[index], NumberStyles.None, CultureInfo.InvariantCulture, out var number) ? number : 0;
    }
}
