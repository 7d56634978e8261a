namespace Gridwise.Platform;

/// <summary>The player's registration for a tournament, as stored in the account.</summary>
public sealed record TournamentEntry
{
    /// <summary>The folders of the account's documents about tournaments.</summary>
    public const string Folder = "Tournament/";
    public const string Progress = "/Progress/";

    public bool Registered_Status { get; init; }

    public string? Registered_Player { get; init; }

    /// <summary>The player's group.</summary>
    public ulong Registered_Bucket { get; init; }

    public DateTime Registered_Time { get; init; }
}
