using System.Collections.Concurrent;

namespace Gridwise.Platform.Folder;

/// <summary>A publisher whose lists are folders of JSON files. They can be added to while games read them.</summary>
public sealed class FolderPublisher(string folder) : IPublisher
{
    private static readonly Dictionary<string, Document> Nothing = [];

    private readonly ConcurrentDictionary<string, Dictionary<string, Document>> known = [];
    private readonly Errands errands = new();

    public async Task<IReadOnlyDictionary<string, string>?> News(string list, CancellationToken end) => await News([list], end) is [var (_, documents)] ? documents : null;

    /// <summary>One errand for all: they are asked for every few seconds, and mostly nothing has changed.</summary>
    public async Task<IReadOnlyList<(string List, IReadOnlyDictionary<string, string> Documents)>> News(IReadOnlyList<string> lists, CancellationToken end)
    {
        var found = await errands.Do(() => lists.Select(Read).OfType<Found>().ToList(), [], end);
        foreach (var (list, documents) in found) known[list] = documents;
        return [.. found.Select(static news => (news.List, (IReadOnlyDictionary<string, string>)news.Documents.ToDictionary(static document => document.Key, static document => document.Value.Text)))];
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
            FileInfo[] files = place.Exists ? [.. place.EnumerateFiles("*.json").OrderBy(static file => file.Name, StringComparer.Ordinal)] : [];
            var (before, now) = (known.GetValueOrDefault(list, Nothing), new Dictionary<string, Document>());
            foreach (var file in files)
            {
                var name = Path.GetFileNameWithoutExtension(file.Name);
                var (document, state) = (before.GetValueOrDefault(name), StateOf(file));
                // A program that saves a file in place empties it first. Until the new text is there, the old one holds.
                if (document?.State != state && File.ReadAllText(file.FullName) is { Length: > 0 } text) document = new Document(state, text);
                if (document is not null) now[name] = document;
            }
            return now.Count == before.Count && now.All(document => before.GetValueOrDefault(document.Key) == document.Value) ? null : new Found(list, now);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    private static string StateOf(FileInfo file) => $"{file.Length} {file.LastWriteTimeUtc.Ticks}";

    private sealed record Document(string State, string Text);

    private sealed record Found(string List, Dictionary<string, Document> Documents);
}
