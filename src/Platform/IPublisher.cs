namespace Gridwise.Platform;

/// <summary>What a publisher puts out for all games: lists, each of which has small documents by name, and the files that they speak of.</summary>
public interface IPublisher
{
    /// <summary>The documents of a list; null when nothing has changed since it was last asked for.</summary>
    IReadOnlyDictionary<string, string>? News(string list);

    /// <summary>Changes whenever the file does; empty while there is none.</summary>
    string StateOf(string file);

    /// <summary>Copies a file to this path; false when it can't be had now.</summary>
    bool Fetch(string file, string path);
}
