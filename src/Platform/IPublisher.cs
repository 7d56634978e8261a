namespace Gridwise.Platform;

/// <summary>Content that a publisher provides for all games: lists of small documents by name, and the files that they refer to.</summary>
public interface IPublisher
{
    /// <summary>The documents of a list; null if nothing has changed since the last call, or there is no answer.</summary>
    Task<IReadOnlyDictionary<string, string>?> News(string list, CancellationToken end);

    /// <summary>Whether the last call of <see cref="News(string, CancellationToken)"/> got an answer, even if nothing had changed.</summary>
    bool HasAnswered { get; }

    /// <summary>News of several lists. Returns those that have changed, in order.</summary>
    async Task<IReadOnlyList<(string List, IReadOnlyDictionary<string, string> Documents)>> News(IReadOnlyList<string> lists, CancellationToken end)
    {
        List<(string, IReadOnlyDictionary<string, string>)> changed = [];
        foreach (var list in lists)
            if (await News(list, end) is { } documents)
                changed.Add((list, documents));
        return changed;
    }

    /// <summary>A text that changes whenever the file does; empty if the file doesn't exist.</summary>
    Task<string> StateOf(string file, CancellationToken end);

    /// <summary>Downloads a file to this path; false if it isn't available now.</summary>
    Task<bool> Fetch(string file, string path, CancellationToken end);
}
