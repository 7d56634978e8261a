using System.Collections.Concurrent;
using System.Text.Json;
using Gridwise.Files;

namespace Gridwise.Platform.Folder;

/// <summary>Shares values through a folder. Each computer writes its own file, so they never have to wait for each other.</summary>
/// <param name="isNew">Whether the folder may be created. If it existed before and is missing now, its drive isn't connected.</param>
public sealed class FolderKeyValueStore(string folder, bool isNew) : IKeyValueStore
{
    private const string Ending = ".save.json";

    /// <summary>Matches saves, and copies that a sync program has renamed, such as "NAME.save (1).json" or "NAME.save.json.conflict".</summary>
    private const string AnySave = "*.save*.json*";

    /// <summary>The key of the computer's name, which shows whether a sync program has renamed the file.</summary>
    private const string NameKey = "computer";

    /// <summary>Prefix for another computer's file name: the time up to which its values were read.</summary>
    private const string TakenPrefix = "taken.";

    /// <summary>The time limit for all files together, so that one that hangs can't block the others for long.</summary>
    private static readonly TimeSpan Timeout = TimeSpan.FromSeconds(10);

    /// <summary>The endings of files that this game or a sync program is still writing.</summary>
    private static readonly string[] Unfinished = [".next", ".tmp", ".part", ".partial"];

    private readonly BlockingCalls calls = new();
    private readonly ConcurrentDictionary<string, BlockingCalls> readers = [];
    private readonly ConcurrentDictionary<string, (long, DateTime)> known = [];

    public async Task<IReadOnlyList<ComputerValues>?> Read(CancellationToken end)
    {
        using var timeout = CancellationTokenSource.CreateLinkedTokenSource(end);
        timeout.CancelAfter(Timeout);
        var files = await calls.Run<FileInfo[]?>(FindNews, null, timeout.Token).ConfigureAwait(false);
        if (files is null)
            return null;
        var found = new List<ComputerValues>();
        foreach (
            var (file, reading) in files
                .Select(file => (file, readers.GetOrAdd(file.Name, static _ => new BlockingCalls()).Run(() => Read(file), null, timeout.Token)))
                .ToList()
        )
        {
            // Another program may be using the file. It is read the next time.
            if (await reading.ConfigureAwait(false) is not { } values)
                continue;
            found.Add(values);
            known[file.Name] = StateOf(file);
        }
        return found;
    }

    public Task<bool> Write(ComputerValues own, CancellationToken end) =>
        calls.Run(
            () =>
            {
                var file = new FileInfo(Path.Combine(folder, own.Computer + Ending));
                // If the file has changed since it was last read, writing now would overwrite unknown values.
                if (file.Exists && known.GetValueOrDefault(file.Name) != StateOf(file))
                    return false;
                var values = own.Values.ToDictionary(
                    static value => value.Key.StartsWith(TakenPrefix, StringComparison.Ordinal) ? value.Key + Ending : value.Key,
                    static value => value.Value
                );
                values[NameKey] = new TimedValue(own.Computer, 0);
                LockedFile.Replace(file.FullName, JsonSerializer.SerializeToUtf8Bytes(values));
                file.Refresh();
                known[file.Name] = StateOf(file);
                return true;
            },
            false,
            end
        );

    /// <summary>Finds the files that have changed.</summary>
    private FileInfo[] FindNews()
    {
        var place = new DirectoryInfo(folder);
        if (isNew && place.Parent?.Exists == true)
        {
            place.Create();
            isNew = false;
        }
        return [.. place.EnumerateFiles(AnySave).Where(file => !Unfinished.Contains(file.Extension) && known.GetValueOrDefault(file.Name) != StateOf(file))];
    }

    /// <summary>Reads a file; without values if it is damaged.</summary>
    private static ComputerValues? Read(FileInfo file)
    {
        var values = new Dictionary<string, TimedValue>();
        try
        {
            var text = file.Length > 0 ? SharedFile.Read(file.FullName) : [];
            foreach (var (key, value) in JsonSerializer.Deserialize<Dictionary<string, TimedValue?>>(text) ?? [])
                if (value is not null)
                    values[key.StartsWith(TakenPrefix, StringComparison.Ordinal) ? NameOf(key) : key] = value;
        }
        catch (JsonException)
        {
            values.Clear();
        }
        var writer = values.Remove(NameKey, out var name) ? name.Value ?? "" : NameOf(file.Name);
        // If a sync program finds two versions of a file, it renames one of them. Either may have progress that the other lacks.
        // So the renamed one counts as another computer.
        return new ComputerValues(file.Name == writer + Ending ? writer : string.Concat(file.Name.Where(char.IsAsciiLetterOrDigit)), values);
    }

    private static string NameOf(string file) => file.EndsWith(Ending, StringComparison.Ordinal) ? file[..^Ending.Length] : file;

    private static (long, DateTime) StateOf(FileInfo file) => (file.Length, file.LastWriteTimeUtc);
}
