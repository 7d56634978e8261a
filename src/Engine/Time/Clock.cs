using System.Diagnostics;

namespace Gridwise.Engine;

/// <summary>All the time there is in a world. It moves once a frame; a test moves it by hand.</summary>
public sealed class Clock
{
    /// <summary>The longest step a frame may make the game live through, in seconds.</summary>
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
        if (date is { } chosen) dateOffset = chosen - DateTime.Now;
    }

    /// <summary>Seconds since the last frame, scaled.</summary>
    public float FrameTime { get; private set; }

    /// <summary>As <see cref="FrameTime"/>, evened out over the last frames.</summary>
    public float SmoothFrameTime => Held ? 0 : smoothFrameTime;

    /// <summary>Seconds since the last frame, whatever the scale.</summary>
    public float UnscaledFrameTime { get; private set; }

    /// <summary>How fast the game's time runs: 0 stands still.</summary>
    public float Scale { get; set; } = 1;

    /// <summary>The game's time stands still, whatever the scale: the developer panel lies over it.</summary>
    public bool Held { get; internal set; }

    /// <summary>Scaled seconds since the world began.</summary>
    public double Now { get; private set; }

    /// <summary>Unscaled seconds since the world began, as of this frame.</summary>
    public double UnscaledNow { get; private set; }

    /// <summary>Seconds since the world began at this very moment, also within a frame.</summary>
    public double RealNow => stepped ? UnscaledNow : Stopwatch.GetElapsedTime(started).TotalSeconds;

    /// <summary>The number of this frame.</summary>
    public long Frame { get; private set; }

    /// <summary>The frames a second the window aims for.</summary>
    public int TargetFrameRate { get; set; } = 60;

    /// <summary>The local date and time in the player's world.</summary>
    public DateTime Date
    {
        get => stepped ? steppedDate : DateTime.Now + dateOffset;
        set
        {
            steppedDate = value;
            dateOffset = value - DateTime.Now;
        }
    }

    /// <summary>Moves on through time in which nothing happened, and that no frame is to live through.</summary>
    internal void Sleep(double seconds)
    {
        steppedDate += TimeSpan.FromSeconds(seconds);
        UnscaledNow += seconds;
        if (!Held) Now += seconds * Scale;
    }

    /// <param name="rested">The game has slept through these seconds: they say nothing about how fast frames come when something moves.</param>
    internal void Advance(double seconds, bool rested = false)
    {
        Frame++;
        steppedDate += TimeSpan.FromSeconds(seconds);
        UnscaledNow += seconds;
        UnscaledFrameTime = (float)seconds;
        FrameTime = Held ? 0 : (float)Math.Min(seconds, LongestFrame) * Scale;
        if (Held) return;
        Now += rested ? seconds * Scale : FrameTime;
        if (!rested) smoothFrameTime += (FrameTime - smoothFrameTime) * 0.2f;
        if (stepped) smoothFrameTime = FrameTime;
    }
}
