using SkiaSharp;

namespace Gridwise.Puzzles.Letters;

/// <summary>Paints letters on a board, either printed or as the player's handwriting. Both are centred vertically by the height of capitals.</summary>
public static class LetterPaint
{
    private static readonly string[] Capitals = [.. Enumerable.Range('A', 26).Select(static letter => ((char)letter).ToString())];

    public static void Printed(Painter painter, char letter, SKPoint middle, float size, Color color) =>
        Paint(painter, letter, middle, size, 0.35f, color, Face.Figtree700);

    public static void Written(Painter painter, char letter, SKPoint middle, float size, Color color) =>
        Paint(painter, letter, middle, size, 0.345f, color, Face.PatrickHand);

    private static void Paint(Painter painter, char letter, SKPoint middle, float size, float drop, Color color, Face face)
    {
        if (char.IsAsciiLetterUpper(letter))
            painter.Write(Capitals[letter - 'A'], new SKPoint(middle.X, middle.Y + drop * size), size, color, face);
    }
}
