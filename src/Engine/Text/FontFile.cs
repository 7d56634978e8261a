using HarfBuzzSharp;
using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>A loaded font, ready for shaping and drawing. Its measures are multiples of the font size.</summary>
internal sealed class FontFile : IDisposable
{
    private readonly SKTypeface typeface;
    private readonly SKFont font;

    public FontFile(string path)
    {
        // HarfBuzz can't open the file itself: on Windows, it doesn't find folders with foreign letters, such as a Polish name on a German computer.
        var data = SKData.CreateCopy(File.ReadAllBytes(path));
        using var blob = new Blob(data.Data, (int)data.Size, MemoryMode.ReadOnly, data.Dispose);
        using var face = new HarfBuzzSharp.Face(blob, 0);
        if (face.GlyphCount == 0)
            throw new InvalidDataException($"{path} is no font.");
        typeface = SKTypeface.FromData(data) ?? throw new InvalidDataException($"{path} is no font.");
        UnitsPerSize = face.UnitsPerEm;
        Shaper = new Font(face);
        Shaper.SetScale(UnitsPerSize, UnitsPerSize);
        Shaper.SetFunctionsOpenType();
        // No hinting, and positions between pixels, so that a text has the same proportions at every size.
        font = new SKFont(typeface, 1000)
        {
            Subpixel = true,
            LinearMetrics = true,
            Hinting = SKFontHinting.None,
            Edging = SKFontEdging.Antialias,
        };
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

    /// <summary>Whether the font has a glyph for a character.</summary>
    public bool Holds(int character) => font.ContainsGlyph(character);

    /// <summary>Whether the font has glyphs for all characters of a text.</summary>
    public bool Holds(ReadOnlySpan<char> text) => font.ContainsGlyphs(text);

    /// <summary>The font at a certain size. The object is reused, so don't store it.</summary>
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
