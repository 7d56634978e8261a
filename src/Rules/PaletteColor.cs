namespace Gridwise.Rules;

/// <summary>An opaque colour of a puzzle's palette.</summary>
public readonly record struct PaletteColor(byte Red, byte Green, byte Blue);
