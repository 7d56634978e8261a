using System.Numerics;

namespace Gridwise.Ui.Spare;

/// <summary>Animates the object's position. An axis that is turned off doesn't change.</summary>
public class cwAnimatePos : cwAnimate
{
    public Vector2 startPos { get; set; }
    public Vector2 endPos { get; set; }
    public bool animateX { get; set; } = true;
    public bool animateY { get; set; } = true;

    public override void setDelta(float delta)
    {
        var place = Vector2.Lerp(startPos, endPos, computeDeltaOffset(delta));
        var now = Rect.AnchoredPosition;
        Rect.AnchoredPosition = new Vector2(animateX ? place.X : now.X, animateY ? place.Y : now.Y);
    }
}
