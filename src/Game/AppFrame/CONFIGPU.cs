using System.Globalization;
using System.Text.Json;

namespace Gridwise.AppFrame;

/// <summary>Switches that turn parts of the game on and off by name. All are on, unless a tester's file beside the save says otherwise.</summary>
public static class CONFIGPU
{
    private const string FileName = "switches.json";

    private static readonly WorldLocal<Record?> Live = new();

    /// <summary>Reads the tester's file, if there is one.</summary>
    public static void DownloadSettings()
    {
        var path = Path.Combine(World.Current.Options.DataFolder, FileName);
        try
        {
            Live.Value = File.Exists(path) && JsonSerializer.Deserialize<Record>(File.ReadAllText(path)) is { Enabled: true } record ? record : null;
        }
        catch (Exception exception) when (exception is JsonException or IOException)
        {
            World.Current.Log.Error("The file with switches can't be read and is left out", exception);
        }
    }

    public static string? GetTestName() => Live.Value?.TestName;

    public static bool GetBool(string name, bool otherwise) => bool.TryParse(Find(name), out var value) ? value : otherwise;

    public static int GetInt(string name, int otherwise) =>
        int.TryParse(Find(name), NumberStyles.Integer, CultureInfo.InvariantCulture, out var value) ? value : otherwise;

    public static float GetFloat(string name, float otherwise) =>
        float.TryParse(Find(name), NumberStyles.Float, CultureInfo.InvariantCulture, out var value) ? value : otherwise;

    public static string GetString(string name, string otherwise) => Find(name) ?? otherwise;

    /// <summary>Sets a switch until the game ends.</summary>
    public static void SetSetting(string name, object value) =>
        (Live.Value ??= new Record { Enabled = true }).Settings[name] = JsonSerializer.SerializeToElement(value);

    private static string? Find(string name) =>
        Live.Value is { } record && record.Settings.TryGetValue(name, out var value) ? value.ToString() : null;

    private sealed class Record
    {
        public bool Enabled { get; set; }
        public string? TestName { get; set; }
        public Dictionary<string, JsonElement> Settings { get; set; } = [];
    }
}
