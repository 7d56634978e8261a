using System.Diagnostics;

namespace Gridwise.Engine;

/// <summary>Says when the next frame is due, so that frames come at equal distances however long each takes.</summary>
internal sealed class Beat
{
    private readonly Stopwatch watch = Stopwatch.StartNew();
    private double last, next, rested;

    /// <summary>The next frame may wait longer than usual.</summary>
    public bool Rests { get; private set; }

    /// <summary>Seconds until the next frame is due; none or less when it is.</summary>
    public double Left => (Rests ? rested : next) - watch.Elapsed.TotalSeconds;

    /// <summary>Begins a frame and returns the seconds since the last one began.</summary>
    public double Begin(int rate)
    {
        var now = watch.Elapsed.TotalSeconds;
        var since = now - last;
        last = now;
        if (Rests) next = now;
        // After a long frame the beat starts anew; hurrying would only make the next ones uneven.
        next = Math.Max(next + 1.0 / rate, now + 0.25 / rate);
        Rests = false;
        return since;
    }

    /// <summary>Lets the next frame follow at once.</summary>
    public void Hurry() => next = last;

    /// <summary>Lets the next frame wait so many seconds from the last one, unless something happens.</summary>
    public void Rest(double seconds) => (Rests, rested) = (true, last + seconds);

    /// <summary>As <see cref="Rest"/>, until another second begins: all that comes round once a second then needs a single frame.</summary>
    public void RestToNextSecond() => (Rests, rested) = (true, Math.Floor(last) + 1);

    /// <summary>Something has happened: the next frame comes when it would have come without a rest, or at once.</summary>
    /// <returns>The seconds that were slept through. They don't count for the next frame, or whatever begins in it would leap.</returns>
    public double Wake(int rate)
    {
        if (!Rests) return 0;
        Rests = false;
        next = Math.Max(next, watch.Elapsed.TotalSeconds);
        var slept = Math.Max(0, next - 1.0 / rate - last);
        last += slept;
        return slept;
    }
}
