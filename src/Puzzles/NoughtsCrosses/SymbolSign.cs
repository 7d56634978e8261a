using SkiaSharp;

namespace Gridwise.Puzzles.NoughtsCrosses;

/// <summary>A graphic with a single O or X, for buttons.</summary>
public sealed class SymbolSign : Graphic
{
    public bool IsCross { get; init; }

    protected override void OnPaint(Painter painter, SKSize size)
    {
        painter.Canvas.Translate(size.Width / 2, size.Height / 2);
        NoughtXSigns.Paint(painter, IsCross, true, size.Width, 14, Color);
        painter.Canvas.Translate(-size.Width / 2, -size.Height / 2);
    }
}
