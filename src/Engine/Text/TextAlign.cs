namespace Gridwise.Engine;

/// <summary>The horizontal alignment of a text's lines.</summary>
public enum TextAlign
{
    Left,
    Centre,
    Right,
}
