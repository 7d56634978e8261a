using System.Text.Json;
using Gridwise.Platform;

namespace Gridwise.PlayerServices;

/// <summary>Stores analytics events that haven't been sent yet, one per line. Thread-safe; disk access is queued on background threads.</summary>
/// <param name="tell">Called with the reason if the file can't be written.</param>
public sealed class MeasuredFile(string path, Action<string> tell)
{
    /// <summary>About ten days of heavy use. Above this size, the older half is deleted.</summary>
    public const int Largest = 1 << 20;

    private const byte LineEnd = (byte)'\n';

    private readonly Lock gate = new();
    private readonly MemoryStream waiting = new();
    private Task work = Task.CompletedTask;
    private bool writes;

    /// <summary>Incremented whenever all events are deleted.</summary>
    public int Era { get; private set; }

    /// <summary>Completes when everything requested so far has been done.</summary>
    public Task Working
    {
        get
        {
            lock (gate)
                return work;
        }
    }

    public void Add(ReadOnlyMemory<byte> line)
    {
        lock (gate)
        {
            // The disk isn't responding, so drop the event.
            if (waiting.Length + line.Length > Largest)
                return;
            waiting.Write(line.Span);
            if (writes)
                return;
            writes = true;
            Do(Append);
        }
    }

    /// <summary>Reads the oldest events, and the length of their lines in bytes. Damaged lines are skipped, but included in the length.</summary>
    public Task<(List<Measurement> Lines, int Length)> Read(int most) =>
        Do(() =>
            Try(
                () =>
                {
                    var (lines, length) = (new List<Measurement>(), 0);
                    if (!File.Exists(path))
                        return (lines, length);
                    var all = File.ReadAllBytes(path);
                    while (lines.Count < most && Array.IndexOf(all, LineEnd, length) is >= 0 and var end)
                    {
                        if (ReadLine(all.AsSpan(length..end)) is { } line)
                            lines.Add(line);
                        length = end + 1;
                    }
                    return (lines, length);
                },
                ([], 0)
            )
        );

    /// <summary>Deletes the oldest lines, unless everything has been deleted since they were read.</summary>
    public Task Drop(int length, int era) =>
        Do(() =>
            Try(
                () =>
                {
                    if (era == Era)
                        LockedFile.Replace(path, File.ReadAllBytes(path).AsSpan(length));
                    return true;
                },
                false
            )
        );

    /// <summary>Deletes all events.</summary>
    public void Clear()
    {
        lock (gate)
        {
            Era++;
            waiting.SetLength(0);
            Do(() =>
                Try(
                    () =>
                    {
                        File.Delete(path);
                        return true;
                    },
                    false
                )
            );
        }
    }

    private static Measurement? ReadLine(ReadOnlySpan<byte> line)
    {
        try
        {
            return
                JsonSerializer.Deserialize<Measurement>(line, JsonSerializerOptions.Web) is { Name: not null, Parameters.ValueKind: JsonValueKind.Object } read
                ? read
                : null;
        }
        catch (JsonException)
        {
            return null;
        }
    }

    private bool Append() =>
        Try(
            () =>
            {
                byte[] lines;
                lock (gate)
                {
                    lines = waiting.ToArray();
                    waiting.SetLength(0);
                    writes = false;
                }
                using (var file = new FileStream(path, FileMode.Append, FileAccess.Write, FileShare.ReadWrite))
                {
                    file.Write(lines);
                    if (file.Length <= Largest)
                        return true;
                }
                var all = File.ReadAllBytes(path);
                LockedFile.Replace(path, all.AsSpan(Array.IndexOf(all, LineEnd, all.Length / 2) + 1));
                return true;
            },
            false
        );

    private Task<T> Do<T>(Func<T> step)
    {
        lock (gate)
        {
            var next = work.ContinueWith(_ => step(), CancellationToken.None, TaskContinuationOptions.None, TaskScheduler.Default);
            work = next;
            return next;
        }
    }

    private T Try<T>(Func<T> step, T otherwise)
    {
        try
        {
            return step();
        }
        catch (Exception problem) when (problem is IOException or UnauthorizedAccessException)
        {
            tell($"What is measured can't be kept. {problem.Message}");
            return otherwise;
        }
    }
}
