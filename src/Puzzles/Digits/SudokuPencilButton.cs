using SkiaSharp;

namespace Gridwise.Puzzles.Digits;

/// <summary>The key that enters a digit as a pencil mark.</summary>
public sealed class SudokuPencilButton : DigitKey
{
    private const float Border = 8;

    public override float Edge => 8;

    protected override void PaintKey(Painter painter, SKSize size)
    {
        if (!Greyed)
            Paint(painter, new SKRect(0, Edge - Sunk, size.Width, size.Height + Edge - Sunk), 6, 24, Theme.ButtonEdge);
        Paint(painter, new SKRect(0, 0, size.Width, size.Height), 6, 24, Ground);
        Paint(painter, new SKRect(Border, Border, size.Width - Border, size.Height - Border), 3, 17, Chosen ? Color.Bytes(255, 240, 214) : Theme.Paper);
        painter.Write(
            Numbers.Text(Digit),
            new SKPoint(size.Width / 2, StandsBeside ? size.Height / 2 + 26 : 68),
            StandsBeside ? 76 : 60,
            Chosen ? Theme.Ink : Color.Bytes(96, 103, 120),
            Face.PatrickHand
        );
    }
}
