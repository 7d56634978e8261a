namespace Gridwise.Engine;

/// <summary>What a control shows by its tint.</summary>
public enum ControlState
{
    Normal,
    Highlighted,
    Pressed,
    Chosen,
    Disabled,
}
