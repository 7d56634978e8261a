namespace Gridwise.Platform;

/// <summary>Whole files that a player's computers share. The first of a name stays, and never changes.</summary>
public interface ISharedFiles
{
    /// <summary>None also when there is no answer.</summary>
    Task<IReadOnlyList<string>> Names(CancellationToken end);

    /// <summary>Copies a file from the others to this path; false when it can't be had now.</summary>
    Task<bool> Fetch(string name, string path, CancellationToken end);

    /// <summary>Gives the others this file, unless they have one of its name; false when they can't be reached.</summary>
    Task<bool> Offer(string path, CancellationToken end);
}
