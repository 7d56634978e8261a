using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>Short words and figures painted straight onto the canvas, for boards that paint their own cells. Each is shaped once and then kept.</summary>
public static class Lettering
{
    /// <summary>Paints one line into a box, in its middle from top to bottom as <see cref="Text"/> does.</summary>
    public static void Write(this Painter painter, string words, SKRect box, float size, Color color, Face face, TextAlign align = TextAlign.Centre)
    {
        if (words.Length == 0) return;
        var layout = FontStore.Current.Lay(new TextSetting(new TextWords(words, face, size, 0, false, false), 0, false, false, 0, 0, float.PositiveInfinity, float.PositiveInfinity), null);
        var line = layout.Lines[0];
        var x = align switch
        {
            TextAlign.Centre => box.MidX - line.Width / 2,
            TextAlign.Right => box.Right - line.Width,
            _ => box.Left,
        };
        var y = box.MidY - layout.Height / 2 + line.Baseline;
        var paint = painter.Fill(color);
        foreach (var piece in layout.Pieces.Whole)
            if (piece.Letters is not null) painter.Canvas.DrawText(piece.Letters, x, y, paint);
    }
}
