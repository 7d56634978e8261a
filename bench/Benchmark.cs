using System.Diagnostics;

namespace Gridwise.Bench;

/// <summary>Something the player or the press would feel if it grew slow.</summary>
/// <param name="Name">What it is called on the command line.</param>
/// <param name="Limit">How long it may take.</param>
/// <param name="Measure">Does it once and tells how long it took.</param>
public sealed record Benchmark(string Name, TimeSpan Limit, Func<TimeSpan> Measure)
{
    public Benchmark(string name, TimeSpan limit, Action run) : this(name, limit, () => Time(run)) { }

    public static TimeSpan Time(Action run)
    {
        var start = Stopwatch.GetTimestamp();
        run();
        return Stopwatch.GetElapsedTime(start);
    }
}
