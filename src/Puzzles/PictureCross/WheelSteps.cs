namespace Gridwise.Puzzles.PictureCross;

/// <summary>Converts turns of the wheel over an object to whole steps.</summary>
public sealed class WheelSteps : Component, IScroll
{
    private float turned;

    /// <summary>Raised with the number of steps. Positive is up.</summary>
    public event Action<int>? Turned;

    public void OnScroll(PointerEvent pointer)
    {
        turned += pointer.Scroll.Y;
        var steps = (int)turned;
        if (steps == 0)
            return;
        turned -= steps;
        Turned?.Invoke(steps);
    }
}
