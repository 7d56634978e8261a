namespace Gridwise.Puzzles.WordSearch;

/// <summary>Paints the letters of a word snake, with lines over the found words and the one that is being traced.</summary>
public sealed class WordSnakeBoard : LetterBoard
{
    public const float TracedAlpha = 0.4f;

    /// <summary>The maximum width of the lines, at which an M or W fits into their round ends.</summary>
    private const float WidestLine = 92;
    private const float LineShare = 0.68f;

    /// <summary>The colours of the lines, in the order of the colour wheel. They are as bright as white letters on them allow.</summary>
    private static readonly Color[] snakePathColors =
    [
        .. new[]
        {
            0xC05757,
            0xC06D57,
            0xC07757,
            0xC08157,
            0xC08D57,
            0xC09557,
            0xC09F57,
            0xC0A457,
            0xC0AE57,
            0xC0B557,
            0xC0BA57,
            0xBDC056,
            0xADC056,
            0xA3C056,
            0x99C056,
            0x8DC056,
            0x83C056,
            0x71C056,
            0x6AC056,
            0x56C056,
            0x56C067,
            0x56C079,
            0x56C088,
            0x56C094,
            0x56C0A3,
            0x56C0B5,
            0x56BAC0,
            0x56A6C0,
            0x5697C0,
            0x568DC0,
            0x5680C0,
            0x5671C0,
            0x5665C0,
            0x5856C0,
            0x6A56C0,
            0x7956C0,
            0x8556C0,
            0x8D56C0,
            0x9956C0,
            0xAD56C0,
            0xBC56C0,
            0xC056B7,
            0xC056A3,
            0xC05697,
            0xC05680,
            0xC0566C,
        }.Select(static color => Color.Bytes((byte)((color >> 16) * 0.8f), (byte)((color >> 8 & 255) * 0.8f), (byte)((color & 255) * 0.8f))),
    ];

    /// <summary>The lines over found words, in the order of the list. Each covers the end of the previous one.</summary>
    public List<SnakeLine> Lines { get; } = [];

    /// <summary>The cells that the player is tracing.</summary>
    public List<int> Traced { get; } = [];

    public Color TracedColor { get; set; }

    protected override float Frame => 6;

    protected override float MiniatureShare => 0.6f;

    private float LineWidth => Miniature ? LineShare * CellSide : Math.Min(WidestLine, LineShare * CellSide);

    /// <summary>A colour for each word. They are evenly distributed over the colour wheel, and shuffled differently for each puzzle,
    /// while consecutive words, whose lines meet, get clearly different ones as long as there are any.</summary>
    public static Color[] ColorsFor(int words, int id)
    {
        const int apart = 10;
        var (random, wheel) = (new SeededRandom(id), snakePathColors.Length);
        var left = Enumerable.Range(0, words).Select(word => wheel * word / words).ToList();
        var order = new List<int>(words);
        while (left.Count > 0)
        {
            var different = left.FindAll(color => order.Count == 0 || Math.Abs(color - order[^1]) is >= apart and var way && way <= wheel - apart);
            var choice = different.Count > 0 ? different : left;
            order.Add(choice[random.Next(choice.Count)]);
            left.Remove(order[^1]);
        }
        return [.. order.Select(static color => snakePathColors[color])];
    }

    protected override void PaintDrawn(Painter painter)
    {
        foreach (var line in Lines)
            PaintPath(painter, line.Next is { } next ? line.Word.Cells.Append(next) : line.Word.Cells, line.Color.Fade(line.Alpha), LineWidth);
        if (Traced.Count > 0)
            PaintPath(painter, Traced, TracedColor.Fade(TracedAlpha), LineWidth);
    }

    protected override IReadOnlyList<IBoardPart> Parts => Lines;
}
