namespace Gridwise.Platform;

/// <summary>That the player takes part in a tournament, as his account has it.</summary>
public sealed record TournamentEntry
{
    /// <summary>The account's documents on tournaments.</summary>
    public const string Folder = "Tournament/", Progress = "/Progress/";

    public bool Registered_Status { get; init; }

    public string? Registered_Player { get; init; }

    /// <summary>The group that he plays in.</summary>
    public ulong Registered_Bucket { get; init; }

    public DateTime Registered_Time { get; init; }
}
