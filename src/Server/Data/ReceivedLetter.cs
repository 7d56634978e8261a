namespace Gridwise.Server.Data;

/// <summary>A player's letter, with the number that the publisher uses to answer it.</summary>
public sealed class ReceivedLetter
{
    public int Number { get; set; }

    public string Owner { get; set; } = "";

    /// <summary>The path of the letter's document.</summary>
    public string Path { get; set; } = "";

    public bool Answered { get; set; }
}
