namespace Gridwise.Engine;

/// <summary>Takes keys while it, or something below it, has the keyboard focus.</summary>
public interface IKeyDown { void OnKeyDown(KeyEvent key); }

/// <summary>Takes typed text while it has the keyboard focus.</summary>
public interface ITextTyped { void OnTextTyped(string text); }

/// <summary>Told when it gets or loses the keyboard focus.</summary>
public interface IFocusChanged { void OnKeyboardFocusChanged(bool focused); }

/// <summary>Can be confirmed with Enter or Space while it has the keyboard focus.</summary>
public interface ISubmit { void OnSubmit(); }
