namespace Gridwise.Engine;

/// <summary>What a routine can wait for; null waits for the next frame.</summary>
public abstract class Wait
{
    /// <summary>Goes on after this frame has been drawn.</summary>
    public static readonly Wait EndOfFrame = new EndOfFrameWait();

    /// <summary>Goes on after so many seconds of the game's time.</summary>
    public static Wait Seconds(float seconds) => new TimeWait(seconds, false);

    /// <summary>Goes on after so many seconds, whatever the time scale.</summary>
    public static Wait RealSeconds(float seconds) => new TimeWait(seconds, true);

    /// <summary>Goes on in the first frame in which this holds.</summary>
    public static Wait Until(Func<bool> condition) => new ConditionWait(condition);

    /// <summary>Goes on in the first frame in which this no longer holds.</summary>
    public static Wait While(Func<bool> condition) => new ConditionWait(() => !condition());

    /// <summary>Whether a wait that began at these times, scaled and not, is over.</summary>
    internal abstract bool IsOver(Clock clock, double since, double unscaledSince);

    private sealed class EndOfFrameWait : Wait
    {
        internal override bool IsOver(Clock clock, double since, double unscaledSince) => true;
    }

    private sealed class TimeWait(float seconds, bool unscaled) : Wait
    {
        internal override bool IsOver(Clock clock, double since, double unscaledSince) => (unscaled ? clock.UnscaledNow - unscaledSince : clock.Now - since) >= seconds - 1e-6;
    }

    private sealed class ConditionWait(Func<bool> condition) : Wait
    {
        internal override bool IsOver(Clock clock, double since, double unscaledSince) => condition();
    }
}
