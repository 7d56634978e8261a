namespace Gridwise.Engine;

/// <summary>A text parted into lines, and shrunk if its setting asks for it.</summary>
internal sealed class TextLayout
{
    /// <summary>Forgives what rounding adds, so that a text fits the width it asked for.</summary>
    private const float Tolerance = 0.05f;

    private const int FitSteps = 9;

    private readonly TextSetting setting;
    private readonly List<TextLine> lines = [];
    private readonly float lineHeight;
    private float measure;
    private TextPieces? pieces;
    private bool brokeWord;

    public TextLayout(ShapedText shaped, in TextSetting setting)
    {
        Shaped = shaped;
        this.setting = setting;
        lineHeight = setting.LineHeight > 0 ? setting.LineHeight : shaped.BaseFace.LineHeight;
        Ratio = 1;
        measure = setting.Width;
        Break();
        if (setting.ShrinkTo > 0 && setting.ShrinkTo < shaped.BaseSize && !Fits) Shrink();
        if (setting.Even && lines.Count > 1 && !brokeWord) MakeEven();
    }

    public ShapedText Shaped { get; }

    /// <summary>The share of its size that is left after shrinking.</summary>
    public float Ratio { get; private set; }

    public IReadOnlyList<TextLine> Lines => lines;

    public float Width { get; private set; }

    public float Height { get; private set; }

    /// <summary>What is painted; made when it is first asked for, since much is only measured.</summary>
    public TextPieces Pieces => pieces ??= new TextPieces(this);

    /// <summary>Whether it stands in a rectangle of this size as it stood in its own.</summary>
    public bool Suits(float width, float height) =>
        (setting.Width == width || float.IsInfinity(setting.Width)) && (setting.Height == height || float.IsInfinity(setting.Height));

    /// <summary>The line a character stands in.</summary>
    public int LineOf(int character)
    {
        var line = 0;
        while (line + 1 < lines.Count && lines[line + 1].Start <= character) line++;
        return line;
    }

    /// <summary>Where a place on the endless line stands, measured from a line's start.</summary>
    public float Place(in TextLine line, float x) => line.Indent + (x - Shaped.Edges[line.Start]) * Ratio;

    /// <summary>The first and last line may stand out by their leading, which holds no ink.</summary>
    private bool Fits => !brokeWord && Width <= setting.Width + Tolerance &&
        Height - Math.Max(0, lineHeight - 1) * Shaped.BaseSize * Ratio <= setting.Height + Tolerance;

    private void Shrink()
    {
        float fits = setting.ShrinkTo / Shaped.BaseSize, tooLarge = 1;
        for (var step = 0; step < FitSteps; step++)
        {
            Ratio = (fits + tooLarge) / 2;
            Break();
            if (Fits) fits = Ratio;
            else tooLarge = Ratio;
        }
        Ratio = fits;
        Break();
    }

    /// <summary>The narrowest measure that takes no further line, so that no word is left alone in the last one.</summary>
    private void MakeEven()
    {
        var (count, tooNarrow, fits) = (lines.Count, 0f, Width);
        for (var step = 0; step < FitSteps; step++)
        {
            measure = (tooNarrow + fits) / 2;
            Break();
            if (lines.Count == count && !brokeWord) fits = measure;
            else tooNarrow = measure;
        }
        measure = fits;
        Break();
    }

    private void Break()
    {
        lines.Clear();
        brokeWord = false;
        Width = Height = 0;
        var text = Shaped.Characters;
        var limit = measure / Ratio + Tolerance;
        for (var start = 0; text.Length > 0 && start <= text.Length;)
        {
            var end = text.IndexOf('\n', start);
            if (end < 0) end = text.Length;
            // What goes on from a line of a list stands below its words, not below its mark.
            var (hanging, indent) = (text.AsSpan(start, end - start).StartsWith("■ ") ? Shaped.Edges[start + 2] - Shaped.Edges[start] : 0, 0f);
            do
            {
                var stop = setting.Wrap ? FindLineEnd(start, end, limit - indent) : end;
                Add(start, stop, indent * Ratio);
                (start, indent) = (stop, hanging);
            }
            while (start < end);
            start = end + 1;
        }
    }

    private int FindLineEnd(int start, int end, float limit)
    {
        var text = Shaped.Characters;
        var edges = Shaped.Edges;
        var chance = start;
        for (var i = start; i < end; i++)
        {
            if (text[i] == ' ')
            {
                chance = i + 1;
                continue;
            }
            if (i > start && edges[i + 1] - edges[start] > limit)
            {
                if (chance > start) return chance;
                brokeWord = true;
                return char.IsLowSurrogate(text[i]) && i - 1 > start ? i - 1 : i;
            }
            if (text[i] is '-' or '–' or '—' && i > start && char.IsLetter(text[i - 1]) && i + 1 < end && char.IsLetter(text[i + 1])) chance = i + 1;
        }
        return end;
    }

    private void Add(int start, int stop, float indent)
    {
        var end = stop;
        while (end > start && Shaped.Characters[end - 1] == ' ') end--;
        var width = indent + (Shaped.Edges[end] - Shaped.Edges[start]) * Ratio;
        var size = Shaped.LargestSize(start, Math.Max(end, start + 1)) * Ratio;
        var height = size * lineHeight;
        var (ascent, descent) = Shaped.BaseFont is { } font ? (font.Ascent, font.Descent) : (0.95f, 0.25f);
        var baseline = Height + (height - (ascent + descent) * size) / 2 + ascent * size;
        lines.Add(new TextLine(start, end, indent, width, Height, height, baseline));
        Width = Math.Max(Width, width);
        Height += height;
    }
}
