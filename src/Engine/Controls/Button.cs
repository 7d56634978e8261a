namespace Gridwise.Engine;

/// <summary>A control that reacts to a click, a tap or a key.</summary>
public class Button : Selectable, IPointerClick, ISubmit
{
    /// <summary>Raised by a click, a tap, or a key that presses it.</summary>
    public event Action? Clicked;

    /// <summary>Whether the next press does something else than the last one, such as undoing it. The second click of a double click is then ignored.</summary>
    public bool Toggles { get; set; }

    public virtual void OnPointerClick(PointerEvent pointer)
    {
        if (!Toggles || !pointer.IsRepeated)
            Press();
    }

    public virtual void OnSubmit()
    {
        if (!CanReact)
            return;
        Flash();
        Press();
    }

    /// <summary>Does what a click does, if the button can react.</summary>
    public void Press()
    {
        if (CanReact)
            Clicked?.Invoke();
    }
}
