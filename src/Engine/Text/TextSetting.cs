namespace Gridwise.Engine;

/// <summary>All inputs of a text's layout. Width and height are infinite where they don't matter,
/// so that equal texts in different rectangles share one layout.</summary>
internal readonly record struct TextSetting(TextWords Words, float LineHeight, bool Wrap, bool Even, float ShrinkTo, float Width, float Height);
