using System.Diagnostics;
using System.Text;

namespace Gridwise.Start;

/// <summary>Lets a second start of the program notify the game that is already open.
/// That game comes to the front, and opens the address with which the second one was started.</summary>
internal sealed class SingleInstance : IDisposable
{
    /// <summary>The system reports new files at once. As that doesn't work in every folder, the game also checks at this interval.
    /// The second value is the time for which a second start waits, as a virus scanner can delay the first one for seconds.</summary>
    private static readonly TimeSpan Pause = TimeSpan.FromSeconds(2);
    private static readonly TimeSpan Timeout = TimeSpan.FromSeconds(10);

    private readonly ManualResetEvent closing = new(false);
    private readonly AutoResetEvent rung = new(false);

    /// <summary>Listens on a separate thread, as waking that needs much less power than a timer.</summary>
    /// <param name="isClosing">Whether the game is closing, and has no window to show any more. Called on that thread.</param>
    /// <param name="answer">Called on that thread.</param>
    public SingleInstance(string folder, Func<bool> isClosing, Action<string> answer) =>
        new Thread(() => Listen(Note(folder), isClosing, answer)) { Name = "Single instance", IsBackground = true }.Start();

    public void Dispose() => closing.Set();

    /// <summary>Notifies the open game, with an address or an empty one, and waits for its answer.
    /// If that game is closing, it doesn't answer, and this method returns the lock on its folder.</summary>
    public static IDisposable? NotifyOpenGame(string folder, string address, out bool answered)
    {
        var (note, draft) = (Note(folder), Path.Combine(folder, $"ring.{Environment.ProcessId}"));
        LockedFile.Replace(note, Encoding.UTF8.GetBytes(address), draft);
        answered = false;
        IDisposable? hold = null;
        for (var begun = Stopwatch.GetTimestamp(); !answered && hold is null && Stopwatch.GetElapsedTime(begun) < Timeout; Thread.Sleep(50))
        {
            answered = !File.Exists(note);
            if (!answered)
                hold = DataFolder.Hold(folder);
        }
        LockedFile.Retry(() => File.Delete(note));
        return hold;
    }

    /// <summary>The file used for notifying. It includes the computer's name, as a game open on another computer can't show its window here.</summary>
    private static string Note(string folder) => Path.Combine(folder, $"ring-{Environment.MachineName}");

    private void Listen(string note, Func<bool> isClosing, Action<string> answer)
    {
        using var watcher = Watch(note);
        for (WaitHandle[] calls = [closing, rung]; WaitHandle.WaitAny(calls, Pause) != 0; )
        {
            try
            {
                if (!File.Exists(note) || isClosing())
                    continue;
                var address = File.ReadAllText(note);
                File.Delete(note);
                answer(address);
            }
            catch (Exception problem) when (problem is IOException or UnauthorizedAccessException)
            {
                // Try again: the file is still there.
            }
        }
    }

    private FileSystemWatcher? Watch(string note)
    {
        var watcher = new FileSystemWatcher(Path.GetDirectoryName(note)!, Path.GetFileName(note));
        watcher.Created += (_, _) => rung.Set();
        watcher.Renamed += (_, _) => rung.Set();
        try
        {
            watcher.EnableRaisingEvents = true;
            return watcher;
        }
        catch (IOException)
        {
            // The system's limit for watched folders is reached.
            watcher.Dispose();
            return null;
        }
    }
}
