namespace Gridwise.Server.Data;

/// <summary>A gap in the versions of this database, which remains after it was restored from a backup.
/// If a game knows a version inside the gap, it has data from before the restoration.</summary>
public sealed class VersionGap
{
    public long After { get; set; }

    public long Before { get; set; }
}
