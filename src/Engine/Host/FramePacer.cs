using System.Diagnostics;

namespace Gridwise.Engine;

/// <summary>Schedules the frames at regular intervals, however long each of them takes.</summary>
internal sealed class FramePacer
{
    private readonly Stopwatch watch = Stopwatch.StartNew();
    private double last;
    private double next;
    private double rested;

    /// <summary>Whether the next frame is delayed because nothing happens.</summary>
    public bool Rests { get; private set; }

    /// <summary>The seconds until the next frame is due. 0 or less if it is due now.</summary>
    public double Left => (Rests ? rested : next) - watch.Elapsed.TotalSeconds;

    /// <summary>Starts a frame, and returns the seconds since the start of the last one.</summary>
    public double Begin(int rate)
    {
        var now = watch.Elapsed.TotalSeconds;
        var since = now - last;
        last = now;
        if (Rests)
            next = now;
        // After a long frame, start a new rhythm. Catching up would only make the next frames irregular.
        next = Math.Max(next + 1.0 / rate, now + 0.25 / rate);
        Rests = false;
        return since;
    }

    /// <summary>Makes the next frame due immediately.</summary>
    public void Hurry() => next = last;

    /// <summary>Delays the next frame until this many seconds after the last one, unless something happens.</summary>
    public void Rest(double seconds) => (Rests, rested) = (true, last + seconds);

    /// <summary>Like <see cref="Rest"/>, but until the clock's next full second. Everything that is updated once per second then shares one frame.</summary>
    public void RestToNextSecond() => (Rests, rested) = (true, Math.Floor(last) + 1);

    /// <summary>Ends a delay because something has happened. The next frame comes when it would have come without the delay,
    /// or at once if that time is past.</summary>
    /// <returns>The seconds of the delay. They are subtracted from the next frame's time, as otherwise any movement that starts in it would jump.</returns>
    public double Wake(int rate)
    {
        if (!Rests)
            return 0;
        Rests = false;
        next = Math.Max(next, watch.Elapsed.TotalSeconds);
        var slept = Math.Max(0, next - 1.0 / rate - last);
        last += slept;
        return slept;
    }
}
