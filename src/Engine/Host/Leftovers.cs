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
        if (OperatingSystem.IsLinux()) TrimNative();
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

    [LibraryImport("libc", EntryPoint = "malloc_trim")]
    private static partial int Trim(nuint left);
}
