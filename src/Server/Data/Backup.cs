namespace Gridwise.Server.Data;

/// <summary>A player's save as the last day of play had left it, before a new one changed it.</summary>
public sealed class Backup
{
    public string Owner { get; set; } = "";

    /// <summary>One of the five places, a letter.</summary>
    public string Slot { get; set; } = "";

    /// <summary>Tells it from what lies in the same place later.</summary>
    public string File { get; set; } = "";

    /// <summary>The day that began after it.</summary>
    public DateOnly Day { get; set; }

    /// <summary>All of its documents, as games are answered with them, packed.</summary>
    public byte[] Save { get; set; } = [];
}
