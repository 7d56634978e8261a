using SkiaSharp;

namespace Gridwise.Games.Digits;

/// <summary>A key that writes a digit.</summary>
public abstract class DigitKey : Graphic, IRaised
{
    private bool greyed, chosen;
    private float sunk;

    public int Digit { get; init; }

    /// <summary>Presses the key; set by the scene.</summary>
    public ButtonEx Button { get; set; } = null!;

    /// <summary>All of this digit are placed. The key still wipes it out.</summary>
    public bool Greyed { get => greyed; set => Set(ref greyed, value); }

    /// <summary>The selected cell holds this digit.</summary>
    public bool Chosen { get => chosen; set => Set(ref chosen, value); }

    public abstract float Edge { get; }

    public float Sunk { get => sunk; set => Set(ref sunk, value); }

    protected override float Overhang => Edge;

    protected Color Ground => chosen ? Theme.Chosen : Theme.Action;

    /// <summary>Paints the key as one thing, so that a greyed one is as easy to read as its ground allows.</summary>
    protected sealed override void OnPaint(Painter painter, SKSize size)
    {
        if (!greyed)
        {
            PaintKey(painter, size);
            return;
        }
        using var fade = new SKPaint { Color = SKColors.White.WithAlpha(115) };
        painter.Canvas.SaveLayer(fade);
        PaintKey(painter, size);
        painter.Canvas.Restore();
    }

    protected abstract void PaintKey(Painter painter, SKSize size);

    /// <summary>A block with corners of its own above and below.</summary>
    protected static void Block(Painter painter, SKRect area, float above, float below, Color color)
    {
        using var block = new SKRoundRect();
        block.SetRectRadii(area, [new(above, above), new(above, above), new(below, below), new(below, below)]);
        painter.Canvas.DrawRoundRect(block, painter.Fill(color));
    }
}
