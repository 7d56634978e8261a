using HarfBuzzSharp;

namespace Gridwise.Engine;

/// <summary>A text converted to glyphs at its full size, all in a single line.</summary>
internal sealed class ShapedText
{
    /// <summary>The height of an inline picture, as a multiple of the font size.</summary>
    public const float PictureSize = 1.1f;

    /// <summary>The first letter after the Latin ones.</summary>
    private const char Greek = '\u0370';

    private static readonly Feature Tabular = new(Tag.Parse("tnum"), 1, 0, uint.MaxValue);
    private static readonly Feature NoLigatures = new(Tag.Parse("liga"), 0, 0, uint.MaxValue);
    private static readonly Feature NoContextual = new(Tag.Parse("clig"), 0, 0, uint.MaxValue);

    private static readonly Feature[][] Features =
    [
        [],
        [Tabular],
        [NoLigatures, NoContextual],
        [Tabular, NoLigatures, NoContextual],
    ];

    private readonly FontStore fonts;
    private readonly TextWords words;
    private readonly List<Glyph> glyphs;
    private readonly List<Run> runs = [];
    private float pen;

    public ShapedText(FontStore fonts, in TextWords words)
    {
        this.fonts = fonts;
        this.words = words;
        (Characters, var spans) = TagReader.Read(words.Value, new TextStyle(words.Face, words.Size), words.Tags);
        glyphs = new List<Glyph>(Characters.Length);
        Edges = new float[Characters.Length + 1];
        BaseFont = fonts.Find(words.Face);
        for (var i = 0; i < spans.Count; i++)
            ShapeSpan(spans[i].Start, i + 1 < spans.Count ? spans[i + 1].Start : Characters.Length, spans[i].Style);
        Edges[^1] = pen;
    }

    /// <summary>The text without tags.</summary>
    public string Characters { get; }

    /// <summary>The position of each character in the line, followed by the end of the last one.</summary>
    public float[] Edges { get; }

    /// <summary>The glyphs in the order of the characters.</summary>
    public IReadOnlyList<Glyph> Glyphs => glyphs;

    /// <summary>The parts with the same font and style, in order. Every character except line breaks is in one.</summary>
    public IReadOnlyList<Run> Runs => runs;

    public FontFile? BaseFont { get; }

    /// <summary>Whether no font was there for some of the characters.</summary>
    public bool LacksFont { get; private set; }

    /// <summary>Whether some of the text is read from right to left.</summary>
    public bool HasRightToLeft { get; private set; }

    public float BaseSize => words.Size;

    public Face BaseFace => words.Face;

    /// <summary>The largest font size in a range of characters.</summary>
    public float LargestSize(int start, int end)
    {
        if (runs.Count == 1)
            return runs[0].Style.Size;
        float size = 0;
        foreach (var run in runs)
            if (run.Start < end && run.End > start)
                size = Math.Max(size, run.Style.Size);
        if (size > 0)
            return size;
        // An empty line gets the height of the text before it.
        foreach (var run in runs)
            if (run.Start <= start)
                size = run.Style.Size;
        return size > 0 ? size : words.Size;
    }

    private void ShapeSpan(int start, int end, TextStyle style)
    {
        var font = fonts.Find(style.Face);
        var thickened = style.Bold && style.Face.Bold is null;
        if (style is { Bold: true, Face.Bold: { } bold })
            font = fonts.Find(bold);
        if (style.Picture is not null)
        {
            AddPicture(start, style);
            return;
        }
        while (start < end)
        {
            if (Characters[start] == '\n')
            {
                Edges[start++] = pen;
                continue;
            }
            var next = Characters.AsSpan(start, end - start).IndexOf('\n');
            var stop = next < 0 ? end : start + next;
            if (font is not null && font.Holds(Characters.AsSpan(start, stop - start)))
                Shape(start, stop, font, style, thickened);
            else
                ShapeWithFallbacks(start, stop, font, style, thickened);
            start = stop;
        }
    }

    private void ShapeWithFallbacks(int start, int end, FontFile? font, TextStyle style, bool thickened)
    {
        while (start < end)
        {
            var holder = HolderAt(start, font, style, out var length);
            var stop = start + length;
            // A word in another alphabet keeps its font, even if the game's own has a few of its letters.
            while (stop < end && holder is not null && HolderAt(stop, Characters[stop] >= Greek ? holder : font, style, out length) == holder)
                stop += length;
            if (holder is not null)
                Shape(start, stop, holder, style, thickened);
            else
            {
                LacksFont |= !InlinePictures.Draws(Characters[start]);
                AddPicture(start, style with { Picture = InlinePictures.NameOf(Characters[start]) });
                for (var i = start + 1; i < stop; i++)
                    Edges[i] = pen;
            }
            start = stop;
        }
    }

    private FontFile? HolderAt(int index, FontFile? font, TextStyle style, out int length)
    {
        length = char.IsSurrogatePair(Characters, index) ? 2 : 1;
        if (InlinePictures.Draws(Characters[index]))
            return null;
        return fonts.Find(font, length == 2 ? char.ConvertToUtf32(Characters, index) : Characters[index], style.Face);
    }

    private void AddPicture(int index, TextStyle style)
    {
        Edges[index] = pen;
        runs.Add(new Run(index, index + 1, null, style, false));
        pen += style.Advance > 0 ? style.Advance : InlinePictures.Shape(style.Picture!) * PictureSize * style.Size + words.LetterSpacing;
    }

    private void Shape(int start, int end, FontFile font, TextStyle style, bool thickened)
    {
        var buffer = fonts.Buffer;
        buffer.Reset();
        buffer.AddUtf16(Characters.AsSpan(), start, end - start);
        buffer.GuessSegmentProperties();
        var backwards = buffer.Direction == Direction.RightToLeft;
        HasRightToLeft |= backwards;
        var spaced = words.LetterSpacing != 0 || style.Advance > 0;
        font.Shaper.Shape(buffer, Features[(words.Tabular ? 1 : 0) + (spaced ? 2 : 0)]);
        var infos = buffer.GetGlyphInfoSpan();
        var positions = buffer.GetGlyphPositionSpan();
        var scale = style.Size / font.UnitsPerSize;
        var run = new Run(start, end, font, style, thickened);
        runs.Add(run);
        for (var (left, right) = (0, infos.Length); left < right; )
        {
            // A cluster can't be split: it is a letter with its accents, or a ligature. If a word is read from right to left, its first one is the last here.
            var first = (int)infos[backwards ? right - 1 : left].Cluster;
            var (i, last) = (left, right);
            if (backwards)
            {
                while (right > left && infos[right - 1].Cluster == first)
                    right--;
                i = right;
            }
            else
            {
                while (left < right && infos[left].Cluster == first)
                    left++;
                last = left;
            }
            var next = left < right ? (int)infos[backwards ? right - 1 : left].Cluster : end;
            float width = 0;
            for (var glyph = i; glyph < last; glyph++)
                width += positions[glyph].XAdvance * scale;
            var room = style.Advance > 0 ? style.Advance : width + words.LetterSpacing;
            var at = style.Advance > 0 ? pen + (room - width) / 2 : pen;
            for (; i < last; i++)
            {
                glyphs.Add(new Glyph((ushort)infos[i].Codepoint, run, first, at + positions[i].XOffset * scale, -positions[i].YOffset * scale));
                at += positions[i].XAdvance * scale;
            }
            for (var character = first; character < next; character++)
                Edges[character] = pen + (backwards && character > first ? room : room * (character - first) / (next - first));
            pen += room;
        }
    }

    /// <param name="X">The position in the unbroken line.</param>
    /// <param name="Y">The distance below the baseline.</param>
    internal readonly record struct Glyph(ushort Id, Run Run, int Character, float X, float Y);

    /// <param name="Font">Null for a picture.</param>
    internal sealed record Run(int Start, int End, FontFile? Font, TextStyle Style, bool Thickened);
}
