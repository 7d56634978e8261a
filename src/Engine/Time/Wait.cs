namespace Gridwise.Engine;

/// <summary>What a routine can wait for. It can also return null to wait for the next frame.</summary>
public abstract class Wait
{
    /// <summary>Waits until this frame has been drawn.</summary>
    public static readonly Wait EndOfFrame = new EndOfFrameWait();

    /// <summary>Waits for some seconds of game time.</summary>
    public static Wait Seconds(float seconds) => new TimeWait(seconds, false);

    /// <summary>Waits for some seconds of real time.</summary>
    public static Wait RealSeconds(float seconds) => new TimeWait(seconds, true);

    /// <summary>Waits until a condition is true. It is checked once per frame.</summary>
    public static Wait Until(Func<bool> condition) => new ConditionWait(condition);

    /// <summary>Waits while a condition is true. It is checked once per frame.</summary>
    public static Wait While(Func<bool> condition) => new ConditionWait(() => !condition());

    /// <summary>Whether a wait that has started at these times is over. The first is game time, the second real time.</summary>
    internal abstract bool IsOver(Clock clock, double since, double unscaledSince);

    private sealed class EndOfFrameWait : Wait
    {
        internal override bool IsOver(Clock clock, double since, double unscaledSince) => true;
    }

    private sealed class TimeWait(float seconds, bool unscaled) : Wait
    {
        internal override bool IsOver(Clock clock, double since, double unscaledSince) =>
            (unscaled ? clock.UnscaledNow - unscaledSince : clock.Now - since) >= seconds - 1e-6;
    }

    private sealed class ConditionWait(Func<bool> condition) : Wait
    {
        internal override bool IsOver(Clock clock, double since, double unscaledSince) => condition();
    }
}
