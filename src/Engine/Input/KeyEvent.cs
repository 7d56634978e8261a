namespace Gridwise.Engine;

/// <summary>A key press.</summary>
public sealed class KeyEvent
{
    public Key Key { get; init; }

    public bool Shift { get; init; }

    /// <summary>Whether Control or the command key was down.</summary>
    public bool Control { get; init; }

    /// <summary>Whether this is an automatic repeat of a held key.</summary>
    public bool Repeat { get; init; }

    /// <summary>Set by a handler that doesn't use the key, to pass it on to the handlers above it in the tree, and finally to the game.</summary>
    public bool Passed { get; set; }
}
