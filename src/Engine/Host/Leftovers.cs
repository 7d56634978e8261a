using System.Globalization;
using System.Runtime.InteropServices;

namespace Gridwise.Engine;

/// <summary>What a lively time has left in memory. It goes back to the system when the player rests, as it takes longer than a frame has.</summary>
internal sealed partial class Leftovers
{
    /// <summary>Bytes below which it isn't worth while, and how many between two looks mean that something is still at work, such as the press.</summary>
    private const long Least = 16 << 20, Busy = 1 << 20;

    private long cleared, seen;

    public void GiveBack()
    {
        var (allocated, before) = (GC.GetTotalAllocatedBytes(), seen);
        seen = allocated;
        if (allocated - cleared < Least || allocated - before > Busy) return;
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, true, true);
        if (OperatingSystem.IsLinux())
        {
            TrimNative();
            LetGoOfCode();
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
            // Some systems have another C library, which sees to that itself.
        }
    }

    /// <summary>Most of the program's code is wanted at its start alone. It stays in the system's cache, and whatever is called again comes back from there at once.</summary>
    private static void LetGoOfCode()
    {
        const int dontNeed = 4;
        if (Environment.ProcessPath is not { } program) return;
        foreach (var line in File.ReadLines("/proc/self/maps"))
        {
            // Nobody writes where code runs, so nothing can be lost.
            if (!line.Contains(" r-xp ", StringComparison.Ordinal) || !line.EndsWith($" {program}", StringComparison.Ordinal)) continue;
            var ends = line[..line.IndexOf(' ')].Split('-');
            var (start, end) = (nuint.Parse(ends[0], NumberStyles.HexNumber, CultureInfo.InvariantCulture), nuint.Parse(ends[1], NumberStyles.HexNumber, CultureInfo.InvariantCulture));
            _ = Advise(start, end - start, dontNeed);
        }
    }

    [LibraryImport("libc", EntryPoint = "madvise")]
    private static partial int Advise(nuint start, nuint length, int advice);

    [LibraryImport("libc", EntryPoint = "malloc_trim")]
    private static partial int Trim(nuint left);
}
