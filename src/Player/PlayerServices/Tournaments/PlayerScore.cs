namespace Gridwise.Player.PlayerServices;

/// <summary>A row of a tournament's score table. The members are named as in the published JSON.</summary>
public sealed record PlayerScore
{
    public int bucket { get; init; }

    public long score { get; init; }

    /// <summary>How many puzzles the score includes.</summary>
    public long puzzles { get; init; }

    public string? country { get; init; }

    public string? name { get; init; }

    public long entered { get; init; }
}
