using SkiaSharp;

namespace Gridwise.Puzzles.Digits;

/// <summary>The key that writes a digit with the pen. It can show how many have been placed.</summary>
public sealed class SudokuNumberButton : DigitKey
{
    private string countText = "";

    public string CountText
    {
        get => countText;
        set => Set(ref countText, value);
    }

    /// <summary>The edge is small if the pencil's key is directly below.</summary>
    public override float Edge => StandsBeside ? 8 : 4;

    protected override void PaintKey(Painter painter, SKSize size)
    {
        if (StandsBeside && !Greyed)
            Paint(painter, new SKRect(0, Edge - Sunk, size.Width, size.Height + Edge - Sunk), 24, 6, Theme.ButtonEdge);
        Paint(painter, new SKRect(0, 0, size.Width, size.Height), 24, 6, Ground);
        var (strip, middle) = (StandsBeside ? 46f : 44f, StandsBeside ? size.Height / 2 + 50 : 118);
        if (countText.Length > 0)
        {
            using var foot = new SKRoundRect();
            foot.SetRectRadii(
                new SKRect(0, size.Height - strip, size.Width, size.Height),
                [default, default, new(6, 6), StandsBeside ? new(24, 24) : new(6, 6)]
            );
            painter.Canvas.DrawRoundRect(foot, painter.Fill(Chosen ? Color.Bytes(120, 60, 0, 51) : Color.Bytes(0, 30, 70, 66)));
            painter.Write(
                countText,
                new SKPoint(size.Width / 2, size.Height - 12),
                StandsBeside ? 30 : Theme.Caption,
                Chosen ? Theme.Ink : Theme.OnColour,
                Face.Figtree600
            );
            middle -= StandsBeside ? 24 : 20;
        }
        painter.Write(
            Numbers.Text(Digit),
            new SKPoint(size.Width / 2, middle),
            StandsBeside ? 150 : Theme.Figure,
            Chosen ? Theme.Ink : Theme.OnColour,
            Face.PatrickHand
        );
    }
}
