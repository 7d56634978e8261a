namespace Gridwise.Engine;

/// <summary>Marks a handler that also takes the right and middle button. All others are written for fingers, which the left button stands for; the rest passes them by.</summary>
public interface IAnyButton;

/// <summary>The pointer went down on the object or something below it.</summary>
public interface IPointerDown { void OnPointerDown(PointerEvent pointer); }

/// <summary>The pointer that went down here went up, wherever it is now.</summary>
public interface IPointerUp { void OnPointerUp(PointerEvent pointer); }

/// <summary>Down and up on the same object, with no drag by another between.</summary>
public interface IPointerClick { void OnPointerClick(PointerEvent pointer); }

public interface IPointerEnter { void OnPointerEnter(PointerEvent pointer); }

public interface IPointerExit { void OnPointerExit(PointerEvent pointer); }

/// <summary>A press that may become a drag.</summary>
public interface IPotentialDrag { void OnPotentialDrag(PointerEvent pointer); }

public interface IBeginDrag { void OnBeginDrag(PointerEvent pointer); }

public interface IDrag { void OnDrag(PointerEvent pointer); }

public interface IEndDrag { void OnEndDrag(PointerEvent pointer); }

/// <summary>Something from elsewhere was dragged here and let go.</summary>
public interface IDrop { void OnDrop(PointerEvent pointer); }

public interface IScroll { void OnScroll(PointerEvent pointer); }
