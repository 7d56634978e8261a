using System.Diagnostics;

namespace Gridwise.Files;

/// <summary>Waits for files that another program has locked. Backup programs, virus scanners and cloud folders often do that for some seconds,
/// above all with new files. Windows can't even rename a file that a program is only reading.</summary>
public static class LockedFile
{
    private static readonly TimeSpan Timeout = TimeSpan.FromSeconds(10);
    private static readonly TimeSpan RetryDelay = TimeSpan.FromMilliseconds(100);

    /// <summary>Error codes for a locked file: first those of Windows, which locks files for everybody, then those of Linux and macOS,
    /// where only programs that ask for a lock are stopped.</summary>
    private static readonly int[] Answers =
    [
        unchecked((int)0x80070020),
        unchecked((int)0x80070021),
        unchecked((int)0x80070497),
        unchecked((int)0x80070498),
        unchecked((int)0x80070499),
        11,
        35,
    ];

    public static bool IsCauseOf(Exception trouble) =>
        trouble is IOException && Answers.Contains(trouble.HResult) || trouble is UnauthorizedAccessException && OperatingSystem.IsWindows();

    /// <summary>Repeats a step until the file is no longer locked. After ten seconds the exception goes to the caller.</summary>
    public static T Retry<T>(Func<T> step)
    {
        var begun = Stopwatch.GetTimestamp();
        while (true)
        {
            try
            {
                return step();
            }
            catch (Exception trouble) when (IsCauseOf(trouble) && Stopwatch.GetElapsedTime(begun) < Timeout)
            {
                Thread.Sleep(RetryDelay);
            }
        }
    }

    public static void Retry(Action step) =>
        Retry(() =>
        {
            step();
            return true;
        });

    /// <summary>Renames a new file, and replaces an old one. Don't write the file again if this fails, as virus scanners would also read it again.</summary>
    public static void Move(string from, string to) => Retry(() => File.Move(from, to, true));

    /// <summary>Replaces a file as a whole, so that neither another program nor a power cut leaves an incomplete one.</summary>
    /// <param name="next">The path to write the new file to. It needs a name of its own if others may replace the same file at the same time.</param>
    /// <param name="isPrivate">Whether only its owner can read it.</param>
    public static void Replace(string path, ReadOnlySpan<byte> content, string? next = null, bool isPrivate = false)
    {
        next ??= path + ".next";
        var options = isPrivate ? PrivateFile.Options(FileMode.Create) : new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        try
        {
            using (var file = Retry(() => new FileStream(next, options)))
            {
                file.Write(content);
                file.Flush(true);
            }
            Move(next, path);
        }
        finally
        {
            File.Delete(next);
        }
    }
}
