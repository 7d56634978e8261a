namespace Gridwise.Engine;

/// <summary>All that decides which glyphs a text has and how they follow each other.</summary>
internal readonly record struct TextWords(string Value, Face Face, float Size, float LetterSpacing, bool Tabular, bool Tags);
