namespace Gridwise.Engine;

/// <summary>The vertical alignment of a text.</summary>
public enum TextVerticalAlign
{
    Top,
    Middle,
    Bottom,
}
