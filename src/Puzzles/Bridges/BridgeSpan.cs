namespace Gridwise.Puzzles.Bridges;

/// <summary>The visible bridges between two islands. They change at once.</summary>
public sealed class BridgeSpan
{
    public int Bridges { get; set; }

    /// <summary>The number of bridges that are shown as wrong.</summary>
    public int Wrong { get; set; }
}
