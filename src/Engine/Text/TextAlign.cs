namespace Gridwise.Engine;

/// <summary>Where the lines of a text stand between left and right.</summary>
public enum TextAlign
{
    Left,
    Centre,
    Right,
    /// <summary>Both edges even, save for the last line of a paragraph.</summary>
    Justify,
}
