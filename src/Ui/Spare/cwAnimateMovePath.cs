using System.Numerics;

namespace Gridwise.Ui.Spare;

/// <summary>Moves the object along a path of points, with the same time for each segment.</summary>
public sealed class cwAnimateMovePath : cwAnimate
{
    public IReadOnlyList<Vector2> points { get; set; } = [];

    public override void setDelta(float delta)
    {
        if (points.Count < 2)
            return;
        var way = Math.Clamp(computeDeltaOffset(delta), 0, 1) * (points.Count - 1);
        var stretch = Math.Min((int)way, points.Count - 2);
        Rect.AnchoredPosition = Vector2.Lerp(points[stretch], points[stretch + 1], way - stretch);
    }
}
