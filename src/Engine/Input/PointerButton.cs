namespace Gridwise.Engine;

/// <summary>The buttons of a pointer. A finger counts as the left button.</summary>
public enum PointerButton
{
    Left,
    Right,
    Middle,
}
