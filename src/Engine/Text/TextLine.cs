namespace Gridwise.Engine;

/// <summary>One line of a laid-out text.</summary>
/// <param name="Start">Its first character.</param>
/// <param name="End">After the last one that is seen: spaces at a line's end are not.</param>
/// <param name="Indent">What its first character stands in from the left.</param>
/// <param name="Width">With the indent.</param>
/// <param name="Top">From the text's upper edge.</param>
/// <param name="Baseline">From the text's upper edge.</param>
internal readonly record struct TextLine(int Start, int End, float Indent, float Width, float Top, float Height, float Baseline);
