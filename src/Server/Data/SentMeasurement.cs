namespace Gridwise.Server.Data;

/// <summary>An event in the game of a player who has agreed to send usage data.</summary>
public sealed class SentMeasurement
{
    public string Owner { get; set; } = "";

    /// <summary>The time of the event by the player's clock.</summary>
    public DateTime Time { get; set; }

    public string Name { get; set; } = "";

    /// <summary>Texts and numbers by name, as JSON.</summary>
    public string Parameters { get; set; } = "";

    public DateTime Received { get; set; }
}
