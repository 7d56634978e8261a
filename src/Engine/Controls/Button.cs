namespace Gridwise.Engine;

/// <summary>A control that reacts to a click, a tap or a key.</summary>
public class Button : Selectable, IPointerClick, ISubmit
{
    /// <summary>Raised by a click, a tap, or a key that presses it.</summary>
    public event Action? Clicked;

    public virtual void OnPointerClick(PointerEvent pointer) => Press();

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
