namespace Gridwise.Server.Data;

/// <summary>Between these two versions none was given by this database. Whoever knows one of them has it from one that was set back to an earlier day since.</summary>
public sealed class Lapse
{
    public long After { get; set; }

    public long Before { get; set; }
}
