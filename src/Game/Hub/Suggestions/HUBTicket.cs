using System.Numerics;
using SkiaSharp;

namespace Gridwise.Hub;

/// <summary>The background of a suggestion, with a stub in its colour.
/// Open, the stub has a torn right edge; closed, it fills the upper part of a small card.</summary>
public sealed class HUBTicket : Graphic
{
    public const float StubWidth = 180;
    public const float LabelHeight = 64;

    public static readonly Vector2 SmallSize = new(StubWidth, 204);

    private const float Hole = 6.5f;
    private const float HoleStep = 20;
    private const float Blur = 28;
    private const float Fall = 10;

    private float openness;

    public float Openness
    {
        get => openness;
        set => Set(ref openness, value);
    }

    protected override float Overhang => Blur + Fall;

    protected override void OnPaint(Painter painter, SKSize size)
    {
        var canvas = painter.Canvas;
        var paper = new SKRect(0, 0, size.Width, size.Height);
        painter.DrawShadow(new SKRect(0, Fall, size.Width, size.Height + Fall), Theme.RadiusMedium, Blur, Theme.PaperShadow);
        canvas.Save();
        canvas.ClipRoundRect(paper, Theme.RadiusMedium);
        canvas.DrawRect(paper, painter.Fill(Theme.Paper));
        canvas.DrawRect(0, 0, StubWidth, size.Height - LabelHeight * (1 - openness), painter.Fill(Color));
        if (openness > 0)
            for (var y = HoleStep / 2; y < size.Height; y += HoleStep)
                canvas.DrawCircle(StubWidth, y, Hole, painter.Fill(Theme.Paper.Fade(openness)));
        canvas.Restore();
    }
}
