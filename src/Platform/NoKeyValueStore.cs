namespace Gridwise.Platform;

/// <summary>The shared store of a player who uses one computer: there is none, and nothing waits for it.</summary>
public sealed class NoKeyValueStore : IKeyValueStore
{
    public bool Available => false;

    public string? Get(string key) => null;

    public void Set(string key, string value) { }

    public void Remove(string key) { }

    public bool Synchronise() => false;
}
