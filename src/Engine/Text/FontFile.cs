using HarfBuzzSharp;
using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>A loaded font, ready for shaping and drawing. Its measures are multiples of the font size.</summary>
internal sealed class FontFile : IDisposable
{
    private readonly SKTypeface typeface;
    private readonly SKFont font;

    private FontFile(SKTypeface typeface, HarfBuzzSharp.Face face)
    {
        this.typeface = typeface;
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

    /// <summary>Opens one of the game's own fonts.</summary>
    public static FontFile Open(string path)
    {
        // HarfBuzz can't open the file itself: on Windows, it doesn't find folders with foreign letters, such as a Polish name on a German computer.
        var data = SKData.CreateCopy(File.ReadAllBytes(path));
        using var blob = new Blob(data.Data, (int)data.Size, MemoryMode.ReadOnly, data.Dispose);
        using var face = new HarfBuzzSharp.Face(blob, 0);
        if (face.GlyphCount == 0)
            throw new InvalidDataException($"{path} is no font.");
        return new FontFile(SKTypeface.FromData(data) ?? throw new InvalidDataException($"{path} is no font."), face);
    }

    /// <summary>Uses a font of the system. HarfBuzz only gets the tables that it asks for, as these fonts can be very large.</summary>
    public static FontFile Use(SKTypeface typeface)
    {
        using var face = new HarfBuzzSharp.Face((_, tag) => TableOf(typeface, tag));
        return new FontFile(typeface, face);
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

    private static Blob TableOf(SKTypeface typeface, uint tag)
    {
        if (!typeface.TryGetTableData(tag, out var table))
            return Blob.Empty;
        var data = SKData.CreateCopy(table);
        return new Blob(data.Data, (int)data.Size, MemoryMode.ReadOnly, data.Dispose);
    }

    public void Dispose()
    {
        font.Dispose();
        Shaper.Dispose();
        typeface.Dispose();
    }
}
