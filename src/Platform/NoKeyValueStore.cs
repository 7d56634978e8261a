namespace Gridwise.Platform;

/// <summary>The shared store of a player who uses one computer: there is none, and nothing waits for it.</summary>
public sealed class NoKeyValueStore : IKeyValueStore
{
    public IReadOnlyDictionary<string, long> Seen { get; } = new Dictionary<string, long>();

    public string? Get(string key) => null;

    public bool HasNews(string key) => false;

    public void Set(string key, string value) { }

    public void Offer(string key, string value) { }

    public void Remove(string key) { }

    public bool Synchronise() => false;
}
