namespace Gridwise.Engine;

/// <summary>Lets a graphic paint short words itself, such as the figures of a board. They are shaped once and painted anywhere.</summary>
public static class PaintedWords
{
    /// <summary>Paints words on a baseline; x is where they begin, have their middle or end, as they are aligned. Tags are not read.</summary>
    public static void DrawWords(this Painter painter, string words, Face face, float size, float x, float baseline, Color color, TextAlign align = TextAlign.Centre)
    {
        if (words.Length == 0) return;
        var layout = Lay(words, face, size);
        var start = align switch { TextAlign.Centre => x - layout.Width / 2, TextAlign.Right => x - layout.Width, _ => x };
        foreach (var piece in layout.Pieces.Whole)
            if (piece.Letters is not null) painter.Canvas.DrawText(piece.Letters, start, baseline, painter.Fill(color));
    }

    /// <summary>How wide the same words are when painted.</summary>
    public static float WidthOf(string words, Face face, float size) => words.Length == 0 ? 0 : Lay(words, face, size).Width;

    private static TextLayout Lay(string words, Face face, float size) => FontStore.Current.Lay(new TextSetting(
        new TextWords(words, face, size, 0, true, false), 0, false, false, 0, 0, float.PositiveInfinity, float.PositiveInfinity), null);
}
