namespace Gridwise.Engine;

/// <summary>The direction a layout works along; its number is the vector's part.</summary>
public enum LayoutAxis
{
    Horizontal,
    Vertical,
}
