namespace Gridwise.Rules.Bridges;

/// <summary>The sides on which bridges leave an island, in the order in which stored bytes and reasoning take them.</summary>
public enum Side
{
    North,
    East,
    South,
    West,
}
