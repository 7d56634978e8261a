namespace Gridwise.Engine;

/// <summary>Handles keys while its object, or one below it, has the keyboard focus.</summary>
public interface IKeyDown
{
    void OnKeyDown(KeyEvent key);
}

/// <summary>Handles typed text while its object has the keyboard focus.</summary>
public interface ITextTyped
{
    void OnTextTyped(string text);
}

/// <summary>Is told when its object gets or loses the keyboard focus.</summary>
public interface IFocusChanged
{
    void OnKeyboardFocusChanged(bool focused);
}

/// <summary>Handles Enter and Space while its object has the keyboard focus.</summary>
public interface ISubmit
{
    void OnSubmit();
}
