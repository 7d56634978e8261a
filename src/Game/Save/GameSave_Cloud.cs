using System.Text.Json;

namespace Gridwise.Save;

/// <summary>Loads and saves the records that features keep for themselves.</summary>
public static class GameSave_Cloud
{
    private static readonly JsonSerializerOptions Fields = new() { IncludeFields = true };
    private static readonly WorldLocal<Dictionary<string, Entry>> Registered = new(() => []);

    /// <summary>A new record of a feature, filled from the save if there is one. A key belongs to one record.</summary>
    public static T PrepareObject<T>(string key) where T : GameSaveObject, new()
    {
        if (Registered.Value.ContainsKey(key)) throw new InvalidOperationException($"The key {key} is taken.");
        var record = Load<T>(key) ?? new T();
        Registered.Value[key] = new Entry { Write = () => JsonSerializer.Serialize(record, Fields), Record = record };
        return record;
    }

    /// <summary>Asks for a record to be written with the next save.</summary>
    public static void Save(GameSaveObject record)
    {
        foreach (var entry in Registered.Value.Values)
            if (entry.Record == record) entry.Pending = true;
        GameSaveManager.instance?.SaveSettings();
    }

    /// <summary>Writes the records that ask for it.</summary>
    public static void SaveToCloud()
    {
        foreach (var (key, entry) in Registered.Value)
        {
            if (!entry.Pending) continue;
            CloudSaveManager.Set(SystemKey(key), entry.Write());
            entry.Pending = false;
        }
    }

    private static string SystemKey(string key) => "GameSave." + key;

    private static T? Load<T>(string key) where T : GameSaveObject
    {
        var text = CloudSaveManager.GetString(SystemKey(key), true);
        if (text.Length == 0) return null;
        try
        {
            return JsonSerializer.Deserialize<T>(text, Fields);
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
        public required Func<string> Write;
        public bool Pending;
    }
}
