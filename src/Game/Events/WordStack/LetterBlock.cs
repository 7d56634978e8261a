using System.Numerics;
using Gridwise.Puzzles.Letters;
using SkiaSharp;

namespace Gridwise.Events.WordStack;

/// <summary>Paints a block with a letter. All stacks use it, large or small.</summary>
public static class LetterBlock
{
    public static readonly Color Default = Color.Bytes(56, 158, 251);
    public static readonly Color Hilight = Color.Bytes(251, 171, 43);
    public static readonly Color Correct = Color.Bytes(64, 214, 74);
    public static readonly Color Covered = Color.Bytes(104, 74, 150);

    /// <param name="letter">The letter. If it is lower-case, it is covered and isn't shown.</param>
    public static void Paint(Painter painter, Vector2 middle, float side, Color color, char letter = 'a')
    {
        var (corner, edge) = (side * 0.14f, side * 0.06f);
        var box = SKRect.Create(middle.X - side / 2, middle.Y - side / 2, side, side);
        painter.Canvas.DrawRoundRect(box, corner, corner, painter.Fill(color.Shade(0.74f)));
        painter.Canvas.DrawRoundRect(box.Left, box.Top, side, side - edge, corner, corner, painter.Fill(color));
        LetterPaint.Printed(painter, letter, new(middle.X, middle.Y - edge / 2), side * 0.74f, Theme.Ink.Fade(color.A));
    }
}
