using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>Paints short texts directly on the canvas, for boards that paint their own squares. The layout of each text is cached.</summary>
public static class PaintedWords
{
    private const float RimShare = 0.16f;

    /// <summary>Paints one line into a box, centred vertically like <see cref="Text"/>. Tags aren't supported.</summary>
    /// <param name="shrinkTo">The minimum font size to which the line may shrink to fit into the box's width; 0 for no shrinking.</param>
    public static void Write(
        this Painter painter,
        string words,
        SKRect box,
        float size,
        Color color,
        Face face,
        TextAlign align = TextAlign.Centre,
        float shrinkTo = 0
    )
    {
        if (words.Length == 0)
            return;
        var layout = shrinkTo > 0 ? Lay(words, face, size, box.Width, shrinkTo: shrinkTo) : Lay(words, face, size);
        var x = align switch
        {
            TextAlign.Centre => box.MidX,
            TextAlign.Right => box.Right,
            _ => box.Left,
        };
        Paint(painter, layout, x, box.MidY - layout.Height / 2 + layout.Lines[0].Baseline, color, align);
    }

    /// <summary>Paints one line centred in a box, with an outline around its letters, for backgrounds with little contrast.</summary>
    public static void WriteRimmed(this Painter painter, string words, SKRect box, float size, Color color, Color rim, Face face)
    {
        // Paint the text and its outline opaquely on a separate layer, and fade that. Otherwise the outline would show through faded letters.
        painter.Canvas.SaveLayer(box, painter.Fill(color));
        var layout = Lay(words, face, size);
        var (x, baseline) = (box.MidX - layout.Width / 2, box.MidY - layout.Height / 2 + layout.Lines[0].Baseline);
        var paint = painter.Stroke(rim, size * RimShare);
        paint.StrokeJoin = SKStrokeJoin.Round;
        paint.Color = paint.Color.WithAlpha(byte.MaxValue);
        Paint(painter, layout, x, baseline, paint);
        paint = painter.Fill(color);
        paint.Color = paint.Color.WithAlpha(byte.MaxValue);
        Paint(painter, layout, x, baseline, paint);
        painter.Canvas.Restore();
    }

    /// <summary>Paints one line on a baseline. The point is the start, centre or end of the line, depending on the alignment.</summary>
    public static void Write(
        this Painter painter,
        string words,
        SKPoint place,
        float size,
        Color color,
        Face face,
        TextAlign align = TextAlign.Centre,
        bool bold = false
    )
    {
        if (words.Length > 0)
            Paint(painter, Lay(words, face, size, bold: bold), place.X, place.Y, color, align);
    }

    /// <summary>The width of a text in one line.</summary>
    public static float WidthOf(string words, float size, Face face) => words.Length == 0 ? 0 : Lay(words, face, size).Width;

    /// <summary>Paints a text at the top of a box, wrapped at its width, and returns the height.
    /// If the text is higher than the box, paints nothing and returns 0.</summary>
    public static float WriteLines(this Painter painter, string words, SKRect room, float size, Color color, Face face, bool struck = false)
    {
        if (words.Length == 0)
            return 0;
        var layout = Lay(words, face, size, room.Width);
        if (layout.Height > room.Height)
            return 0;
        var paint = painter.Fill(color);
        foreach (var piece in layout.Pieces.Whole)
            if (piece.Letters is not null)
                painter.Canvas.DrawText(piece.Letters, room.Left, room.Top + layout.Lines[piece.Line].Baseline, paint);
        foreach (var line in layout.Lines)
            if (struck)
                painter.Canvas.DrawRect(room.Left, room.Top + line.Baseline - 0.3f * size, line.Width, 0.07f * size, paint);
        return layout.Height;
    }

    private static TextLayout Lay(string words, Face face, float size, float width = float.PositiveInfinity, bool bold = false, float shrinkTo = 0) =>
        FontStore.Current.Lay(
            new TextSetting(
                new TextWords(bold ? $"<b>{words}</b>" : words, face, size, 0, false, bold),
                0,
                shrinkTo == 0 && float.IsFinite(width),
                false,
                shrinkTo,
                width,
                float.PositiveInfinity
            ),
            null
        );

    private static void Paint(Painter painter, TextLayout layout, float x, float baseline, Color color, TextAlign align)
    {
        if (align != TextAlign.Left)
            x -= align == TextAlign.Centre ? layout.Width / 2 : layout.Width;
        Paint(painter, layout, x, baseline, painter.Fill(color));
    }

    private static void Paint(Painter painter, TextLayout layout, float x, float baseline, SKPaint paint)
    {
        foreach (var piece in layout.Pieces.Whole)
            if (piece.Letters is not null)
                painter.Canvas.DrawText(piece.Letters, x, baseline, paint);
    }
}
