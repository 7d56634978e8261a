using System.Text.Json;
using Gridwise.Platform;

namespace Gridwise.PlayerServices;

/// <summary>What happened and wasn't sent yet, a line each. All work on the disk is done one after the other on other threads, and nobody waits for it.</summary>
/// <param name="tell">Hears why something can't be written.</param>
public sealed class MeasuredFile(string path, Action<string> tell)
{
    /// <summary>About ten days of much play. When there is more, the older half goes.</summary>
    public const int Largest = 1 << 20;

    private const byte LineEnd = (byte)'\n';

    private readonly Lock gate = new();
    private readonly MemoryStream waiting = new();
    private Task work = Task.CompletedTask;
    private bool writes;

    /// <summary>Grows whenever all is thrown away.</summary>
    public int Era { get; private set; }

    /// <summary>Ends once all that was asked for until now is done.</summary>
    public Task Working
    {
        get { lock (gate) return work; }
    }

    public void Add(ReadOnlyMemory<byte> line)
    {
        lock (gate)
        {
            // The disk hangs.
            if (waiting.Length + line.Length > Largest) return;
            waiting.Write(line.Span);
            if (writes) return;
            writes = true;
            Do(Append);
        }
    }

    /// <summary>The oldest lines, and how many bytes of the file they take. Damaged ones take room and aren't there.</summary>
    public Task<(List<Measurement> Lines, int Length)> Read(int most) => Do(() => Try(() =>
    {
        var (lines, length) = (new List<Measurement>(), 0);
        if (!File.Exists(path)) return (lines, length);
        var all = File.ReadAllBytes(path);
        while (lines.Count < most && Array.IndexOf(all, LineEnd, length) is >= 0 and var end)
        {
            if (ReadLine(all.AsSpan(length..end)) is { } line) lines.Add(line);
            length = end + 1;
        }
        return (lines, length);
    }, ([], 0)));

    /// <summary>Takes the oldest lines away, unless all are gone since they were read.</summary>
    public Task Drop(int length, int era) => Do(() => Try(() =>
    {
        if (era == Era) Replace(File.ReadAllBytes(path).AsSpan(length));
        return true;
    }, false));

    /// <summary>Throws all of it away.</summary>
    public void Clear()
    {
        lock (gate)
        {
            Era++;
            waiting.SetLength(0);
            Do(() => Try(() =>
            {
                File.Delete(path);
                return true;
            }, false));
        }
    }

    private static Measurement? ReadLine(ReadOnlySpan<byte> line)
    {
        try
        {
            return JsonSerializer.Deserialize<Measurement>(line, JsonSerializerOptions.Web) is { Name: not null, Parameters.ValueKind: JsonValueKind.Object } read ? read : null;
        }
        catch (JsonException)
        {
            return null;
        }
    }

    private bool Append() => Try(() =>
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
            if (file.Length <= Largest) return true;
        }
        var all = File.ReadAllBytes(path);
        Replace(all.AsSpan(Array.IndexOf(all, LineEnd, all.Length / 2) + 1));
        return true;
    }, false);

    /// <summary>Either the old lines are there or the new ones, also after a power cut.</summary>
    private void Replace(ReadOnlySpan<byte> lines)
    {
        var next = path + ".next";
        File.WriteAllBytes(next, lines);
        File.Move(next, path, true);
    }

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
