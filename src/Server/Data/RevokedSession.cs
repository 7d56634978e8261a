namespace Gridwise.Server.Data;

/// <summary>A session that the player has signed out of. Its tokens can't be renewed any more.</summary>
public sealed class RevokedSession
{
    public string Id { get; set; } = "";

    public DateTime Ended { get; set; }
}
