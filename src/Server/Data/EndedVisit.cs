namespace Gridwise.Server.Data;

/// <summary>Somebody has signed out: what that visit was known by opens nothing any more.</summary>
public sealed class EndedVisit
{
    public string Id { get; set; } = "";

    public DateTime Ended { get; set; }
}
