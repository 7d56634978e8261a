using HarfBuzzSharp;
using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>One font, ready to be shaped and drawn. Its measures are in font sizes.</summary>
internal sealed class FontFile : IDisposable
{
    private readonly SKTypeface typeface;
    private readonly SKFont font;

    public FontFile(string path)
    {
        using var blob = Blob.FromFile(path);
        using var face = new HarfBuzzSharp.Face(blob, 0);
        if (face.GlyphCount == 0) throw new InvalidDataException($"{path} is no font.");
        typeface = SKTypeface.FromFile(path) ?? throw new InvalidDataException($"{path} is no font.");
        UnitsPerSize = face.UnitsPerEm;
        Shaper = new Font(face);
        Shaper.SetScale(UnitsPerSize, UnitsPerSize);
        Shaper.SetFunctionsOpenType();
        // Unhinted and placed between pixels, so that a text is the same at every size and scale.
        font = new SKFont(typeface, 1000) { Subpixel = true, LinearMetrics = true, Hinting = SKFontHinting.None, Edging = SKFontEdging.Antialias };
        var metrics = font.Metrics;
        Ascent = -metrics.Ascent / 1000;
        Descent = metrics.Descent / 1000;
        CapHeight = metrics.CapHeight / 1000;
    }

    public Font Shaper { get; }

    public int UnitsPerSize { get; }

    public float Ascent { get; }

    public float Descent { get; }

    public float CapHeight { get; }

    /// <summary>Whether it has a shape for a character.</summary>
    public bool Holds(int character) => font.ContainsGlyph(character);

    /// <summary>Whether it has a shape for each character of a text.</summary>
    public bool Holds(ReadOnlySpan<char> text) => font.ContainsGlyphs(text);

    /// <summary>The font at a size. It is one object used again and again: don't keep it.</summary>
    public SKFont At(float size, bool thickened, bool slanted)
    {
        font.Size = size;
        font.Embolden = thickened;
        font.SkewX = slanted ? -0.2f : 0;
        return font;
    }

    public void Dispose()
    {
        font.Dispose();
        Shaper.Dispose();
        typeface.Dispose();
    }
}
