using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using Gridwise.Files;

namespace Gridwise.Engine;

/// <summary>Stores small values by key in one file, which is always replaced as a whole. Saving makes a copy, and another thread writes it.</summary>
public sealed class Preferences
{
    private const int ChecksumLength = 2 * SHA256.HashSizeInBytes;
    private const int Piece = 1 << 12;

    /// <summary>The key for a file that has replaced this one, until the game has taken its values.</summary>
    private const string ReplacementKey = "Replacement";

    /// <summary>The ending of a damaged file's name, followed by the time when it was set aside.</summary>
    private const string DamagedMark = ".damaged-";

    /// <summary>Parts of the names that sync programs give to a file that two computers have changed, such as "preferences.sync-conflict-20261018.json",
    /// "preferences (conflicted copy).json" or "preferences.json..path1". A file that this game has found damaged may only have been half copied,
    /// and one that is still called ".next" couldn't take the place of the old one. With version 1.2.3, a virus scanner could prevent that for good.</summary>
    private static readonly string[] AsideMarks = ["conflict", "..path", DamagedMark, ".next"];

    /// <summary>Older ones were merged long ago, or the player doesn't miss them.</summary>
    private static readonly TimeSpan OldestAside = TimeSpan.FromDays(30);
    private const int MostAside = 10;

    private readonly string path;
    private readonly Log log;
    private readonly Dictionary<string, string> values;
    private readonly Lock gate = new();
    private readonly Lock fileGate = new();
    private bool changed;
    private volatile Exception? trouble;

    /// <summary>The checksum of the file as this game has last read or written it.</summary>
    private byte[] known = [];
    private string? replacement;

    /// <summary>The latest copy that still has to be written.</summary>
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

    /// <summary>Why the last attempt to write failed, or null if it succeeded.</summary>
    public Exception? Trouble => trouble;

    /// <summary>Whether all values were lost because the files are damaged. The damaged files are kept beside the new one.</summary>
    public bool Lost { get; private set; }

    /// <summary>Whether the latest file was damaged, so that the values come from an older one.</summary>
    public bool IsOlder { get; }

    /// <summary>The file that is being written. When complete, it replaces the main file. So if the main file is missing, this is the newest.</summary>
    private string NextPath => path + ".next";

    private string LastPath => path + ".last";

    public IEnumerable<string> Keys => values.Keys;

    /// <summary>All values, as text.</summary>
    public IReadOnlyDictionary<string, string> Values => values;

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
        if (values.TryGetValue(key, out var old) && old == value)
            return;
        values[key] = value;
        changed = true;
    }

    public void Delete(string key) => changed |= values.Remove(key);

    /// <summary>Starts to write all values as they are now. After a failed attempt, this also writes if nothing has changed since.</summary>
    public void Save()
    {
        if (!changed && trouble is null)
            return;
        changed = false;
        lock (gate)
        {
            waiting = new(values);
            // Use a separate thread, so that saving doesn't wait for other work in the thread pool.
            writing ??= Task.Factory.StartNew(WriteWaiting, CancellationToken.None, TaskCreationOptions.LongRunning, TaskScheduler.Default);
        }
    }

    /// <summary>Returns the values of a file with which another program has replaced this one, once only; null if none was found.
    /// Looks for the next one on another thread.</summary>
    public IReadOnlyDictionary<string, string>? TakeReplacement()
    {
        var text = Interlocked.Exchange(ref replacement, null) ?? GetString(ReplacementKey);
        Delete(ReplacementKey);
        Task.Run(FindReplacement);
        return text.Length > 0 ? ReadValues(Encoding.UTF8.GetBytes(text)) : null;
    }

    /// <summary>Reads the latest versions of the file that were set aside, mostly by a sync program, because two computers had changed it.</summary>
    public IEnumerable<IReadOnlyDictionary<string, string>> ReadSetAside() =>
        new DirectoryInfo(Path.GetDirectoryName(path)!)
            .EnumerateFiles(Path.GetFileNameWithoutExtension(path) + "*")
            .Where(static file =>
                AsideMarks.Any(mark => file.Name.Contains(mark, StringComparison.OrdinalIgnoreCase))
                && !file.Name.Contains(".last", StringComparison.Ordinal)
                && file.LastWriteTimeUtc > DateTime.UtcNow - OldestAside
            )
            .OrderByDescending(static file => file.LastWriteTimeUtc)
            .Take(MostAside)
            .Select(static file =>
            {
                try
                {
                    // The next save replaces the file called ".next", so it can't be read later.
                    var text = file.Extension == ".next" ? LockedFile.Retry(() => ReadText(file.FullName, out _)) : ReadText(file.FullName, out _);
                    return ReadValues(text.Span);
                }
                catch (Exception exception) when (exception is JsonException or IOException or UnauthorizedAccessException)
                {
                    return null;
                }
            })
            .OfType<Dictionary<string, string>>();

    /// <summary>Completes when everything that was saved is on the disk.</summary>
    public Task Saving
    {
        get
        {
            lock (gate)
                return writing ?? Task.CompletedTask;
        }
    }

    /// <summary>Waits until everything that was saved is on the disk.</summary>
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

    /// <summary>Writes a new file first, and then replaces the old one, so that one of them is intact after a power cut.</summary>
    private void Write(Dictionary<string, string> copy)
    {
        try
        {
            byte[]? checksum = null;
            LockedFile.Retry(() =>
            {
                FindReplacement();
                if (replacement is { } other && copy.GetValueOrDefault(ReplacementKey) != other)
                    (copy[ReplacementKey], checksum) = (other, null);
                // Only write the file once, as a virus scanner reads each new one, and Windows can't rename it meanwhile.
                checksum ??= WriteNext(copy);
                TakeNext(checksum);
            });
            trouble = null;
        }
        catch (Exception exception)
        {
            trouble = exception;
            log.Error("Preferences could not be written", exception);
        }
    }

    private byte[] WriteNext(Dictionary<string, string> copy)
    {
        // Only the user may read the file, as it can contain unsent letters to the help desk.
        using var file = new FileStream(NextPath, PrivateFile.Options(FileMode.Create));
        // The checksum is at the start of the file, but is only known at the end.
        file.Position = ChecksumLength;
        using var sum = SHA256.Create();
        using (var text = new CryptoStream(file, sum, CryptoStreamMode.Write, true))
            WriteValues(copy, text);
        file.Position = 0;
        var checksum = Checksum(sum.Hash!);
        file.Write(checksum);
        file.Flush(true);
        return checksum;
    }

    private void TakeNext(byte[] checksum)
    {
        lock (fileGate)
        {
            if (File.Exists(path))
                File.Replace(NextPath, path, LastPath);
            else
                File.Move(NextPath, path);
            known = checksum;
        }
    }

    private void FindReplacement()
    {
        try
        {
            lock (fileGate)
            {
                if (!File.Exists(path))
                    return;
                var checksum = new byte[ChecksumLength];
                using (var file = File.OpenRead(path))
                    file.ReadAtLeast(checksum, ChecksumLength, false);
                if (checksum.AsSpan().SequenceEqual(known))
                    return;
                var found = ReadValues(ReadText(path, out known).Span);
                // It may contain a file that has replaced the other game's, such as one of this game. If both kept those, each copy would be twice as long.
                found.Remove(ReplacementKey);
                using var text = new MemoryStream();
                WriteValues(found, text);
                replacement = Encoding.UTF8.GetString(text.ToArray());
            }
            log.Warn("Another program has replaced the save.");
        }
        catch (Exception exception) when (exception is JsonException or IOException or UnauthorizedAccessException)
        {
            // The other program is still writing, or the file is damaged.
        }
    }

    /// <summary>Writes long values in pieces. In one piece, the JSON writer would need a buffer of twelve times their length.</summary>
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

    /// <summary>Reads without the JSON serializer, whose first use would delay each start.</summary>
    private static Dictionary<string, string> ReadValues(ReadOnlySpan<byte> text)
    {
        var found = new Dictionary<string, string>();
        var reader = new Utf8JsonReader(text);
        if (!reader.Read() || reader.TokenType != JsonTokenType.StartObject)
            throw new JsonException("It holds no values.");
        while (reader.Read() && reader.TokenType == JsonTokenType.PropertyName)
        {
            var key = reader.GetString()!;
            if (!reader.Read() || reader.TokenType != JsonTokenType.String)
                throw new JsonException($"The value of {key} is no text.");
            found[key] = reader.GetString()!;
        }
        // This throws an exception if anything follows.
        reader.Read();
        return found;
    }

    /// <summary>Reads a file's text, and compares it with its checksum.</summary>
    private static ReadOnlyMemory<byte> ReadText(string file, out byte[] checksum)
    {
        var bytes = File.ReadAllBytes(file);
        var text = bytes.AsMemory(Math.Min(ChecksumLength, bytes.Length));
        var sum = Checksum(SHA256.HashData(text.Span));
        if (!bytes.AsSpan(0, bytes.Length - text.Length).SequenceEqual(sum))
            throw new JsonException("It is not as it was written.");
        checksum = sum;
        return text;
    }

    private Dictionary<string, string>? Read(string file)
    {
        if (!File.Exists(file))
            return null;
        try
        {
            ReadOnlyMemory<byte> text = default;
            byte[] checksum = [];
            LockedFile.Retry(() => text = ReadText(file, out checksum));
            if (file == path)
                known = checksum;
            return ReadValues(text.Span);
        }
        catch (Exception exception) when (exception is JsonException or IOException or UnauthorizedAccessException && !LockedFile.IsCauseOf(exception))
        {
            log.Error($"{Path.GetFileName(file)} is damaged and was set aside", exception);
            try
            {
                File.Move(file, $"{file}{DamagedMark}{DateTime.UtcNow:yyyyMMddHHmmss}", true);
                // Losing a file that was never finished does no harm.
                Lost |= file != NextPath;
            }
            catch (Exception moving) when (moving is IOException or UnauthorizedAccessException)
            {
                // The file can't be moved. The next save replaces it.
            }
            return null;
        }
    }
}
