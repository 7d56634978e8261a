using System.Diagnostics;

namespace Gridwise.Engine;

/// <summary>Other programs hold a file for some seconds now and then: a backup, a scanner, a folder in the cloud. Waits until the file is free.</summary>
public static class HeldFile
{
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(10), Pause = TimeSpan.FromMilliseconds(100);

    /// <summary>What Windows answers, whose locks keep everybody out, and then Linux and macOS, where only programs that ask for one are stopped.</summary>
    private static readonly int[] Answers = [unchecked((int)0x80070020), unchecked((int)0x80070021), unchecked((int)0x80070497), 11, 35];

    public static bool Explains(Exception trouble) =>
        trouble is IOException && Answers.Contains(trouble.HResult) || trouble is UnauthorizedAccessException && OperatingSystem.IsWindows();

    /// <summary>Does it again until nobody holds the file any more; after ten seconds the exception is the caller's.</summary>
    public static void Outwait(Action step)
    {
        var begun = Stopwatch.GetTimestamp();
        while (true)
        {
            try
            {
                step();
                return;
            }
            catch (Exception trouble) when (Explains(trouble) && Stopwatch.GetElapsedTime(begun) < Patience)
            {
                Thread.Sleep(Pause);
            }
        }
    }
}
