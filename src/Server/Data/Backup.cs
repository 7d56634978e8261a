namespace Gridwise.Server.Data;

/// <summary>A backup of a player's save, made before the first change of a new day of play.</summary>
public sealed class Backup
{
    public string Owner { get; set; } = "";

    /// <summary>One of the five slots, identified by a letter.</summary>
    public string Slot { get; set; } = "";

    /// <summary>A unique name, which identifies the backup after the slot has been reused.</summary>
    public string File { get; set; } = "";

    /// <summary>The first day after the backup.</summary>
    public DateOnly Day { get; set; }

    /// <summary>All documents of the save, as compressed JSON in the format in which games receive them.</summary>
    public byte[] Save { get; set; } = [];
}
