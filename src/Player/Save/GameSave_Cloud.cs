using System.Globalization;
using System.Text.Json;
using ImGuiNET;

namespace Gridwise.Player.Save;

/// <summary>Loads and saves the records that features store for themselves.</summary>
public static class GameSave_Cloud
{
    private const int LongestEdited = 1 << 16;

    private static readonly JsonSerializerOptions Fields = new() { IncludeFields = true };
    private static readonly JsonSerializerOptions Edited = new(Fields) { WriteIndented = true };
    private static readonly WorldLocal<Dictionary<string, Entry>> Registered = new(() => []);
    private static readonly WorldLocal<DateTime?> LastWritten = new(static () => null);

    /// <summary>Creates a feature's record and fills it from the save, if it is there. Throws if the key is already used.</summary>
    public static T PrepareObject<T>(string key)
        where T : GameSaveObject, new() => PrepareObject<T>(key, out _);

    /// <param name="known">Whether the save had the record.</param>
    public static T PrepareObject<T>(string key, out bool known)
        where T : GameSaveObject, new()
    {
        if (Registered.Value.ContainsKey(key))
            throw new InvalidOperationException($"The key {key} is taken.");
        var saved = Load<T>(key, true);
        known = saved is not null;
        var record = saved ?? new T();
        Registered.Value[key] = new Entry { Record = record };
        return record;
    }

    /// <summary>The record as another computer has changed it since it was last read; null if it hasn't.</summary>
    public static T? ReadNews<T>(string key)
        where T : GameSaveObject => CloudSaveManager.HasNews(SystemKey(key)) ? Load<T>(key, false) : null;

    /// <summary>Replaces a record with the other computer's, even if that isn't the latest.</summary>
    /// <returns>Whether the other computer has one.</returns>
    public static bool TakeTheirs(GameSaveObject record)
    {
        var (key, entry) = Registered.Value.First(entry => entry.Value.Record == record);
        if (Load(key, record.GetType(), false) is not { } theirs)
            return false;
        Copy(theirs, record);
        return entry.Pending = true;
    }

    /// <summary>Replaces the records of which the other computer has the latest version (last write wins).</summary>
    public static void TakeLatest()
    {
        foreach (var (key, entry) in Registered.Value)
        {
            if (
                entry.Record is not SharedSaveObject
                || !CloudSaveManager.IsLatest(SystemKey(key))
                || Load(key, entry.Record.GetType(), false) is not { } theirs
            )
                continue;
            Copy(theirs, entry.Record);
            entry.Pending = true;
        }
    }

    /// <summary>Gives a feature a new, empty record. The save keeps the old one until the new one is saved.</summary>
    public static T NewObject<T>(T old)
        where T : GameSaveObject, new()
    {
        var fresh = new T();
        if (Find(old) is { } entry)
            entry.Record = fresh;
        return fresh;
    }

    /// <summary>Deletes a record from the save. The feature keeps it in memory, and saving it brings it back.</summary>
    public static void DeleteKey(GameSaveObject record)
    {
        foreach (var (key, entry) in Registered.Value)
        {
            if (entry.Record != record)
                continue;
            CloudSaveManager.Remove(SystemKey(key));
            entry.Pending = false;
        }
    }

    /// <summary>Requests that a record is written with the next save, and that this comes soon.</summary>
    public static void Save(GameSaveObject record)
    {
        SaveWithNext(record);
        GameSaveManager.instance?.SaveSettings();
    }

    /// <summary>Requests that a record is written with the next save, whenever that comes.</summary>
    public static void SaveWithNext(GameSaveObject record)
    {
        if (Find(record) is { } entry)
            entry.Pending = true;
    }

    /// <summary>Writes the records for which that was requested.</summary>
    public static void SaveToCloud()
    {
        foreach (var (key, entry) in Registered.Value)
        {
            if (!entry.Pending)
                continue;
            CloudSaveManager.Set(SystemKey(key), Write(entry.Record));
            LastWritten.Value = DateTime.Now;
            entry.Pending = false;
        }
    }

    public static void DrawDeveloperPage()
    {
        CP.Text(string.Create(CultureInfo.InvariantCulture, $"Last written: {LastWritten.Value:dd/MM/yyyy HH:mm:ss}"));
        if (ImGui.Button("Save all"))
            foreach (var entry in Registered.Value.Values)
                Save(entry.Record);
        ImGui.SameLine();
        if (ImGui.Button("Delete all keys"))
            foreach (var entry in Registered.Value.Values)
                DeleteKey(entry.Record);
        foreach (var (key, entry) in Registered.Value)
        {
            if (!ImGui.CollapsingHeader($"{key}{(entry.Pending ? ", waits to be saved" : "")}###{key}"))
                continue;
            var text = entry.Edited ?? Write(entry.Record, Edited);
            if (
                ImGui.InputTextMultiline(
                    $"##{key}",
                    ref text,
                    LongestEdited,
                    new(-1, ImGui.GetTextLineHeight() * (Math.Min(20, text.Count(static letter => letter == '\n')) + 2))
                )
            )
                entry.Edited = text;
            CP.Text(entry.Fault);
            ImGui.BeginDisabled(entry.Edited is null);
            if (ImGui.Button($"Apply##{key}"))
                Apply(entry);
            ImGui.SameLine();
            if (ImGui.Button($"Revert##{key}"))
                (entry.Edited, entry.Fault) = (null, "");
            ImGui.EndDisabled();
            ImGui.SameLine();
            if (ImGui.Button($"Save##{key}"))
                Save(entry.Record);
            ImGui.SameLine();
            if (ImGui.Button($"Delete##{key}"))
                DeleteKey(entry.Record);
        }
    }

    private static void Apply(Entry entry)
    {
        try
        {
            Copy(JsonSerializer.Deserialize(entry.Edited!, entry.Record.GetType(), Edited) ?? throw new JsonException("It is empty."), entry.Record);
            (entry.Edited, entry.Fault) = (null, "");
        }
        catch (JsonException mistake)
        {
            entry.Fault = mistake.Message;
        }
    }

    private static void Copy(object from, GameSaveObject record)
    {
        foreach (var field in record.GetType().GetFields())
            field.SetValue(record, field.GetValue(from));
    }

    /// <summary>Serializes a record as it is stored in the save.</summary>
    internal static string Write(GameSaveObject record) => Write(record, Fields);

    internal static T Read<T>(string text)
        where T : GameSaveObject => JsonSerializer.Deserialize<T>(text, Fields)!;

    private static Entry? Find(GameSaveObject record) => Registered.Value.Values.FirstOrDefault(entry => entry.Record == record);

    private static string Write(GameSaveObject record, JsonSerializerOptions form) => JsonSerializer.Serialize(record, record.GetType(), form);

    private static string SystemKey(string key) => "GameSave." + key;

    private static T? Load<T>(string key, bool local)
        where T : GameSaveObject => (T?)Load(key, typeof(T), local);

    private static object? Load(string key, Type type, bool local)
    {
        var text = CloudSaveManager.GetString(SystemKey(key), local);
        if (text.Length == 0)
            return null;
        try
        {
            return JsonSerializer.Deserialize(text, type, Fields);
        }
        catch (JsonException exception)
        {
            World.Current.Log.Error($"The saved record {key} can't be read and starts anew", exception);
            return null;
        }
    }

    private sealed class Entry
    {
        public required GameSaveObject Record;
        public bool Pending;

        /// <summary>The text edited by a developer, and its error.</summary>
        public string? Edited;
        public string Fault = "";
    }
}
