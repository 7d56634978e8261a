namespace Gridwise.Engine;

/// <summary>The states of a control. Each has its own tint.</summary>
public enum ControlState
{
    Normal,
    Highlighted,
    Pressed,
    Chosen,
    Disabled,
}
