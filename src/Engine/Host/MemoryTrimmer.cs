using System.Globalization;
using System.Runtime.InteropServices;

namespace Gridwise.Engine;

/// <summary>Returns unused memory to the system. It takes longer than a frame, so this is only done while the player rests.</summary>
internal sealed partial class MemoryTrimmer
{
    /// <summary>The number of allocated bytes from which on a collection is worth it, and the number between two calls above which other work,
    /// such as the press, is assumed to be running.</summary>
    private const long Least = 16 << 20;
    private const long Busy = 1 << 20;

    private long cleared;
    private long seen;

    public void FreeUnused()
    {
        var (allocated, before) = (GC.GetTotalAllocatedBytes(), seen);
        seen = allocated;
        if (allocated - cleared < Least || allocated - before > Busy)
            return;
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, true, true);
        if (OperatingSystem.IsLinux())
        {
            TrimNative();
            ReleaseCode();
        }
        cleared = GC.GetTotalAllocatedBytes();
    }

    private static void TrimNative()
    {
        try
        {
            _ = Trim(0);
        }
        catch (EntryPointNotFoundException)
        {
            // Some systems have a C library without this function. It returns memory by itself.
        }
    }

    /// <summary>Releases the memory of the program's code, most of which is only needed at the start.
    /// The code stays in the system's file cache, so whatever is called again is back at once.</summary>
    private static void ReleaseCode()
    {
        const int dontNeed = 4;
        if (Environment.ProcessPath is not { } program)
            return;
        foreach (var line in File.ReadLines("/proc/self/maps"))
        {
            // Executable memory is read-only, so no data can be lost.
            if (!line.Contains(" r-xp ", StringComparison.Ordinal) || !line.EndsWith($" {program}", StringComparison.Ordinal))
                continue;
            var ends = line[..line.IndexOf(' ')].Split('-');
            var (start, end) = (
                nuint.Parse(ends[0], NumberStyles.HexNumber, CultureInfo.InvariantCulture),
                nuint.Parse(ends[1], NumberStyles.HexNumber, CultureInfo.InvariantCulture)
            );
            _ = Advise(start, end - start, dontNeed);
        }
    }

    [LibraryImport("libc", EntryPoint = "madvise")]
    private static partial int Advise(nuint start, nuint length, int advice);

    [LibraryImport("libc", EntryPoint = "malloc_trim")]
    private static partial int Trim(nuint left);
}
