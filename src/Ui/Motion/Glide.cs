namespace Gridwise.Ui.Motion;

/// <summary>A number that changes gradually to a target. Boards use it for what they paint themselves, such as highlights,
/// marks and digits that fade in and out.</summary>
public struct Glide
{
    private float from;
    private float goal;
    private float seconds;
    private float passed;
    private float wait;

    public Glide(float value) => Set(value);

    public float Value { get; private set; }

    /// <summary>The target, or the current value if it isn't moving.</summary>
    public readonly float Goal => goal;

    public readonly bool Moving => passed < seconds;

    /// <summary>Whether the delay before the change isn't over yet.</summary>
    public readonly bool Waiting => Moving && wait > 0;

    /// <summary>Sets the value immediately.</summary>
    public void Set(float value)
    {
        Value = from = goal = value;
        seconds = passed = wait = 0;
    }

    /// <summary>Starts to change to a new target, after an optional delay. Does nothing if it is already on the way there.</summary>
    public void To(float value, float time, float delay = 0)
    {
        if (goal == value && (time > 0 || !Moving))
            return;
        from = Value;
        goal = value;
        seconds = time;
        passed = 0;
        wait = delay;
        if (time <= 0)
            Set(value);
    }

    /// <summary>Advances by one frame. True if the value has changed.</summary>
    public bool Step(float frameTime)
    {
        if (passed >= seconds)
            return false;
        if (wait > 0)
        {
            wait -= frameTime;
            return false;
        }
        passed += frameTime;
        Value = passed >= seconds ? goal : from + (goal - from) * Curve.Smooth.At(passed / seconds);
        return true;
    }
}
