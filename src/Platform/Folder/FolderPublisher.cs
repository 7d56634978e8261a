using System.Collections.Concurrent;

namespace Gridwise.Platform.Folder;

/// <summary>A publisher whose lists are folders of JSON files. They can be added to while games read them.</summary>
public sealed class FolderPublisher(string folder) : IPublisher
{
    private readonly ConcurrentDictionary<string, string> known = [];
    private readonly Errands errands = new();

    public async Task<IReadOnlyDictionary<string, string>?> News(string list, CancellationToken end) => await News([list], end) is [var (_, documents)] ? documents : null;

    /// <summary>One errand for all: they are asked for every few seconds, and mostly nothing has changed.</summary>
    public async Task<IReadOnlyList<(string List, IReadOnlyDictionary<string, string> Documents)>> News(IReadOnlyList<string> lists, CancellationToken end)
    {
        var found = await errands.Do(() => lists.Select(Read).OfType<Found>().ToList(), [], end);
        foreach (var news in found) known[news.List] = news.State;
        return [.. found.Select(static news => (news.List, news.Documents))];
    }

    public Task<string> StateOf(string file, CancellationToken end) =>
        errands.Do(() => new FileInfo(Path.Combine(folder, file)) is { Exists: true } found ? StateOf(found) : "", "", end);

    public Task<bool> Fetch(string file, string path, CancellationToken end) => errands.Do(() =>
    {
        File.Copy(Path.Combine(folder, file), path, true);
        return true;
    }, false, end);

    /// <summary>Null when nothing has changed, or when the list can't be read now; the others can be all the same.</summary>
    private Found? Read(string list)
    {
        try
        {
            var place = new DirectoryInfo(Path.Combine(folder, list));
            FileInfo[] files = place.Exists ? [.. place.EnumerateFiles("*.json").Where(static file => file.Length > 0).OrderBy(static file => file.Name, StringComparer.Ordinal)] : [];
            var state = string.Join('|', files.Select(static file => $"{file.Name} {StateOf(file)}"));
            if (known.GetValueOrDefault(list, "") == state) return null;
            return new Found(list, state, files.ToDictionary(static file => Path.GetFileNameWithoutExtension(file.Name), static file => File.ReadAllText(file.FullName)));
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    private static string StateOf(FileInfo file) => $"{file.Length} {file.LastWriteTimeUtc.Ticks}";

    private sealed record Found(string List, string State, IReadOnlyDictionary<string, string> Documents);
}
