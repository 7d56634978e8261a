namespace Gridwise.Engine;

/// <summary>Does something when it is pressed and let go.</summary>
public class Button : Selectable, IPointerClick, ISubmit
{
    /// <summary>Raised by a click, a tap, or a key that presses it.</summary>
    public event Action? Clicked;

    public virtual void OnPointerClick(PointerEvent pointer) => Press();

    public virtual void OnSubmit()
    {
        if (!CanReact) return;
        Flash();
        Press();
    }

    /// <summary>Acts as if it had been clicked, if it can react.</summary>
    public void Press()
    {
        if (CanReact) Clicked?.Invoke();
    }
}
