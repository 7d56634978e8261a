namespace Gridwise.Engine;

/// <summary>Marks a handler that also takes the right and middle button. All others are written for fingers, which the left button stands for; the rest passes them by.</summary>
public interface IAnyButton;

/// <summary>The pointer went down on the object or something below it.</summary>
public interface IPointerDown { void OnPointerDown(PointerEvent pointer); }

/// <summary>The pointer that went down here went up, wherever it is now.</summary>
public interface IPointerUp { void OnPointerUp(PointerEvent pointer); }

/// <summary>Down and up on the same object, with no drag by another between.</summary>
public interface IPointerClick { void OnPointerClick(PointerEvent pointer); }

/// <summary>The pointer came over the object or something below it.</summary>
public interface IPointerEnter { void OnPointerEnter(PointerEvent pointer); }

/// <summary>The pointer left the object and all below it.</summary>
public interface IPointerExit { void OnPointerExit(PointerEvent pointer); }

/// <summary>A press that may become a drag.</summary>
public interface IPotentialDrag { void OnPotentialDrag(PointerEvent pointer); }

/// <summary>The press has travelled far enough to be a drag.</summary>
public interface IBeginDrag { void OnBeginDrag(PointerEvent pointer); }

/// <summary>The object is dragged a step further.</summary>
public interface IDrag { void OnDrag(PointerEvent pointer); }

/// <summary>The drag is over: let go, or taken away.</summary>
public interface IEndDrag { void OnEndDrag(PointerEvent pointer); }

/// <summary>Something from elsewhere was dragged here and let go.</summary>
public interface IDrop { void OnDrop(PointerEvent pointer); }

/// <summary>The wheel was turned above the object or something below it.</summary>
public interface IScroll { void OnScroll(PointerEvent pointer); }
