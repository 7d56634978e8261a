namespace Gridwise.Platform;

/// <summary>Texts by key that a player's computers share. Each computer has values of its own; what becomes of them together is the reader's to say.</summary>
public interface IKeyValueStore
{
    /// <summary>The other computers that have written since they were last seen, the latest writer first: it knows most.</summary>
    IReadOnlyList<IOtherComputer> News { get; }

    /// <summary>All that a computer has written up to now is known.</summary>
    /// <param name="taken">It goes into this one's values, with <see cref="ConfirmSeen"/>.</param>
    void NoteSeen(IOtherComputer computer, bool taken);

    /// <summary>What was taken is in the values now, and the other computers may know. Gives how far the values of each are known, to be handed in at the next start.</summary>
    IReadOnlyDictionary<string, long> ConfirmSeen();

    void Set(string key, string value);

    /// <summary>Sends a value as it was saved here, if the others don't have it: it was never sent, and none of them has news of it; or the game was killed before it was, or they were out of reach.</summary>
    void Offer(string key, string value);

    void Remove(string key);

    /// <summary>Hands the others what was set; false when they could not be reached.</summary>
    bool Synchronise();

    /// <summary>The same on another thread, and looks there for <see cref="News"/>. Values may be set meanwhile.</summary>
    Task<bool> Exchange();
}

/// <summary>The values of one of the player's other computers.</summary>
public interface IOtherComputer
{
    string? Get(string key);

    /// <summary>Whether either of the two has taken anything from the other before.</summary>
    bool HasMet { get; }

    /// <summary>Whether the value was written since this computer was last seen, and hasn't come by way of another one.</summary>
    bool HasNews(string key);

    /// <summary>Whether no computer has written the value later, this one included.</summary>
    bool IsLatest(string key);

    /// <summary>Whether the other computer, for its part, has taken what this one has last written under the key, and all that this one has taken since.</summary>
    bool Knows(string key);
}
