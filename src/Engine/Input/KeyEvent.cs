namespace Gridwise.Engine;

/// <summary>A key that went down.</summary>
public sealed class KeyEvent
{
    public Key Key { get; init; }

    public bool Shift { get; init; }

    /// <summary>Control, or the command key.</summary>
    public bool Control { get; init; }

    /// <summary>True when the key was held until it repeated.</summary>
    public bool Repeat { get; init; }

    /// <summary>A handler that has no use for the key sets this and leaves it to what stands above, and to the game at last.</summary>
    public bool Passed { get; set; }
}
