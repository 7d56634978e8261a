namespace Gridwise.Platform;

/// <summary>A store of texts by key that a player's computers share.</summary>
public interface IKeyValueStore
{
    bool Available { get; }

    string? Get(string key);

    void Set(string key, string value);

    void Remove(string key);

    /// <summary>Brings the shared copy up to date; false when it could not be reached.</summary>
    bool Synchronise();
}
