using System.Collections.Concurrent;
using System.Text.Json;

namespace Gridwise.Platform.Folder;

/// <summary>A folder that several computers share. Each writes a file of its own, so that none ever waits for another.</summary>
/// <param name="isNew">The folder may have to be created. If it was there before and is missing, its drive is away.</param>
public sealed class FolderKeyValueStore(string folder, bool isNew) : IKeyValueStore
{
    private const string Ending = ".save.json";

    /// <summary>The value that names the computer. The file's name isn't enough, as programs that sync folders sometimes rename files.</summary>
    private const string NameKey = "computer";

    /// <summary>Before another computer's file name: up to when that one's values were taken.</summary>
    private const string TakenPrefix = "taken.";

    /// <summary>How long a single file may keep the others waiting.</summary>
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(10);

    private readonly Errands errands = new();
    private readonly ConcurrentDictionary<string, Errands> readers = [];
    private readonly ConcurrentDictionary<string, (long, DateTime)> known = [];

    public async Task<IReadOnlyList<ComputerValues>?> Read(CancellationToken end)
    {
        using var patience = CancellationTokenSource.CreateLinkedTokenSource(end);
        patience.CancelAfter(Patience);
        var files = await errands.Do<FileInfo[]?>(FindNews, null, patience.Token).ConfigureAwait(false);
        if (files is null) return null;
        var found = new List<ComputerValues>();
        foreach (var (file, reading) in files.Select(file => (file, readers.GetOrAdd(file.Name, static _ => new Errands()).Do(() => Read(file), null, patience.Token))).ToList())
        {
            // A file that another program holds now is read next time.
            if (await reading.ConfigureAwait(false) is not { } values) continue;
            found.Add(values);
            known[file.Name] = StateOf(file);
        }
        return found;
    }

    public Task<bool> Write(ComputerValues own, CancellationToken end) => errands.Do(() =>
    {
        var file = new FileInfo(Path.Combine(folder, own.Computer + Ending));
        // The file has changed since it was last read, or never was read: writing now would lose what it holds.
        if (file.Exists && known.GetValueOrDefault(file.Name) != StateOf(file)) return false;
        var values = own.Values.ToDictionary(static value => value.Key.StartsWith(TakenPrefix, StringComparison.Ordinal) ? value.Key + Ending : value.Key, static value => value.Value);
        values[NameKey] = new TimedValue(own.Computer, 0);
        var next = file.FullName + ".next";
        File.WriteAllBytes(next, JsonSerializer.SerializeToUtf8Bytes(values));
        File.Move(next, file.FullName, true);
        file.Refresh();
        known[file.Name] = StateOf(file);
        return true;
    }, false, end);

    /// <summary>The files that have changed.</summary>
    private FileInfo[] FindNews()
    {
        var place = new DirectoryInfo(folder);
        if (isNew && place.Parent?.Exists == true)
        {
            place.Create();
            isNew = false;
        }
        return [.. place.EnumerateFiles("*" + Ending).Where(file => known.GetValueOrDefault(file.Name) != StateOf(file))];
    }

    /// <summary>No values for a damaged file.</summary>
    private static ComputerValues? Read(FileInfo file)
    {
        var values = new Dictionary<string, TimedValue>();
        try
        {
            foreach (var (key, value) in JsonSerializer.Deserialize<Dictionary<string, TimedValue?>>(File.ReadAllBytes(file.FullName)) ?? [])
                if (value is not null) values[key.StartsWith(TakenPrefix, StringComparison.Ordinal) ? NameOf(key) : key] = value;
        }
        catch (JsonException)
        {
            values.Clear();
        }
        return new ComputerValues(values.Remove(NameKey, out var name) && name.Value is { Length: > 0 } computer ? computer : NameOf(file.Name), values);
    }

    private static string NameOf(string file) => file.EndsWith(Ending, StringComparison.Ordinal) ? file[..^Ending.Length] : file;

    private static (long, DateTime) StateOf(FileInfo file) => (file.Length, file.LastWriteTimeUtc);
}
