using System.Text.Json;

namespace Gridwise.AppFrame;

/// <summary>Switches that turn parts of the game on and off by name. All are on, unless a tester's file beside the save says otherwise.</summary>
public static class CONFIGPU
{
    private const string FileName = "switches.json";

    private static readonly WorldLocal<Dictionary<string, JsonElement>?> Live = new();

    /// <summary>Reads the tester's file, if there is one.</summary>
    public static void DownloadSettings()
    {
        var path = Path.Combine(World.Current.Options.DataFolder, FileName);
        try
        {
            if (File.Exists(path) && JsonSerializer.Deserialize<Record>(File.ReadAllText(path)) is { Enabled: true } record) Live.Value = record.Settings;
        }
        catch (Exception exception) when (exception is JsonException or IOException or UnauthorizedAccessException)
        {
            World.Current.Log.Warn($"The file with switches can't be read and is left out. {exception.Message}");
        }
    }

    public static bool GetBool(string name, bool otherwise) => Find(name) switch
    {
        { ValueKind: JsonValueKind.True } => true,
        { ValueKind: JsonValueKind.False } => false,
        _ => otherwise,
    };

    public static int GetInt(string name, int otherwise) => Find(name) is { ValueKind: JsonValueKind.Number } value && value.TryGetInt32(out var number) ? number : otherwise;

    private static JsonElement? Find(string name) => Live.Value is { } settings && settings.TryGetValue(name, out var value) ? value : null;

    private sealed record Record(bool Enabled, Dictionary<string, JsonElement>? Settings);
}
