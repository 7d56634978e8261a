namespace Gridwise.Puzzles.PictureCross;

/// <summary>Turns the wheel over an object into whole steps.</summary>
public sealed class WheelSteps : Component, IScroll
{
    private float turned;

    /// <summary>Steps upwards, or downwards below 0.</summary>
    public event Action<int>? Turned;

    public void OnScroll(PointerEvent pointer)
    {
        turned += pointer.Scroll.Y;
        var steps = (int)turned;
        if (steps == 0) return;
        turned -= steps;
        Turned?.Invoke(steps);
    }
}
