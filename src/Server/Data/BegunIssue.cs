namespace Gridwise.Server.Data;

/// <summary>An issue that a player has begun, and goes on with as it was printed.</summary>
public sealed class BegunIssue
{
    public string Owner { get; set; } = "";

    public string Name { get; set; } = "";

    public string Hash { get; set; } = "";
}

/// <summary>A file by what stands in it: most players have begun the same issues.</summary>
public sealed class StoredFile
{
    public string Hash { get; set; } = "";

    public byte[] Bytes { get; set; } = [];

    public int Length { get; set; }
}
