using SkiaSharp;

namespace Gridwise.Puzzles.Digits;

/// <summary>A key that enters a digit.</summary>
public abstract class DigitKey : Graphic, IRaised
{
    private bool greyed;
    private bool chosen;
    private bool standsBeside;
    private float sunk;

    public int Digit { get; init; }

    /// <summary>The button component of the same object.</summary>
    public ButtonEx Button => Node.Get<ButtonEx>()!;

    /// <summary>Whether the digit is used up. The key can still erase it.</summary>
    public bool Greyed
    {
        get => greyed;
        set => Set(ref greyed, value);
    }

    /// <summary>Whether the selected cell contains this digit.</summary>
    public bool Chosen
    {
        get => chosen;
        set => Set(ref chosen, value);
    }

    /// <summary>Whether the keys of pen and pencil are larger and side by side. Otherwise, the pen's key is above the pencil's.</summary>
    public bool StandsBeside
    {
        get => standsBeside;
        set => Set(ref standsBeside, value);
    }

    public abstract float Edge { get; }

    public float Sunk
    {
        get => sunk;
        set => Set(ref sunk, value);
    }

    protected override float Overhang => Edge;

    protected Color Ground => chosen ? Theme.Chosen : Theme.Action;

    /// <summary>Paints the key. A greyed key is faded as a whole, to keep its digit readable.</summary>
    protected sealed override void OnPaint(Painter painter, SKSize size)
    {
        if (!greyed)
        {
            PaintKey(painter, size);
            return;
        }
        using var fade = new SKPaint { Color = SKColors.White.WithAlpha(115) };
        // Set the bounds, as otherwise the layer would be as large as the window.
        painter.Canvas.SaveLayer(SKRect.Inflate(SKRect.Create(size), Edge, Edge), fade);
        PaintKey(painter, size);
        painter.Canvas.Restore();
    }

    protected abstract void PaintKey(Painter painter, SKSize size);

    /// <summary>A rectangle with different corner radii at its two ends.
    /// These are left and right if the keys are side by side, and otherwise top and bottom.</summary>
    protected SKRoundRect Block(SKRect area, float begins, float ends)
    {
        var block = new SKRoundRect();
        block.SetRectRadii(
            area,
            StandsBeside
                ? [new(begins, begins), new(ends, ends), new(ends, ends), new(begins, begins)]
                : [new(begins, begins), new(begins, begins), new(ends, ends), new(ends, ends)]
        );
        return block;
    }

    protected void Paint(Painter painter, SKRect area, float begins, float ends, Color color)
    {
        using var block = Block(area, begins, ends);
        painter.Canvas.DrawRoundRect(block, painter.Fill(color));
    }
}
