using System.Diagnostics;

namespace Gridwise.Engine;

/// <summary>Says when the next frame is due, so that frames come at equal distances however long each takes.</summary>
internal sealed class Beat
{
    private readonly Stopwatch watch = Stopwatch.StartNew();
    private double last, next;
    private bool slow;

    /// <summary>Seconds until the next frame is due; none or less when it is.</summary>
    public double Left => next - watch.Elapsed.TotalSeconds;

    /// <summary>Begins a frame and returns the seconds since the last one began.</summary>
    public double Begin(int rate)
    {
        var now = watch.Elapsed.TotalSeconds;
        var since = now - last;
        last = now;
        // After a long frame the beat starts anew; hurrying would only make the next ones uneven.
        next = Math.Max(next + 1.0 / rate, now + 0.25 / rate);
        slow = false;
        return since;
    }

    /// <summary>Lets the next frame wait so many seconds from the last one, unless something happens.</summary>
    public void Slow(double seconds)
    {
        next = last + seconds;
        slow = true;
    }

    /// <summary>Something has happened: a frame that was let wait is due.</summary>
    public void Wake()
    {
        if (slow) next = watch.Elapsed.TotalSeconds;
        slow = false;
    }
}
