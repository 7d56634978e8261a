namespace Gridwise.Engine;

/// <summary>The buttons a pointer can have; a finger has the left one.</summary>
public enum PointerButton
{
    Left,
    Right,
    Middle,
}
