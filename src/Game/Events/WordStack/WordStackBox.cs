using SkiaSharp;

namespace Gridwise.Events.WordStack;

/// <summary>A box of letters that can be won.</summary>
public sealed class WordStackBox : EventTileBase
{
    private static readonly Color Card = Color.Bytes(232, 168, 92);
    private static readonly Color Dark = Color.Bytes(196, 130, 60);
    private static readonly Color Inside = Color.Bytes(120, 72, 30);
    private static readonly Color Tape = Color.Bytes(250, 216, 160);

    public override void Show(PieceEvent theEvent, EventPiece piece) { }

    /// <summary>Draws a box into a square.</summary>
    /// <param name="open">How far its flaps are open, from 0 to 1.</param>
    public static void Paint(Painter painter, SKRect square, float open = 0, float alpha = 1)
    {
        var canvas = painter.Canvas;
        var unit = square.Width / 100;
        canvas.Save();
        canvas.Translate(square.Left, square.Top);
        canvas.Scale(unit);
        if (open > 0)
            canvas.DrawRect(10, 30, 80, 14, painter.Fill(Inside.Fade(alpha)));
        canvas.DrawRoundRect(10, 38, 80, 56, 6, 6, painter.Fill(Dark.Fade(alpha)));
        canvas.DrawRoundRect(10, 38, 80, 51, 6, 6, painter.Fill(Card.Fade(alpha)));
        canvas.DrawRect(43, 38, 14, 24, painter.Fill(Tape.Fade(alpha)));
        Flap(10, 1);
        Flap(90, -1);
        canvas.Restore();

        void Flap(float hinge, int side)
        {
            canvas.Save();
            canvas.RotateDegrees(-side * 130 * open, hinge, 36);
            canvas.DrawRoundRect(side > 0 ? hinge - 4 : hinge - 40, 28, 44, 12, 4, 4, painter.Fill(Dark.Fade(alpha)));
            canvas.Restore();
        }
    }
}
