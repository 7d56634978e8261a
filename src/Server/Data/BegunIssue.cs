namespace Gridwise.Server.Data;

/// <summary>An issue that a player has started. It is kept in the version that he has.</summary>
public sealed class BegunIssue
{
    public string Owner { get; set; } = "";

    public string Name { get; set; } = "";

    public string Hash { get; set; } = "";
}

/// <summary>A file, identified by the hash of its content. It is only stored once, as most players have started the same issues.</summary>
public sealed class StoredFile
{
    public string Hash { get; set; } = "";

    public byte[] Bytes { get; set; } = [];

    public int Length { get; set; }
}
