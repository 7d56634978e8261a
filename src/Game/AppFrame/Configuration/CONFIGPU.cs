using System.Text.Json;
using ImGuiNET;

namespace Gridwise.AppFrame;

/// <summary>Switches that turn parts of the game on and off by name. All are on, unless a tester's file beside the save or the developer panel says otherwise.</summary>
public static class CONFIGPU
{
    private const string FileName = "switches.json", AllowedKey = "remoteconfig.user";

    private static readonly WorldLocal<Dictionary<string, JsonElement>> Live = new(() => []);

    /// <summary>The switches that were asked for since the start, as they were answered.</summary>
    private static readonly WorldLocal<SortedDictionary<string, bool>> Asked = new(() => []);

    private static readonly WorldLocal<string?> Test = new(() => null);

    /// <summary>Whether the tester's file holds, from the next start on.</summary>
    public static bool Allowed
    {
        get => World.Current.Preferences.GetInt(AllowedKey, 1) != 0;
        set => World.Current.Preferences.SetInt(AllowedKey, value ? 1 : 0);
    }

    /// <summary>What the tester calls the settings in force: "" if they have no name, null if there are none.</summary>
    public static string? GetTestName() => Test.Value;

    /// <summary>Reads the tester's file, if there is one.</summary>
    public static void DownloadSettings()
    {
        if (!Allowed) return;
        var path = Path.Combine(World.Current.Options.DataFolder, FileName);
        try
        {
            if (File.Exists(path) && JsonSerializer.Deserialize<Record>(File.ReadAllText(path)) is { Enabled: true, Settings: { } settings } test) (Live.Value, Test.Value) = (settings, test.TestName ?? "");
        }
        catch (Exception exception) when (exception is JsonException or IOException or UnauthorizedAccessException)
        {
            World.Current.Log.Warn($"The file with switches can't be read and is left out. {JsonTrouble.Tell(exception)}");
        }
    }

    /// <summary>Sets a switch for as long as the game runs.</summary>
    public static void SetSetting(string name, bool value) => Live.Value[name] = JsonSerializer.SerializeToElement(value);

    public static bool GetBool(string name, bool otherwise) => Asked.Value[name] = Find(name) switch
    {
        { ValueKind: JsonValueKind.True } => true,
        { ValueKind: JsonValueKind.False } => false,
        _ => otherwise,
    };

    public static int GetInt(string name, int otherwise) => Find(name) is { ValueKind: JsonValueKind.Number } value && value.TryGetInt32(out var number) ? number : otherwise;

    public static void DrawDeveloperPage()
    {
        foreach (var (name, answer) in Asked.Value.ToArray())
        {
            var on = answer;
            if (!ImGui.Checkbox(name, ref on)) continue;
            SetSetting(name, on);
            Asked.Value[name] = on;
        }
    }

    private static JsonElement? Find(string name) => Live.Value.TryGetValue(name, out var value) ? value : null;

    private sealed record Record(bool Enabled, string? TestName, Dictionary<string, JsonElement>? Settings);
}
