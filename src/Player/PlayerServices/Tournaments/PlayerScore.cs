namespace Gridwise.Player.PlayerServices;

/// <summary>A row of a tournament's score table, under the names that it is published with.</summary>
public sealed record PlayerScore
{
    public int bucket { get; init; }

    public long score { get; init; }

    /// <summary>How many were counted for it.</summary>
    public long puzzles { get; init; }

    public string? country { get; init; }

    public string? name { get; init; }

    public long entered { get; init; }
}
