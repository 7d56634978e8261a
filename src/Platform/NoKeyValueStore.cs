namespace Gridwise.Platform;

/// <summary>The shared store of a player who uses one computer: there is none, and nothing waits for it.</summary>
public sealed class NoKeyValueStore : IKeyValueStore
{
    public IReadOnlyList<IOtherComputer> News => [];

    public void NoteSeen(IOtherComputer computer, bool taken) { }

    public IReadOnlyDictionary<string, long> ConfirmSeen() => new Dictionary<string, long>();

    public void Set(string key, string value) { }

    public void Offer(string key, string value) { }

    public void Remove(string key) { }

    public bool Synchronise() => false;

    public Task<bool> Exchange() => Task.FromResult(false);
}
