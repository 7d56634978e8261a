namespace Gridwise.Engine;

/// <summary>A smooth curve through several keys, which gives a value for each time. Before the first and after the last key, the value is constant.</summary>
public sealed class Curve
{
    private readonly CurveKey[] keys;

    public Curve(params CurveKey[] keys)
    {
        if (keys.Length == 0)
            throw new ArgumentException("A curve needs a key.", nameof(keys));
        this.keys = [.. keys.OrderBy(static key => key.Time)];
    }

    /// <summary>3t² - 2t³: slow at the start and at the end.</summary>
    public static readonly Curve Smooth = new(new(0, 0), new(1, 1));

    public static readonly Curve Linear = new(new(0, 0, 1, 1), new(1, 1, 1, 1));

    /// <summary>Fast at the start, slow at the end.</summary>
    public static readonly Curve Landing = new(new(0, 0, 2, 2), new(1, 1));

    public float At(float time)
    {
        if (time <= keys[0].Time)
            return keys[0].Value;
        if (time >= keys[^1].Time)
            return keys[^1].Value;
        var i = 1;
        while (keys[i].Time < time)
            i++;
        var (from, to) = (keys[i - 1], keys[i]);
        var span = to.Time - from.Time;
        if (float.IsInfinity(from.SlopeOut) || float.IsInfinity(to.SlopeIn))
            return from.Value;
        var t = (time - from.Time) / span;
        var (t2, t3) = (t * t, t * t * t);
        return (2 * t3 - 3 * t2 + 1) * from.Value + (t3 - 2 * t2 + t) * span * from.SlopeOut + (3 * t2 - 2 * t3) * to.Value + (t3 - t2) * span * to.SlopeIn;
    }

    /// <summary>3t² - 2t³ for values from 0 to 1. Others are clamped.</summary>
    public static float Ease(float share)
    {
        share = Math.Clamp(share, 0, 1);
        return share * share * (3 - 2 * share);
    }
}
