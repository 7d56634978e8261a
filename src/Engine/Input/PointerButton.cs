namespace Gridwise.Engine;

public enum PointerButton
{
    Left,
    Right,
    Middle,
}
