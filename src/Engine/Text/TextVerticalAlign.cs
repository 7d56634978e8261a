namespace Gridwise.Engine;

/// <summary>Where a text stands between top and bottom.</summary>
public enum TextVerticalAlign
{
    Top,
    Middle,
    Bottom,
}
