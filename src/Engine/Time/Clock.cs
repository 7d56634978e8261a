using System.Diagnostics;

namespace Gridwise.Engine;

/// <summary>The time in a world. It advances once per frame; tests advance it themselves.</summary>
public sealed class Clock
{
    /// <summary>The maximum seconds that the game's time advances in one frame.</summary>
    private const double LongestFrame = 1.0 / 3;

    private readonly bool stepped;
    private readonly long started = Stopwatch.GetTimestamp();
    private TimeSpan dateOffset;
    private DateTime steppedDate;
    private float smoothFrameTime = 1f / 60;

    public Clock(bool stepped, DateTime? date)
    {
        this.stepped = stepped;
        steppedDate = date ?? DateTime.Now;
        if (date is { } chosen)
            dateOffset = chosen - DateTime.Now;
    }

    /// <summary>The seconds since the last frame, multiplied by <see cref="Scale"/>.</summary>
    public float FrameTime { get; private set; }

    /// <summary>The average of <see cref="FrameTime"/> over the last frames.</summary>
    public float SmoothFrameTime => Held ? 0 : smoothFrameTime;

    /// <summary>The real seconds since the last frame.</summary>
    public float UnscaledFrameTime { get; private set; }

    /// <summary>The speed of the game's time; 0 stops it.</summary>
    public float Scale { get; set; } = 1;

    /// <summary>Whether the developer panel has stopped the game's time.</summary>
    public bool Held { get; internal set; }

    /// <summary>The game's time in seconds since the world was created, at the start of this frame.</summary>
    public double Now { get; private set; }

    /// <summary>The real time in seconds since the world was created, at the start of this frame.</summary>
    public double UnscaledNow { get; private set; }

    /// <summary>The real time in seconds since the world was created. Unlike <see cref="UnscaledNow"/>, it also advances during a frame.</summary>
    public double RealNow => stepped ? UnscaledNow : Stopwatch.GetElapsedTime(started).TotalSeconds;

    public long Frame { get; private set; }

    /// <summary>The number of frames per second that the window tries to reach.</summary>
    public int TargetFrameRate { get; set; } = 60;

    /// <summary>The player's local date and time.</summary>
    public DateTime Date
    {
        get => stepped ? steppedDate : DateTime.Now + dateOffset;
        set
        {
            steppedDate = value;
            dateOffset = value - DateTime.Now;
        }
    }

    /// <summary>Skips a time in which nothing has happened, without running frames.</summary>
    internal void Sleep(double seconds)
    {
        steppedDate += TimeSpan.FromSeconds(seconds);
        UnscaledNow += seconds;
        if (!Held)
            Now += seconds * Scale;
    }

    /// <param name="rested">Whether the window was resting before this frame. The time then isn't used for the average frame time.</param>
    internal void Advance(double seconds, bool rested = false)
    {
        Frame++;
        steppedDate += TimeSpan.FromSeconds(seconds);
        UnscaledNow += seconds;
        UnscaledFrameTime = (float)seconds;
        FrameTime = Held ? 0 : (float)Math.Min(seconds, LongestFrame) * Scale;
        if (Held)
            return;
        Now += rested ? seconds * Scale : FrameTime;
        if (!rested)
            smoothFrameTime += (FrameTime - smoothFrameTime) * 0.2f;
        if (stepped)
            smoothFrameTime = FrameTime;
    }
}
