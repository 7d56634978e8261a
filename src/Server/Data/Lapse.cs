namespace Gridwise.Server.Data;

/// <summary>A gap in the versions that this database has given, left when it was restored from a backup. A game that knows a version in the gap has data from before that.</summary>
public sealed class Lapse
{
    public long After { get; set; }

    public long Before { get; set; }
}
