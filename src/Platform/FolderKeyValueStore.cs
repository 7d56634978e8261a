using System.Text.Json;

namespace Gridwise.Platform;

/// <summary>A folder that several computers share. Each writes a file of its own, so that none ever waits for another; of a key's values the newest holds.</summary>
public sealed class FolderKeyValueStore : IKeyValueStore
{
    private readonly string ownFile;
    private readonly Dictionary<string, Entry> own = [];
    private readonly Dictionary<string, Entry> shared = [];
    private bool changed;

    /// <summary>Reads the folder as it is now; what others write later is seen at the next start.</summary>
    public FolderKeyValueStore(string folder, string computer)
    {
        Directory.CreateDirectory(folder);
        ownFile = Path.Combine(folder, string.Concat(computer.Where(char.IsLetterOrDigit)) + ".save.json");
        foreach (var file in Directory.EnumerateFiles(folder, "*.save.json"))
        {
            foreach (var (key, entry) in Read(file))
            {
                if (file == ownFile) own[key] = entry;
                if (!shared.TryGetValue(key, out var known) || entry.Time > known.Time) shared[key] = entry;
            }
        }
    }

    public bool Available => true;

    public string? Get(string key) => shared.GetValueOrDefault(key)?.Value;

    public void Set(string key, string value) => Write(key, value);

    public void Remove(string key) => Write(key, null);

    public bool Synchronise()
    {
        if (!changed) return true;
        try
        {
            var next = ownFile + ".next";
            File.WriteAllBytes(next, JsonSerializer.SerializeToUtf8Bytes(own));
            File.Move(next, ownFile, true);
            changed = false;
            return true;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    private void Write(string key, string? value)
    {
        if (shared.TryGetValue(key, out var known) && known.Value == value) return;
        shared[key] = own[key] = new Entry(value, DateTime.UtcNow.Ticks);
        changed = true;
    }

    private static Dictionary<string, Entry> Read(string file)
    {
        try
        {
            return JsonSerializer.Deserialize<Dictionary<string, Entry>>(File.ReadAllBytes(file)) ?? [];
        }
        catch (Exception exception) when (exception is IOException or JsonException)
        {
            // Another computer may just be writing it; its values come at the next start.
            return [];
        }
    }

    private sealed record Entry(string? Value, long Time);
}
