namespace Gridwise.Platform;

/// <summary>The values of one of the player's other computers.</summary>
public interface IOtherComputer
{
    /// <summary>The computer's permanent name.</summary>
    string Name { get; }

    string? Get(string key);

    /// <summary>Whether it knows what a computer wrote at this time.</summary>
    bool Has(string computer, long moment);

    /// <summary>Whether this computer knows what the other one reports that a computer wrote at this time.</summary>
    bool IsHere(string computer, long moment);

    /// <summary>Whether this computer has ever merged values from the other one.</summary>
    bool IsKnown { get; }

    /// <summary>Whether the other computer has ever merged values from this one.</summary>
    bool KnowsThis { get; }

    /// <summary>Whether the two saves have a past in common.</summary>
    bool HasMet => IsKnown || KnowsThis;

    /// <summary>Whether the value was written since this computer last read the other one's, and hasn't arrived through a third one.</summary>
    bool HasNews(string key);

    /// <summary>Whether no other computer, including this one, has written the value later.</summary>
    bool IsLatest(string key);

    /// <summary>Whether the other computer has merged this computer's latest value for the key, and everything that this one has merged since.</summary>
    bool Knows(string key);
}
