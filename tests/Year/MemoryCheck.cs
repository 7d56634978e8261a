using System.Diagnostics;

namespace Gridwise.Year;

/// <summary>Measures what all games take together, early in the year and at its end. They wait for each other, so that the same ones are open at both times.</summary>
internal sealed class MemoryCheck : IDisposable
{
    /// <summary>By the first of them, all screens have been seen.</summary>
    private const int Early = 30;

    /// <summary>The game remembers its puzzles, and the press has sorted more of its words: about a quarter more after a year.</summary>
    private const double Growth = 1.5;

    /// <summary>Buffers that nobody has asked for in half a minute go with one of the next collections. Until then they would count as if somebody needed them.</summary>
    private static readonly TimeSpan BuffersWait = TimeSpan.FromMinutes(1);

    /// <summary>In MB: what each server that is stopped leaves behind in here. Elsewhere its process ends with it.</summary>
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

    /// <summary>The evening of a day, counted from 0.</summary>
    public void Rest(int day)
    {
        if (days.Contains(day + 1)) evening.SignalAndWait();
    }

    /// <summary>A household has lived through it all, or broken off.</summary>
    public void Leave()
    {
        if (measured.Count < days.Length) evening.RemoveParticipant();
    }

    /// <summary>False if it has grown.</summary>
    public bool Print()
    {
        foreach (var (day, heap, all) in measured) Console.WriteLine($"Day {day}: {heap} MB in the heap, {all} MB in all");
        var isLevel = measured.Count < 2 || measured[^1].Heap <= Growth * measured[0].Heap + LeftByServer * stops;
        if (!isLevel) Console.WriteLine("FAULT: memory has grown");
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
