using System.Diagnostics;

namespace Gridwise.Year;

/// <summary>Measures the memory of all games together, early in the year and at its end.
/// The games wait for each other, so that the same ones are open both times.</summary>
internal sealed class MemoryCheck : IDisposable
{
    /// <summary>The day of the first measurement. By then, all screens have been shown.</summary>
    private const int Early = 30;

    /// <summary>The most that memory may grow. A year adds about a quarter: the game remembers its puzzles,
    /// and the press has sorted more of its words.</summary>
    private const double Growth = 1.5;

    /// <summary>Pooled buffers are only released by a garbage collection after half a minute without use. Before that, they would count as used.</summary>
    private static readonly TimeSpan BuffersWait = TimeSpan.FromMinutes(1);

    /// <summary>The memory in MB that each stopped server leaves behind, since its process doesn't end here.</summary>
    private const double LeftByServer = 1.5;

    private readonly int[] days;
    private readonly List<(int Day, long Heap, long All)> measured = [];
    private readonly Barrier evening;
    private readonly int stops;

    public MemoryCheck(IReadOnlyCollection<Habit> households, int days)
    {
        stops = households.Sum(habit => habit.AwayEvery > 0 ? days / habit.AwayEvery : 0);
        this.days = [Math.Min(Early, days / 2), days];
        evening = new Barrier(households.Count, _ => Measure());
    }

    public void Dispose() => evening.Dispose();

    /// <summary>Called on the evening of each day, counted from 0.</summary>
    public void Rest(int day)
    {
        if (days.Contains(day + 1))
            evening.SignalAndWait();
    }

    /// <summary>Called when a household has finished or failed.</summary>
    public void Leave()
    {
        if (measured.Count < days.Length)
            evening.RemoveParticipant();
    }

    /// <summary>Prints the measurements. Returns false if memory has grown too much.</summary>
    public bool Print()
    {
        foreach (var (day, heap, all) in measured)
            Console.WriteLine($"Day {day}: {heap} MB in the heap, {all} MB in all");
        var isLevel = measured.Count < 2 || measured[^1].Heap <= Growth * measured[0].Heap + LeftByServer * stops;
        if (!isLevel)
            Console.WriteLine("FAULT: memory has grown");
        return isLevel;
    }

    private void Measure()
    {
        for (var watch = Stopwatch.StartNew(); watch.Elapsed < BuffersWait; Thread.Sleep(1000))
        {
            GC.Collect();
            GC.WaitForPendingFinalizers();
        }
        measured.Add((days[measured.Count], GC.GetTotalMemory(true) >> 20, Environment.WorkingSet >> 20));
    }
}
