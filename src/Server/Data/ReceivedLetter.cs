namespace Gridwise.Server.Data;

/// <summary>The number by which the publisher answers a player's letter.</summary>
public sealed class ReceivedLetter
{
    public int Number { get; set; }

    public string Owner { get; set; } = "";

    /// <summary>The document that the letter is.</summary>
    public string Path { get; set; } = "";

    public bool Answered { get; set; }
}
