namespace Gridwise.Platform;

/// <summary>Whole files that a player's computers share. The first of a name stays, and never changes.</summary>
public interface ISharedFiles
{
    IReadOnlyList<string> Names { get; }

    /// <summary>Copies a file from the others to this path; false when it can't be had now.</summary>
    bool Fetch(string name, string path);

    /// <summary>Gives the others this file, unless they have one of its name; false when they can't be reached.</summary>
    bool Offer(string path);
}
