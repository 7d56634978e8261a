using System.Diagnostics;

namespace Gridwise.Start;

/// <summary>A second start rings here, and the game that is open answers: it comes to the front and takes the address that the other was started with.</summary>
internal sealed class Doorbell : IDisposable
{
    /// <summary>The system says at once that it rings. As not every folder can, the game also looks by itself at this distance.</summary>
    private static readonly TimeSpan Pause = TimeSpan.FromSeconds(2), LongestRing = TimeSpan.FromSeconds(4);

    private readonly ManualResetEvent closing = new(false);
    private readonly AutoResetEvent rung = new(false);

    /// <summary>Listens on a thread of its own, which wakes far cheaper than a timer: it does so all day.</summary>
    /// <param name="answer">Is called on that thread.</param>
    public Doorbell(string folder, Action<string> answer) => new Thread(() => Listen(Note(folder), answer)) { Name = "Doorbell", IsBackground = true }.Start();

    public void Dispose() => closing.Set();

    /// <summary>Rings, with an address or with none, until the open game answers. One that is just closing doesn't, but leaves its folder to who rings.</summary>
    public static IDisposable? Ring(string folder, string address, out bool answered)
    {
        var (note, draft) = (Note(folder), Path.Combine(folder, $"ring.{Environment.ProcessId}"));
        File.WriteAllText(draft, address);
        File.Move(draft, note, true);
        answered = false;
        IDisposable? hold = null;
        for (var begun = Stopwatch.GetTimestamp(); !answered && hold is null && Stopwatch.GetElapsedTime(begun) < LongestRing; Thread.Sleep(50))
        {
            answered = !File.Exists(note);
            if (!answered) hold = DataFolder.Hold(folder);
        }
        File.Delete(note);
        return hold;
    }

    /// <summary>Whoever uses the same folder from another computer can't be sent to a window here.</summary>
    private static string Note(string folder) => Path.Combine(folder, $"ring-{Environment.MachineName}");

    private void Listen(string note, Action<string> answer)
    {
        using var watcher = Watch(note);
        for (WaitHandle[] calls = [closing, rung]; WaitHandle.WaitAny(calls, Pause) != 0;)
        {
            try
            {
                if (!File.Exists(note)) continue;
                var address = File.ReadAllText(note);
                File.Delete(note);
                answer(address);
            }
            catch (Exception problem) when (problem is IOException or UnauthorizedAccessException)
            {
                // It rings until it is answered.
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
            // Others watch so much that the system takes no more.
            watcher.Dispose();
            return null;
        }
    }
}
