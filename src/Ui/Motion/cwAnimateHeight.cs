/*
 * Turns the animator's progress into a height between two values, with an optional cap.
 */
namespace Gridwise.Ui.Motion;

/// <summary>Animates the object's height.</summary>
public sealed class cwAnimateHeight : cwAnimate
{
    public float startHeight { get; set; }
    public float endHeight { get; set; }

    /// <summary>The maximum height; 0 for no limit.</summary>
    public float LimitHeight { get; set; }

    public float OpenedHeightDifference => endHeight - startHeight;

    public void SetHeights(float start, float end) => (startHeight, endHeight) = (start, end);

    public override void setDelta(float delta)
    {
        var height = float.Lerp(startHeight, endHeight, computeDeltaOffset(delta));
        // From 100 to 300 with a limit of 250, an offset of 0.5 gives 200 and 1 gives 250.
        Rect.Height = LimitHeight > 0 ? Math.Min(height, LimitHeight) : height;
    }
}
