namespace Gridwise.Ui.Motion;

/// <summary>A number on its way to a goal, for what a board paints itself: highlights, marks and digits that come and go softly.</summary>
public struct Glide
{
    private float from, goal, seconds, passed, wait;

    public Glide(float value) => Set(value);

    public float Value { get; private set; }

    /// <summary>Where it is or is going.</summary>
    public readonly float Goal => goal;

    public readonly bool Moving => passed < seconds;

    /// <summary>Puts it somewhere at once.</summary>
    public void Set(float value)
    {
        Value = from = goal = value;
        seconds = passed = wait = 0;
    }

    /// <summary>Sends it off from where it is, after a wait; one that is on its way there goes on.</summary>
    public void To(float value, float time, float delay = 0)
    {
        if (goal == value && (time > 0 || !Moving)) return;
        (from, goal, seconds, passed, wait) = (Value, value, time, 0, delay);
        if (time <= 0) Set(value);
    }

    /// <summary>Lives through one frame; true while it looks different after it.</summary>
    public bool Step(float frameTime)
    {
        if (passed >= seconds) return false;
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
