namespace Gridwise.Engine;

/// <summary>All that decides which glyphs a text has and how they follow each other.</summary>
internal readonly record struct TextWords(string Value, Face Face, float Size, float LetterSpacing, bool Tabular, bool Tags);

/// <summary>All that decides how a text stands in lines. Width and height are infinite where they don't matter, so that equal texts in different rectangles share one layout.</summary>
internal readonly record struct TextSetting(TextWords Words, float LineHeight, bool Wrap, bool Even, float ShrinkTo, float Width, float Height);
