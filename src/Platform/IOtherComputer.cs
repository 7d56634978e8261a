namespace Gridwise.Platform;

/// <summary>The values of one of the player's other computers.</summary>
public interface IOtherComputer
{
    /// <summary>Its lasting identity.</summary>
    string Name { get; }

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
