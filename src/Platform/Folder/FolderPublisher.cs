using System.Collections.Concurrent;

namespace Gridwise.Platform.Folder;

/// <summary>A publisher whose lists are folders of JSON files. Files can be added while games are reading them.</summary>
/// <param name="warn">Is told of each file that can't be read, on another thread.</param>
public sealed class FolderPublisher(string folder, Action<string>? warn = null) : IPublisher
{
    private static readonly Dictionary<string, Document> Nothing = [];

    private readonly ConcurrentDictionary<string, Dictionary<string, Document>> known = [];
    private readonly BlockingCalls calls = new();

    public bool HasAnswered { get; private set; }

    public async Task<IReadOnlyDictionary<string, string>?> News(string list, CancellationToken end) =>
        await News([list], end) is [var (_, documents)] ? documents : null;

    /// <summary>Checks all lists in one piece of work, as this happens every few seconds, and mostly nothing has changed.</summary>
    public async Task<IReadOnlyList<(string List, IReadOnlyDictionary<string, string> Documents)>> News(IReadOnlyList<string> lists, CancellationToken end)
    {
        var isThere = false;
        var found = await calls.Run<List<Found>>(
            () =>
            {
                isThere = Directory.Exists(folder);
                return [.. lists.Select(Read).OfType<Found>()];
            },
            [],
            end
        );
        HasAnswered = isThere;
        foreach (var (list, documents) in found)
            known[list] = documents;
        return
        [
            .. found.Select(static news =>
                (
                    news.List,
                    (IReadOnlyDictionary<string, string>)news.Documents.ToDictionary(static document => document.Key, static document => document.Value.Text)
                )
            ),
        ];
    }

    public Task<string> StateOf(string file, CancellationToken end) =>
        calls.Run(() => new FileInfo(Path.Combine(folder, file)) is { Exists: true } found ? StateOf(found) : "", "", end);

    public Task<bool> Fetch(string file, string path, CancellationToken end) =>
        calls.Run(
            () =>
            {
                SharedFile.Copy(Path.Combine(folder, file), path);
                return true;
            },
            false,
            end
        );

    /// <summary>Reads a list; null if nothing has changed or it can't be read. Errors don't affect the other lists.</summary>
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
                if (Read(list, file, before.GetValueOrDefault(name)) is { } document)
                    now[name] = document;
            }
            return now.Count == before.Count && now.All(document => before.GetValueOrDefault(document.Key) == document.Value) ? null : new Found(list, now);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            warn?.Invoke($"The published list {list} can't be read. {exception.Message}");
            return null;
        }
    }

    /// <summary>Reads a document if it has changed. One that can't be read keeps its old version or is left out, and doesn't affect the others.</summary>
    private Document? Read(string list, FileInfo file, Document? before)
    {
        try
        {
            var state = StateOf(file);
            // Some programs empty a file before they write to it. Until it has text again, keep the old version.
            // A pipe has no length either, and opening it could take forever.
            return before?.State != state && file.Length > 0 && SharedFile.ReadText(file.FullName) is { Length: > 0 } text ? new Document(state, text) : before;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            warn?.Invoke($"The published file {list}/{file.Name} can't be read. {exception.Message}");
            return before;
        }
    }

    private static string StateOf(FileInfo file) => $"{file.Length} {file.LastWriteTimeUtc.Ticks}";

    private sealed record Document(string State, string Text);

    private sealed record Found(string List, Dictionary<string, Document> Documents);
}
