namespace Gridwise.Engine;

/// <summary>Where a text stands between top and bottom.</summary>
public enum TextVerticalAlign
{
    Top,
    Middle,
    Bottom,
    /// <summary>The first line's letters stand on the rectangle's lower edge.</summary>
    Baseline,
}
