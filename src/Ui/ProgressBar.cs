using SkiaSharp;

namespace Gridwise.Ui;

/// <summary>A golden progress bar. Its empty part has the graphic's colour.</summary>
public sealed class ProgressBar : Graphic
{
    private static readonly Gradient Gold = Gradient.Down(Color.Bytes(255, 214, 110), Color.Bytes(240, 176, 50));

    private float share;

    /// <summary>The progress from 0 to 1.</summary>
    public float Share
    {
        get => share;
        set => Set(ref share, Math.Clamp(value, 0, 1));
    }

    protected override void OnPaint(Painter painter, SKSize size)
    {
        var radius = size.Height / 2;
        painter.Canvas.DrawRoundRect(0, 0, size.Width, size.Height, radius, radius, painter.Fill(Color));
        if (share <= 0)
            return;
        var filled = new SKSize(Math.Max(size.Height, size.Width * share), size.Height);
        painter.Canvas.DrawRoundRect(
            0,
            0,
            filled.Width,
            filled.Height,
            radius,
            radius,
            painter.Fill(Gold, new SKSize(size.Height, size.Height), Color.A > 0 ? 1 : 0)
        );
    }
}
