using System.Text.Json;

namespace Gridwise.Platform;

/// <summary>A folder that several computers share. Each writes a file of its own, so that none ever waits for another; of a key's values the newest holds.</summary>
public sealed class FolderKeyValueStore : IKeyValueStore
{
    private readonly string ownFile, ownName;
    private readonly Dictionary<string, Entry> own = [];
    private readonly Dictionary<string, Entry> newest = [];
    private readonly HashSet<string> news = [];
    private readonly Dictionary<string, long> seen = [];
    private long latest;
    private readonly bool ownUnread;
    private bool changed;

    /// <summary>Reads the folder as it is now; what others write later is seen at the next start.</summary>
    /// <param name="seenBefore">How far each computer's file was read before; see <see cref="Seen"/>.</param>
    public FolderKeyValueStore(string folder, string computer, IReadOnlyDictionary<string, long> seenBefore)
    {
        Directory.CreateDirectory(folder);
        ownName = string.Concat(computer.Where(char.IsLetterOrDigit)) + ".save.json";
        ownFile = Path.Combine(folder, ownName);
        foreach (var path in Directory.EnumerateFiles(folder, "*.save.json"))
        {
            var file = Path.GetFileName(path);
            if (Read(path) is not { } entries)
            {
                ownUnread |= file == ownName;
                continue;
            }
            foreach (var (key, entry) in entries)
            {
                if (entry is null) continue;
                if (file == ownName) own[key] = entry;
                seen[file] = Math.Max(seen.GetValueOrDefault(file), entry.Time);
                latest = Math.Max(latest, entry.Time);
                if (newest.TryGetValue(key, out var known) && entry.Time <= known.Time) continue;
                newest[key] = entry;
                if (file != ownName && entry.Time > seenBefore.GetValueOrDefault(file)) news.Add(key);
                else news.Remove(key);
            }
        }
        NameIsTaken = seenBefore.TryGetValue(ownName, out var written) && seen.GetValueOrDefault(ownName) > written;
    }

    /// <summary>Another computer writes under this one's name, as a copy of its data folder does.</summary>
    public bool NameIsTaken { get; }

    /// <summary>How far each computer's file has been read, or written, by its name.</summary>
    public IReadOnlyDictionary<string, long> Seen => seen;

    public string? Get(string key) => newest.GetValueOrDefault(key)?.Value;

    public bool HasNews(string key) => news.Contains(key);

    public void Set(string key, string value) => Write(key, value);

    public void Offer(string key, string value)
    {
        if (!own.ContainsKey(key) && !HasNews(key)) Write(key, value);
    }

    public void Remove(string key) => Write(key, null);

    public bool Synchronise()
    {
        if (!changed) return true;
        // What it holds would be lost with the file.
        if (ownUnread) return false;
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
        if (newest.TryGetValue(key, out var known) && known.Value == value) return;
        // Whoever writes last is the newest, also where another computer's clock is ahead.
        latest = seen[ownName] = Math.Max(DateTime.UtcNow.Ticks, latest + 1);
        newest[key] = own[key] = new Entry(value, latest);
        changed = true;
    }

    /// <summary>Null for a file that can't be read now, as when another program holds it: its values come at the next start.</summary>
    private static Dictionary<string, Entry?>? Read(string file)
    {
        try
        {
            return JsonSerializer.Deserialize<Dictionary<string, Entry?>>(File.ReadAllBytes(file)) ?? [];
        }
        catch (JsonException)
        {
            return [];
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    private sealed record Entry(string? Value, long Time);
}
