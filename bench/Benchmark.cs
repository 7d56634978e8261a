using System.Diagnostics;

namespace Gridwise.Bench;

/// <summary>A measured operation that players or publishers would notice if it became slow.</summary>
/// <param name="Name">The name on the command line.</param>
/// <param name="Limit">The maximum time it may take.</param>
/// <param name="Measure">Runs it once and returns the time it took.</param>
public sealed record Benchmark(string Name, TimeSpan Limit, Func<TimeSpan> Measure)
{
    public Benchmark(string name, TimeSpan limit, Action run)
        : this(name, limit, () => Time(run)) { }

    public static TimeSpan Time(Action run)
    {
        var start = Stopwatch.GetTimestamp();
        run();
        return Stopwatch.GetElapsedTime(start);
    }
}
