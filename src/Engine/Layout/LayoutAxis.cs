namespace Gridwise.Engine;

public enum LayoutAxis
{
    Horizontal,
    Vertical,
}
