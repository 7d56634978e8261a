using SkiaSharp;

namespace Gridwise.Games.Digits;

/// <summary>Writes a digit with the pen, and may tell how many of it are placed.</summary>
public sealed class SudokuNumberButton : DigitKey
{
    private string countText = "";

    public string CountText { get => countText; set => Set(ref countText, value); }

    /// <summary>It stands on the pencil key, so that there is just a small step to sink by.</summary>
    public override float Edge => 4;

    protected override void PaintKey(Painter painter, SKSize size)
    {
        Block(painter, new SKRect(0, 0, size.Width, size.Height), 24, 6, Ground);
        if (countText.Length > 0)
        {
            var strip = new SKRect(0, size.Height - 44, size.Width, size.Height);
            Block(painter, strip, 0, 6, Chosen ? Color.Bytes(120, 60, 0, 51) : Color.Bytes(0, 30, 70, 66));
            painter.Write(countText, new SKPoint(size.Width / 2, size.Height - 12), Theme.Caption, Chosen ? Theme.Ink : Theme.OnColour, Face.Figtree600);
        }
        painter.Write(Numbers.Text(Digit), new SKPoint(size.Width / 2, CountText.Length > 0 ? 98 : 118), Theme.Figure, Chosen ? Theme.Ink : Theme.OnColour, Face.PatrickHand);
    }
}
