namespace Gridwise.Platform;

/// <summary>The values of one of the player's other computers.</summary>
public interface IOtherComputer
{
    /// <summary>Its lasting identity.</summary>
    string Name { get; }

    string? Get(string key);

    /// <summary>Whether it knows what a computer wrote at a moment.</summary>
    bool Has(string computer, long moment);

    /// <summary>Whether this computer knows what the other one tells of: something that a computer wrote at a moment.</summary>
    bool IsHere(string computer, long moment);

    /// <summary>Whether this one has taken anything from it before.</summary>
    bool IsKnown { get; }

    /// <summary>Whether it has taken anything from this one.</summary>
    bool KnowsThis { get; }

    bool HasMet => IsKnown || KnowsThis;

    /// <summary>Whether the value was written since this computer was last seen, and hasn't come by way of another one.</summary>
    bool HasNews(string key);

    /// <summary>Whether no computer has written the value later, this one included.</summary>
    bool IsLatest(string key);

    /// <summary>Whether the other computer, for its part, has taken what this one has last written under the key, and all that this one has taken since.</summary>
    bool Knows(string key);
}
