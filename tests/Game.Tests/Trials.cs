using System.Collections.Concurrent;
using System.Diagnostics;

namespace Gridwise.Game.Tests;

/// <summary>Runs long trials, several at once. Each has a number, which repeats it.</summary>
internal static class Trials
{
    /// <summary>Runs these trials and prints what goes wrong. Returns the exit code: 1 if one of them has failed.</summary>
    /// <param name="name">What one of them is called, such as "Round".</param>
    /// <param name="run">Runs one of them, and returns what went wrong, or null.</param>
    public static int Run(string name, IReadOnlyCollection<int> numbers, Func<int, string?> run, int? atOnce = null)
    {
        var (clock, wrong) = (Stopwatch.StartNew(), 0);
        var next = Partitioner.Create(numbers, EnumerablePartitionerOptions.NoBuffering);
        Parallel.ForEach(next, new ParallelOptions { MaxDegreeOfParallelism = atOnce ?? Environment.ProcessorCount }, number =>
        {
            if (run(number) is not { } fault)
                return;
            lock (clock)
            {
                wrong++;
                Console.WriteLine($"{name} {number}: {fault}");
            }
        });
        Console.WriteLine($"{numbers.Count} in {clock.Elapsed.TotalMinutes:0.0} minutes, {wrong} of them wrong");
        return wrong == 0 ? 0 : 1;
    }
}
