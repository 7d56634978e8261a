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

    /// <summary>Reads the file, or else what was good at an earlier start.</summary>
    public static void Load(string version)
    {
        var world = World.Current;
        var path = Path.Combine(world.Options.DataFolder, FileName);
        if (File.Exists(path) && LoadFromString(File.ReadAllText(path), version)) return;
        if (world.Preferences.GetString(LastGoodKey) is { Length: > 0 } last) LoadFromString(last, version);
    }

    /// <summary>Takes the entry of exactly this version, or else of the highest one below it.</summary>
    public static bool LoadFromString(string text, string version)
    {
        try
        {
            var document = JsonSerializer.Deserialize<Dictionary<string, Dictionary<string, JsonElement>>>(text) ?? [];
            var own = Version.Parse(version);
            var chosen = document.Where(entry => Version.TryParse(entry.Key, out var number) && number <= own)
                .MaxBy(entry => Version.Parse(entry.Key));
            if (chosen.Value is null) return false;
            Current.Value = chosen.Value;
            World.Current.Preferences.SetString(LastGoodKey, text);
            return true;
        }
        catch (JsonException exception)
        {
            World.Current.Log.Error("The hosted configuration can't be read; the last good one stays in force", exception);
            return false;
        }
    }
}
