namespace Gridwise.Engine;

/// <summary>All inputs that determine a text's glyphs and their distances.</summary>
internal readonly record struct TextWords(string Value, Face Face, float Size, float LetterSpacing, bool Tabular, bool Tags);
