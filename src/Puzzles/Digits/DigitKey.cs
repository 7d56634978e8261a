using SkiaSharp;

namespace Gridwise.Puzzles.Digits;

/// <summary>A key that writes a digit.</summary>
public abstract class DigitKey : Graphic, IRaised
{
    private bool greyed, chosen, standsBeside;
    private float sunk;

    public int Digit { get; init; }

    /// <summary>Presses the key.</summary>
    public ButtonEx Button => Node.Get<ButtonEx>()!;

    /// <summary>All of this digit are placed. The key still wipes it out.</summary>
    public bool Greyed { get => greyed; set => Set(ref greyed, value); }

    /// <summary>The selected cell holds this digit.</summary>
    public bool Chosen { get => chosen; set => Set(ref chosen, value); }

    /// <summary>The pen's key and the pencil's stand side by side, and larger; else the pen's stands on the pencil's.</summary>
    public bool StandsBeside { get => standsBeside; set => Set(ref standsBeside, value); }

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
        // Without its bounds the layer is as large as the window.
        painter.Canvas.SaveLayer(SKRect.Inflate(SKRect.Create(size), Edge, Edge), fade);
        PaintKey(painter, size);
        painter.Canvas.Restore();
    }

    protected abstract void PaintKey(Painter painter, SKSize size);

    /// <summary>A block whose corners are other ones where it begins than where it ends: at the left and right if the keys stand side by side, else above and below.</summary>
    protected SKRoundRect Block(SKRect area, float begins, float ends)
    {
        var block = new SKRoundRect();
        block.SetRectRadii(area, StandsBeside ? [new(begins, begins), new(ends, ends), new(ends, ends), new(begins, begins)] : [new(begins, begins), new(begins, begins), new(ends, ends), new(ends, ends)]);
        return block;
    }

    protected void Paint(Painter painter, SKRect area, float begins, float ends, Color color)
    {
        using var block = Block(area, begins, ends);
        painter.Canvas.DrawRoundRect(block, painter.Fill(color));
    }
}
