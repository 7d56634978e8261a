namespace Gridwise.Engine;

/// <summary>A text divided into lines, and shrunk if necessary.</summary>
internal sealed class TextLayout
{
    /// <summary>Tolerates rounding errors, so that a text fits into the width that it has asked for.</summary>
    private const float Tolerance = 0.05f;

    private const int FitSteps = 9;

    private readonly TextSetting setting;
    private readonly List<TextLine> lines = [];
    private readonly float lineHeight;
    private float measure;
    private TextPieces? pieces;
    private bool brokeWord;
    private readonly RightToLeft? order;

    public TextLayout(ShapedText shaped, in TextSetting setting)
    {
        Shaped = shaped;
        this.setting = setting;
        lineHeight = setting.LineHeight > 0 ? setting.LineHeight : shaped.BaseFace.LineHeight;
        Ratio = 1;
        measure = setting.Width;
        Break();
        if (setting.ShrinkTo > 0 && setting.ShrinkTo < shaped.BaseSize && !Fits)
            Shrink();
        if (setting.Even && lines.Count > 1 && !brokeWord)
            MakeEven();
        if (!shaped.HasRightToLeft)
            return;
        order = new RightToLeft(shaped);
        foreach (var line in lines)
            order.Arrange(line);
    }

    public ShapedText Shaped { get; }

    /// <summary>The remaining fraction of the font size after shrinking.</summary>
    public float Ratio { get; private set; }

    public IReadOnlyList<TextLine> Lines => lines;

    public float Width { get; private set; }

    public float Height { get; private set; }

    /// <summary>The prepared drawing. It is only created when needed, as many texts are only measured.</summary>
    public TextPieces Pieces => pieces ??= new TextPieces(this);

    /// <summary>Whether the layout is the same in a rectangle of this size.</summary>
    public bool Suits(float width, float height) =>
        (setting.Width == width || float.IsInfinity(setting.Width)) && (setting.Height == height || float.IsInfinity(setting.Height));

    /// <summary>The index of the line with this character.</summary>
    public int LineOf(int character)
    {
        var line = 0;
        while (line + 1 < lines.Count && lines[line + 1].Start <= character)
            line++;
        return line;
    }

    /// <summary>Converts a position of a character in the unbroken text to the distance from its line's start.</summary>
    public float Place(in TextLine line, int character, float x) => line.Indent + (x + (order?.MoveOf(character) ?? 0) - Shaped.Edges[line.Start]) * Ratio;

    /// <summary>The left and right edges of a part of a line, from the line's start.</summary>
    public (float Left, float Right) Sides(in TextLine line, int start, int end)
    {
        if (order is null)
            return (Place(line, start, Shaped.Edges[start]), Place(line, start, Shaped.Edges[end]));
        var (left, right) = (float.PositiveInfinity, float.NegativeInfinity);
        for (var i = start; i < end; i++)
            (left, right) = (Math.Min(left, Place(line, i, Shaped.Edges[i])), Math.Max(right, Place(line, i, Shaped.Edges[i + 1])));
        return (left, right);
    }

    /// <summary>The distance from a line's start to the caret in front of this character.</summary>
    public float CaretAt(in TextLine line, int character)
    {
        if (order is null)
            return line.Indent + (Shaped.Edges[character] - Shaped.Edges[line.Start]) * Ratio;
        if (line.Start == line.End)
            return line.Indent;
        // Spaces at the end of a line take no room.
        var last = Math.Min(character, line.End) - 1;
        return last < line.Start
            ? Place(line, line.Start, Shaped.Edges[order.IsBackwards(line.Start) ? line.Start + 1 : line.Start])
            : Place(line, last, Shaped.Edges[order.IsBackwards(last) ? last : last + 1]);
    }

    /// <summary>Whether the text fits into the rectangle. The empty space above the first and below the last line may extend beyond it.</summary>
    public bool Fits =>
        !brokeWord && Width <= setting.Width + Tolerance && Height - Math.Max(0, lineHeight - 1) * Shaped.BaseSize * Ratio <= setting.Height + Tolerance;

    private void Shrink()
    {
        float fits = setting.ShrinkTo / Shaped.BaseSize;
        float tooLarge = 1;
        for (var step = 0; step < FitSteps; step++)
        {
            Ratio = (fits + tooLarge) / 2;
            Break();
            if (Fits)
                fits = Ratio;
            else
                tooLarge = Ratio;
        }
        Ratio = fits;
        Break();
    }

    /// <summary>Reduces the width as far as possible without needing another line. That avoids a single word in the last line.</summary>
    private void MakeEven()
    {
        var (count, tooNarrow, fits) = (lines.Count, 0f, Width);
        for (var step = 0; step < FitSteps; step++)
        {
            measure = (tooNarrow + fits) / 2;
            Break();
            if (lines.Count == count && !brokeWord)
                fits = measure;
            else
                tooNarrow = measure;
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
        for (var start = 0; text.Length > 0 && start <= text.Length; )
        {
            var end = text.IndexOf('\n', start);
            if (end < 0)
                end = text.Length;
            // In a list, indent wrapped lines to start below the item's text, not below its bullet.
            var (hanging, indent) = (text.AsSpan(start, end - start).StartsWith("■ ") ? Shaped.Edges[start + 2] - Shaped.Edges[start] : 0, 0f);
            do
            {
                var stop = setting.Wrap ? FindLineEnd(start, end, limit - indent) : end;
                Add(start, stop, indent * Ratio);
                (start, indent) = (stop, hanging);
            } while (start < end);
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
                if (chance > start)
                    return chance;
                brokeWord = true;
                return char.IsLowSurrogate(text[i]) && i - 1 > start ? i - 1 : i;
            }
            if (text[i] is '-' or '–' or '—' && i > start && char.IsLetter(text[i - 1]) && i + 1 < end && char.IsLetter(text[i + 1]))
                chance = i + 1;
        }
        return end;
    }

    private void Add(int start, int stop, float indent)
    {
        var end = stop;
        while (end > start && Shaped.Characters[end - 1] == ' ')
            end--;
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
