namespace Gridwise.Ui.Motion;

/// <summary>The base class of components that animate one property, controlled by a <see cref="cwAnimator"/>.
/// Each can use all or a part of the animator's time.</summary>
public abstract class cwAnimate : Component
{
    /// <summary>The id of the controlling animator.</summary>
    public int id { get; set; }

    /// <summary>The animator's progress at which this property starts to change.</summary>
    public float relativeStart { get; set; }

    /// <summary>The animator's progress at which this property has reached its end value.</summary>
    public float relativeEnd { get; set; } = 1;

    public Curve Flow { get; set; } = Curve.Smooth;

    /// <summary>Sets the property to its value at this progress of the animator.</summary>
    public abstract void setDelta(float delta);

    /// <summary>Sets the part of the animator's progress that this property uses, for example to animate several in turn.</summary>
    public void SetStartEndDeltas(float start, float end) => (relativeStart, relativeEnd) = (start, end);

    /// <summary>The progress of this property, usually from 0 to 1. The curve may exceed that.</summary>
    protected float computeDeltaOffset(float delta)
    {
        if (delta <= relativeStart)
            return 0;
        if (delta >= relativeEnd)
            return 1;
        return Flow.At((delta - relativeStart) / (relativeEnd - relativeStart));
    }
}
