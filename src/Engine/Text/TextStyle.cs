namespace Gridwise.Engine;

/// <summary>The style of a part of a text, from all its tags.</summary>
/// <param name="Advance">The fixed width of each character; 0 for the font's own.</param>
/// <param name="Picture">The name of the picture that is shown here instead of letters.</param>
internal sealed record TextStyle(
    Face Face,
    float Size,
    bool Bold = false,
    bool Italic = false,
    bool Strike = false,
    Color? Color = null,
    float Advance = 0,
    string? Picture = null
);
