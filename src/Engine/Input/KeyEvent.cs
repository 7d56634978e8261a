namespace Gridwise.Engine;

/// <summary>A key that went down.</summary>
public sealed class KeyEvent
{
    public Key Key { get; init; }

    public bool Shift { get; init; }

    /// <summary>Control, or the command key.</summary>
    public bool Control { get; init; }

    public bool Alt { get; init; }

    /// <summary>True when the key was held until it repeated.</summary>
    public bool Repeat { get; init; }

    /// <summary>A handler that has no use for the key sets this and leaves it to what stands above, and to the game at last.</summary>
    public bool Passed { get; set; }
}

/// <summary>Takes keys while it, or something below it, has the keyboard focus.</summary>
public interface IKeyDown { void OnKeyDown(KeyEvent key); }

/// <summary>Takes typed text while it has the keyboard focus.</summary>
public interface ITextTyped { void OnTextTyped(string text); }

/// <summary>Told when it gets or loses the keyboard focus.</summary>
public interface IFocusChanged { void OnKeyboardFocusChanged(bool focused); }

/// <summary>Can be confirmed with Enter or Space while it has the keyboard focus.</summary>
public interface ISubmit { void OnSubmit(); }
