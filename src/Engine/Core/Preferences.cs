using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;

namespace Gridwise.Engine;

/// <summary>Small values by key, kept in one file that is replaced as a whole. Saving takes a copy and leaves the writing to another thread.</summary>
public sealed class Preferences
{
    private const int ChecksumLength = 2 * SHA256.HashSizeInBytes, Piece = 1 << 12;

    private readonly string path;
    private readonly Log log;
    private readonly Dictionary<string, string> values;
    private readonly Lock gate = new();
    private bool changed;
    private volatile Exception? trouble;

    /// <summary>The newest copy that nobody has begun to write.</summary>
    private Dictionary<string, string>? waiting;
    private Task? writing;

    public Preferences(string path, Log log)
    {
        this.path = path;
        this.log = log;
        values = Read(path) ?? Read(NextPath) ?? Read(LastPath) ?? [];
        IsOlder = Lost && values.Count > 0;
        Lost &= values.Count == 0;
    }

    /// <summary>Why the last try to write failed; null when it did not.</summary>
    public Exception? Trouble => trouble;

    /// <summary>All values are gone: what was saved is damaged, and lies beside the new file.</summary>
    public bool Lost { get; private set; }

    /// <summary>What was saved last is damaged, and the values are those before it.</summary>
    public bool IsOlder { get; }

    /// <summary>A file that is being written. Once it is whole it takes the place of the other, so where that is missing, this is the newest.</summary>
    private string NextPath => path + ".next";

    private string LastPath => path + ".last";

    public IEnumerable<string> Keys => values.Keys;

    public bool Has(string key) => values.ContainsKey(key);

    public int GetInt(string key, int otherwise = 0) =>
        values.TryGetValue(key, out var text) && int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var value) ? value : otherwise;

    public float GetFloat(string key, float otherwise = 0) =>
        values.TryGetValue(key, out var text) && float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var value) ? value : otherwise;

    public string GetString(string key, string otherwise = "") => values.GetValueOrDefault(key, otherwise);

    public void SetInt(string key, int value) => SetString(key, value.ToString(CultureInfo.InvariantCulture));

    public void SetFloat(string key, float value) => SetString(key, value.ToString("R", CultureInfo.InvariantCulture));

    public void SetString(string key, string value)
    {
        if (values.TryGetValue(key, out var old) && old == value) return;
        values[key] = value;
        changed = true;
    }

    public void Delete(string key) => changed |= values.Remove(key);

    /// <summary>Has all values written as they are now, also when nothing has changed since a try that failed.</summary>
    public void Save()
    {
        if (!changed && trouble is null) return;
        changed = false;
        lock (gate)
        {
            waiting = new(values);
            // On a thread of its own: the save waits behind nobody else.
            writing ??= Task.Factory.StartNew(WriteWaiting, CancellationToken.None, TaskCreationOptions.LongRunning, TaskScheduler.Default);
        }
    }

    /// <summary>Ends once everything that was saved is on the disk.</summary>
    public Task Saving
    {
        get
        {
            lock (gate) return writing ?? Task.CompletedTask;
        }
    }

    /// <summary>Returns once everything that was saved is on the disk.</summary>
    public void Finish() => Saving.Wait();

    private void WriteWaiting()
    {
        while (true)
        {
            Dictionary<string, string> next;
            lock (gate)
            {
                if (waiting is null)
                {
                    writing = null;
                    return;
                }
                next = waiting;
                waiting = null;
            }
            Write(next);
        }
    }

    /// <summary>Writes beside the old file first, then in its place, so that a power cut leaves one of the two whole.</summary>
    private void Write(Dictionary<string, string> copy)
    {
        try
        {
            HeldFile.Outwait(() => Replace(copy));
            trouble = null;
        }
        catch (Exception exception)
        {
            trouble = exception;
            log.Error("Preferences could not be written", exception);
        }
    }

    private void Replace(Dictionary<string, string> copy)
    {
        // Letters to a help desk wait in it: they are nobody else's business at a shared computer.
        var ours = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows()) ours.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        using (var file = new FileStream(NextPath, ours))
        {
            // The checksum is known last, and stands first.
            file.Position = ChecksumLength;
            using var sum = SHA256.Create();
            using (var text = new CryptoStream(file, sum, CryptoStreamMode.Write, true)) WriteValues(copy, text);
            file.Position = 0;
            file.Write(Checksum(sum.Hash!));
            file.Flush(true);
        }
        if (File.Exists(path)) File.Replace(NextPath, path, LastPath);
        else File.Move(NextPath, path);
    }

    /// <summary>A long value goes piece by piece: as a whole, it needs a buffer of twelve times its length.</summary>
    private static void WriteValues(Dictionary<string, string> copy, Stream text)
    {
        text.WriteByte((byte)'\n');
        using var writer = new Utf8JsonWriter(text);
        writer.WriteStartObject();
        foreach (var (key, value) in copy)
        {
            writer.WritePropertyName(key);
            var left = value.AsSpan();
            for (; left.Length > Piece; left = left[Piece..])
            {
                writer.WriteStringValueSegment(left[..Piece], false);
                writer.Flush();
            }
            writer.WriteStringValueSegment(left, true);
        }
        writer.WriteEndObject();
    }

    private static byte[] Checksum(byte[] hash) => Encoding.ASCII.GetBytes(Convert.ToHexString(hash));

    private Dictionary<string, string>? Read(string file)
    {
        if (!File.Exists(file)) return null;
        try
        {
            byte[] all = [];
            HeldFile.Outwait(() => all = File.ReadAllBytes(file));
            var bytes = all.AsSpan();
            var text = bytes[Math.Min(ChecksumLength, bytes.Length)..];
            if (!bytes[..^text.Length].SequenceEqual(Checksum(SHA256.HashData(text)))) throw new JsonException("It is not as it was written.");
            return JsonSerializer.Deserialize<Dictionary<string, string>>(text) ?? throw new JsonException("It is empty.");
        }
        catch (Exception exception) when (exception is JsonException or IOException or UnauthorizedAccessException && !HeldFile.Explains(exception))
        {
            log.Error($"{Path.GetFileName(file)} is damaged and was set aside", exception);
            try
            {
                File.Move(file, $"{file}.damaged-{DateTime.UtcNow:yyyyMMddHHmmss}", true);
                // A file that was never finished is no loss.
                Lost |= file != NextPath;
            }
            catch (Exception moving) when (moving is IOException or UnauthorizedAccessException)
            {
                // It stays where it is and is replaced by the next save.
            }
            return null;
        }
    }
}
