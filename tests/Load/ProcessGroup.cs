using System.Diagnostics;

namespace Gridwise.Load;

/// <summary>Some processes, and all that they have started.</summary>
internal sealed class ProcessGroup(IReadOnlyList<Process> roots)
{
    private const double TicksPerSecond = 100;

    /// <summary>The time that they have had a core, in seconds.</summary>
    public double CoreTime => All().Sum(static process => process.Ticks) / TicksPerSecond;

    /// <summary>In megabytes. What several of them share counts once.</summary>
    public long Memory => All().Sum(static process => PssOf(process.Id)) >> 10;

    private List<(int Id, int Parent, long Ticks)> All()
    {
        var running = Directory.EnumerateDirectories("/proc").Select(static folder => int.TryParse(Path.GetFileName(folder), out var id) ? Look(id) : null).OfType<(int Id, int Parent, long Ticks)>().ToList();
        var ids = roots.Select(static root => root.Id).ToHashSet();
        while (running.Count(process => ids.Contains(process.Parent) && ids.Add(process.Id)) > 0) { }
        return running.FindAll(process => ids.Contains(process.Id));
    }

    /// <summary>Its own time and that of its children that have ended.</summary>
    private static (int Id, int Parent, long Ticks)? Look(int id)
    {
        // The name before the bracket may hold anything.
        if (Read(id, "stat")?.Split(')')[^1].Split(' ') is not { Length: > 16 } fields) return null;
        return (id, int.Parse(fields[2]), fields[12..16].Sum(long.Parse));
    }

    private static long PssOf(int id) => Read(id, "smaps_rollup")?.Split('\n').FirstOrDefault(static line => line.StartsWith("Pss:", StringComparison.Ordinal)) is { } line ? long.Parse(line.Split(' ', StringSplitOptions.RemoveEmptyEntries)[1]) : 0;

    private static string? Read(int id, string file)
    {
        try
        {
            return File.ReadAllText($"/proc/{id}/{file}");
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // It has ended meanwhile.
            return null;
        }
    }
}
