using System.Globalization;
using System.Text.Json;

namespace Gridwise.Engine;

/// <summary>Small values by key, kept in one file that is replaced as a whole.</summary>
public sealed class Preferences
{
    private readonly string path;
    private readonly Log log;
    private readonly Dictionary<string, string> values;
    private bool changed;

    public Preferences(string path, Log log)
    {
        this.path = path;
        this.log = log;
        values = Read(path) ?? Read(path + ".last") ?? [];
    }

    public bool Has(string key) => values.ContainsKey(key);

    public int GetInt(string key, int otherwise = 0) =>
        values.TryGetValue(key, out var text) && int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var value) ? value : otherwise;

    public float GetFloat(string key, float otherwise = 0) =>
        values.TryGetValue(key, out var text) && float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var value) ? value : otherwise;

    public string GetString(string key, string otherwise = "") => values.GetValueOrDefault(key, otherwise);

    public void SetInt(string key, int value) => SetString(key, value.ToString(CultureInfo.InvariantCulture));

    public void SetFloat(string key, float value) => SetString(key, value.ToString("R", CultureInfo.InvariantCulture));

    public void SetString(string key, string value)
    {
        if (values.TryGetValue(key, out var old) && old == value) return;
        values[key] = value;
        changed = true;
    }

    public void Delete(string key) => changed |= values.Remove(key);

    public void DeleteAll()
    {
        changed |= values.Count > 0;
        values.Clear();
    }

    /// <summary>Writes what has changed: beside the old file first, then in its place, so that a power cut leaves one of the two whole.</summary>
    public void Save()
    {
        if (!changed) return;
        try
        {
            var next = path + ".next";
            using (var file = new FileStream(next, FileMode.Create, FileAccess.Write))
            {
                JsonSerializer.Serialize(file, values);
                file.Flush(true);
            }
            if (File.Exists(path)) File.Replace(next, path, path + ".last");
            else File.Move(next, path);
            changed = false;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            log.Error("Preferences could not be written", exception);
        }
    }

    private Dictionary<string, string>? Read(string file)
    {
        if (!File.Exists(file)) return null;
        try
        {
            return JsonSerializer.Deserialize<Dictionary<string, string>>(File.ReadAllBytes(file)) ?? throw new JsonException("empty");
        }
        catch (Exception exception) when (exception is JsonException or IOException or NotSupportedException)
        {
            log.Error($"{Path.GetFileName(file)} is damaged and was set aside", exception);
            try
            {
                File.Move(file, $"{file}.damaged-{DateTime.UtcNow:yyyyMMddHHmmss}", true);
            }
            catch (IOException)
            {
                // It stays where it is and is replaced by the next save.
            }
            return null;
        }
    }
}
