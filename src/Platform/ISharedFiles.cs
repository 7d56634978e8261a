namespace Gridwise.Platform;

/// <summary>Files that a player's computers share. Once there is a file with a name, it never changes.</summary>
public interface ISharedFiles
{
    /// <summary>The names of all files; empty if there is no answer.</summary>
    Task<IReadOnlyList<string>> Names(CancellationToken end);

    /// <summary>Downloads a file to this path; false if it isn't available now.</summary>
    Task<bool> Fetch(string name, string path, CancellationToken end);

    /// <summary>Uploads a file, unless there is one with that name; false if that fails.</summary>
    Task<bool> Offer(string path, CancellationToken end);
}
