using System.Diagnostics;

namespace Gridwise.Engine;

/// <summary>Waits for files that another program has locked. Backup programs, virus scanners and cloud folders often do that for some seconds.</summary>
public static class LockedFile
{
    private static readonly TimeSpan Timeout = TimeSpan.FromSeconds(10);
    private static readonly TimeSpan RetryDelay = TimeSpan.FromMilliseconds(100);

    /// <summary>Error codes for a locked file: first those of Windows, which locks files for everybody, then those of Linux and macOS,
    /// where only programs that ask for a lock are stopped.</summary>
    private static readonly int[] Answers = [unchecked((int)0x80070020), unchecked((int)0x80070021), unchecked((int)0x80070497), 11, 35];

    public static bool IsCauseOf(Exception trouble) =>
        trouble is IOException && Answers.Contains(trouble.HResult) || trouble is UnauthorizedAccessException && OperatingSystem.IsWindows();

    /// <summary>Repeats a step until the file is no longer locked. After ten seconds the exception goes to the caller.</summary>
    public static void Retry(Action step)
    {
        var begun = Stopwatch.GetTimestamp();
        while (true)
        {
            try
            {
                step();
                return;
            }
            catch (Exception trouble) when (IsCauseOf(trouble) && Stopwatch.GetElapsedTime(begun) < Timeout)
            {
                Thread.Sleep(RetryDelay);
            }
        }
    }
}
