namespace Gridwise.Rules.Bridges;

/// <summary>The sides of an island. Stored bytes and hints use this order.</summary>
public enum Side
{
    North,
    East,
    South,
    West,
}
