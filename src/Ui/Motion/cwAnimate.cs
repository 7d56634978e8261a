namespace Gridwise.Ui.Motion;

/// <summary>One property that a <see cref="cwAnimator"/> moves, in a part of its time if not in all of it.</summary>
public abstract class cwAnimate : Component
{
    /// <summary>The number of the animator that moves it.</summary>
    public int id { get; set; }

    /// <summary>The share of the animator's progress at which this begins to move.</summary>
    public float relativeStart { get; set; }

    /// <summary>The share at which it has arrived.</summary>
    public float relativeEnd { get; set; } = 1;

    public Curve Flow { get; set; } = Curve.Smooth;

    /// <summary>Shows the property as it is at this progress of the animator.</summary>
    public abstract void setDelta(float delta);

    /// <summary>Moves within these shares of the animator's progress, as one of several that follow each other.</summary>
    public void SetStartEndDeltas(float start, float end) => (relativeStart, relativeEnd) = (start, end);

    /// <summary>How far this property has come, 0 to 1; a curve may lead beyond.</summary>
    protected float computeDeltaOffset(float delta)
    {
        if (delta <= relativeStart) return 0;
        if (delta >= relativeEnd) return 1;
        return Flow.At((delta - relativeStart) / (relativeEnd - relativeStart));
    }
}
