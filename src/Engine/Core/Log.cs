using System.Numerics;
using System.Text;

namespace Gridwise.Engine;

/// <summary>The game's log: a file in the data folder. The last errors are also kept in memory for tests and the developer panel.</summary>
public sealed class Log : IDisposable
{
    /// <summary>The last line of the log when the game was closed normally.</summary>
    public const string Closed = "The game has closed.";

    /// <summary>Introduces the exception that has ended the game.</summary>
    public const string Died = "The game has died";

    private const long LongestFile = 1 << 20;

    /// <summary>How many lines are kept in memory for the developer panel.</summary>
    private const int Kept = 1000;

    private readonly Lock gate = new();
    private readonly HashSet<string> once = [];
    private readonly List<string> errors = [];
    private readonly Dictionary<string, int> times = [];
    private readonly Queue<string> latest = new();
    private readonly StreamWriter? file;
    private readonly (string Path, long End) earlier;

    public Log(string folder)
    {
        var path = Path.Combine(folder, "gridwise.log");
        try
        {
            earlier = (path, new FileInfo(path) is { Exists: true } there ? there.Length : 0);
            if (earlier.End > LongestFile)
                File.Move(path, earlier.Path = path + ".old", true);
            file = new StreamWriter(new FileStream(path, FileMode.Append, FileAccess.Write, FileShare.ReadWrite)) { AutoFlush = true };
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // The game also runs without a log.
        }
    }

    /// <summary>Whether lines are also written to the terminal.</summary>
    public bool Echo { get; set; } = Environment.GetEnvironmentVariable("GRIDWISE_LOG") == "1";

    /// <summary>All errors of this run, newest last. A repeated error is listed once.</summary>
    public IReadOnlyList<string> Errors
    {
        get
        {
            lock (gate)
                return errors.ToArray();
        }
    }

    /// <summary>The number of lines written in this run.</summary>
    public long Written { get; private set; }

    /// <summary>The last lines, newest last.</summary>
    public IReadOnlyList<string> Latest
    {
        get
        {
            lock (gate)
                return latest.ToArray();
        }
    }

    /// <summary>Raised once for each different exception, on the thread where it was logged.</summary>
    public event Action<string, Exception>? Failed;

    /// <summary>Raised for each warning, on the thread where it was logged.</summary>
    public event Action<string>? Warned;

    /// <summary>The last lines that earlier runs have written, oldest first.</summary>
    public IReadOnlyList<string> ReadEarlier()
    {
        if (earlier.End == 0)
            return [];
        try
        {
            using var stream = new FileStream(earlier.Path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete);
            var lines = new byte[Math.Min(earlier.End, LongestFile)];
            stream.Position = earlier.End - lines.Length;
            stream.ReadExactly(lines);
            return Encoding.UTF8.GetString(lines).Split('\n', StringSplitOptions.TrimEntries);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return [];
        }
    }

    public void Info(string text) => Write("info ", text);

    public void Warn(string text)
    {
        Write("warn ", text);
        Warned?.Invoke(text);
    }

    /// <summary>Logs a warning only the first time, for problems that would otherwise be repeated often.</summary>
    public void WarnOnce(string text)
    {
        lock (gate)
            if (!once.Add(text))
                return;
        Warn(text);
    }

    public void Error(string text) => Note(text);

    public void Error(string where, Exception exception)
    {
        if (Note($"{where}: {exception}"))
            Failed?.Invoke(where, exception);
    }

    public void Dispose()
    {
        try
        {
            lock (gate)
                file?.Dispose();
        }
        catch (IOException)
        {
            // The disk is full, so the last lines are lost.
        }
    }

    /// <summary>Counts an error and logs it. True if it is new.</summary>
    private bool Note(string text)
    {
        int count;
        lock (gate)
        {
            count = times[text] = times.GetValueOrDefault(text) + 1;
            if (count == 1)
                errors.Add(text);
        }
        // An error that is repeated in each frame must not fill the disk, so only the 1st, 2nd, 4th, 8th ... are written.
        if (BitOperations.IsPow2(count))
            Write("error", count == 1 ? text : $"{count} times: {text}");
        return count == 1;
    }

    private void Write(string level, string text)
    {
        lock (gate)
        {
            if (Echo)
                Console.Error.WriteLine($"{level} {text}");
            var line = $"{DateTime.UtcNow:yyyy-MM-dd HH:mm:ss.fff} {level} {text}";
            latest.Enqueue(line);
            if (latest.Count > Kept)
                latest.Dequeue();
            Written++;
            try
            {
                file?.WriteLine(line);
            }
            catch (Exception exception) when (exception is IOException or ObjectDisposedException)
            {
                // A full disk must not end the game.
            }
        }
    }
}
