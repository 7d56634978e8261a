using System.Collections.Concurrent;

namespace Gridwise.Platform.Folder;

/// <summary>A publisher whose lists are folders of JSON files. They can be added to while games read them.</summary>
public sealed class FolderPublisher(string folder) : IPublisher
{
    private readonly ConcurrentDictionary<string, string> known = [];
    private readonly Errands errands = new();

    public Task<IReadOnlyDictionary<string, string>?> News(string list, CancellationToken end) => errands.Do<IReadOnlyDictionary<string, string>?>(() =>
    {
        var place = new DirectoryInfo(Path.Combine(folder, list));
        FileInfo[] files = place.Exists ? [.. place.EnumerateFiles("*.json").Where(static file => file.Length > 0).OrderBy(static file => file.Name, StringComparer.Ordinal)] : [];
        var state = string.Join('|', files.Select(static file => $"{file.Name} {StateOf(file)}"));
        if (known.GetValueOrDefault(list, "") == state) return null;
        var documents = files.ToDictionary(static file => Path.GetFileNameWithoutExtension(file.Name), static file => File.ReadAllText(file.FullName));
        known[list] = state;
        return documents;
    }, null, end);

    public Task<string> StateOf(string file, CancellationToken end) =>
        errands.Do(() => new FileInfo(Path.Combine(folder, file)) is { Exists: true } found ? StateOf(found) : "", "", end);

    public Task<bool> Fetch(string file, string path, CancellationToken end) => errands.Do(() =>
    {
        File.Copy(Path.Combine(folder, file), path, true);
        return true;
    }, false, end);

    private static string StateOf(FileInfo file) => $"{file.Length} {file.LastWriteTimeUtc.Ticks}";
}
