namespace Gridwise.Engine;

/// <summary>The axis that a layout works on. Its value is the index in a vector.</summary>
public enum LayoutAxis
{
    Horizontal,
    Vertical,
}
