namespace Gridwise.Engine;

public enum ControlState
{
    Normal,
    Highlighted,
    Pressed,
    Chosen,
    Disabled,
}
