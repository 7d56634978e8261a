using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>Paints nothing and takes hits: the ground of a scroll view, a swipe area or a button without a look.</summary>
public class HitArea : Graphic
{
    protected internal override void OnPaint(Painter painter, SKSize size) { }
}
