using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>An invisible graphic that receives pointer events: for a scroll view, a swipe area or a button without a picture.</summary>
public class HitArea : Graphic
{
    protected internal override void OnPaint(Painter painter, SKSize size) { }
}
