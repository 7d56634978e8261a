using System.Diagnostics;

namespace Gridwise.Load;

/// <summary>Processes with all their child processes.</summary>
internal sealed class ProcessGroup(IReadOnlyList<Process> roots)
{
    private const double TicksPerSecond = 100;

    /// <summary>The processor time of each in seconds. A restarted process begins at 0.</summary>
    public IReadOnlyDictionary<int, double> CoreTimes =>
        roots.ToDictionary(static root => root.Id, static root => Family(root.Id).Sum(static process => process.Ticks) / TicksPerSecond);

    /// <summary>The memory in megabytes. Shared memory counts once.</summary>
    public long Memory => roots.SelectMany(static root => Family(root.Id)).Sum(static process => PssOf(process.Id)) >> 10;

    public double CoreTimeSince(IReadOnlyDictionary<int, double> before) => CoreTimes.Sum(now => now.Value - before.GetValueOrDefault(now.Key));

    private static List<(int Id, int Parent, long Ticks)> Family(int root)
    {
        var running = Directory
            .EnumerateDirectories("/proc")
            .Select(static folder => int.TryParse(Path.GetFileName(folder), out var id) ? Look(id) : null)
            .OfType<(int Id, int Parent, long Ticks)>()
            .ToList();
        var family = new HashSet<int> { root };
        while (running.Count(process => family.Contains(process.Parent) && family.Add(process.Id)) > 0) { }
        return running.FindAll(process => family.Contains(process.Id));
    }

    /// <summary>Returns a process with its processor time, including that of its ended children.</summary>
    private static (int Id, int Parent, long Ticks)? Look(int id)
    {
        // The name in brackets can contain any characters.
        if (Read(id, "stat")?.Split(')')[^1].Split(' ') is not { Length: > 16 } fields)
            return null;
        return (id, int.Parse(fields[2]), fields[12..16].Sum(long.Parse));
    }

    private static long PssOf(int id) =>
        Read(id, "smaps_rollup")?.Split('\n').FirstOrDefault(static line => line.StartsWith("Pss:", StringComparison.Ordinal)) is { } line
            ? long.Parse(line.Split(' ', StringSplitOptions.RemoveEmptyEntries)[1])
            : 0;

    private static string? Read(int id, string file)
    {
        try
        {
            return File.ReadAllText($"/proc/{id}/{file}");
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // The process has ended.
            return null;
        }
    }
}
