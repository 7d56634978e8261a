namespace Gridwise.Platform;

/// <summary>A store of texts by key that a player's computers share.</summary>
public interface IKeyValueStore
{
    /// <summary>How far the values of each computer are known, to be handed in at the next start.</summary>
    IReadOnlyDictionary<string, long> Seen { get; }

    string? Get(string key);

    /// <summary>Whether another computer has written the value since this one last read it.</summary>
    bool HasNews(string key);

    void Set(string key, string value);

    /// <summary>Sets a value that this computer has never sent, unless another one has news of it.</summary>
    void Offer(string key, string value);

    void Remove(string key);

    /// <summary>Brings the shared copy up to date; false when it could not be reached.</summary>
    bool Synchronise();
}
