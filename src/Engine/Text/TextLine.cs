namespace Gridwise.Engine;

/// <summary>One line of a laid-out text.</summary>
/// <param name="Start">The index of its first character.</param>
/// <param name="End">The index after its last visible character. Spaces at the end aren't included.</param>
/// <param name="Indent">The distance of its first character from the left.</param>
/// <param name="Width">The width, including the indent.</param>
/// <param name="Top">The distance from the text's upper edge.</param>
/// <param name="Baseline">The baseline's distance from the text's upper edge.</param>
internal readonly record struct TextLine(int Start, int End, float Indent, float Width, float Top, float Height, float Baseline);
