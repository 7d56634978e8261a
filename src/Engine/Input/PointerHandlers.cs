namespace Gridwise.Engine;

/// <summary>Marks a handler that also takes the right and middle mouse buttons. All others only get the left button, which stands for touch, too.</summary>
public interface IAnyButton;

/// <summary>Marks an object that opens where the player has clicked, so that he can use it with the second click of a double click.
/// That click doesn't count for anything else that has appeared there; see <see cref="InputState"/>.</summary>
public interface IOpensUnderPointer;

/// <summary>Called when the pointer is pressed on this object or one below it.</summary>
public interface IPointerDown
{
    void OnPointerDown(PointerEvent pointer);
}

/// <summary>Called when a pointer that was pressed here is released, wherever it is then.</summary>
public interface IPointerUp
{
    void OnPointerUp(PointerEvent pointer);
}

/// <summary>Called after a press and release on the same object, unless another object took a drag in between.</summary>
public interface IPointerClick
{
    void OnPointerClick(PointerEvent pointer);
}

/// <summary>Called when the pointer moves onto this object or one below it.</summary>
public interface IPointerEnter
{
    void OnPointerEnter(PointerEvent pointer);
}

/// <summary>Called when the pointer leaves this object and all below it.</summary>
public interface IPointerExit
{
    void OnPointerExit(PointerEvent pointer);
}

/// <summary>Called on a press that may become a drag.</summary>
public interface IPotentialDrag
{
    void OnPotentialDrag(PointerEvent pointer);
}

/// <summary>Called when the pointer has moved far enough for a drag.</summary>
public interface IBeginDrag
{
    void OnBeginDrag(PointerEvent pointer);
}

/// <summary>Called for each movement during a drag.</summary>
public interface IDrag
{
    void OnDrag(PointerEvent pointer);
}

/// <summary>Called when a drag ends, whether the player has let go or it was cancelled.</summary>
public interface IEndDrag
{
    void OnEndDrag(PointerEvent pointer);
}

/// <summary>Called when another object is dropped here.</summary>
public interface IDrop
{
    void OnDrop(PointerEvent pointer);
}

/// <summary>Called when the wheel is turned over this object or one below it.</summary>
public interface IScroll
{
    void OnScroll(PointerEvent pointer);
}
