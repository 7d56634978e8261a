namespace Gridwise.Platform;

/// <summary>What a publisher puts out for all games: lists, each of which has small documents by name, and the files that they speak of.</summary>
public interface IPublisher
{
    /// <summary>The documents of a list; null when nothing has changed since it was last asked for, or when there is no answer.</summary>
    Task<IReadOnlyDictionary<string, string>?> News(string list, CancellationToken end);

    /// <summary>The same for several lists, in their order: those that have changed.</summary>
    async Task<IReadOnlyList<(string List, IReadOnlyDictionary<string, string> Documents)>> News(IReadOnlyList<string> lists, CancellationToken end)
    {
        List<(string, IReadOnlyDictionary<string, string>)> changed = [];
        foreach (var list in lists)
            if (await News(list, end) is { } documents) changed.Add((list, documents));
        return changed;
    }

    /// <summary>Changes whenever the file does; empty while there is none.</summary>
    Task<string> StateOf(string file, CancellationToken end);

    /// <summary>Copies a file to this path; false when it can't be had now.</summary>
    Task<bool> Fetch(string file, string path, CancellationToken end);
}
