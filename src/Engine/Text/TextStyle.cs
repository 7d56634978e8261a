namespace Gridwise.Engine;

/// <summary>How a stretch of a text looks, after all tags before it.</summary>
/// <param name="Advance">The fixed room of each character; 0 for the font's own.</param>
/// <param name="Picture">The name of the picture that stands here instead of letters.</param>
internal sealed record TextStyle(Face Face, float Size, bool Bold = false, bool Italic = false, bool Strike = false, Color? Color = null, float Advance = 0, string? Picture = null);
