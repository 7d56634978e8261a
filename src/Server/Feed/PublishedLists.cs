using System.IO.Compression;
using System.Security.Cryptography;
using System.Text.Encodings.Web;
using System.Text.Json;
using Gridwise.Platform.Folder;
using Gridwise.Server.Running;

namespace Gridwise.Server.Feed;

/// <summary>Combines all lists of the feed in one JSON text. Each folder with JSON files is a list, and each file is one of its documents.
/// A background task reads the disk at most once per second, and callers get its last result.</summary>
internal sealed class PublishedLists(ServerSettings settings, TimeProvider time, ProblemLog news)
{
    /// <summary>The minimum time between two readings of the disk, the maximum time that a caller waits for one,
    /// and the minimum time between two reports that the disk doesn't respond.</summary>
    private static readonly TimeSpan ReadInterval = TimeSpan.FromSeconds(1);
    private static readonly TimeSpan CallerTimeout = TimeSpan.FromSeconds(2);
    private static readonly TimeSpan ReportInterval = TimeSpan.FromHours(1);

    /// <summary>The time after which a reading counts as stuck, so that another one can start.</summary>
    private static readonly TimeSpan ReadTimeout = TimeSpan.FromMinutes(1);

    private const int Deepest = 20;

    /// <summary>Limits for the number of files and the total size. Games accept no longer lists, and a link may lead to the whole disk.</summary>
    private const int MostEntries = 50_000;
    private const int LongestText = 16 << 20;

    /// <summary>After each failure, the time until the next reading is doubled, up to this many times.</summary>
    private const int MostDoublings = 6;

    /// <summary>Doesn't escape quotation marks, as about half of the text consists of them.</summary>
    private static readonly JsonSerializerOptions Plain = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    private readonly Lock turn = new();
    private Task looking = Task.CompletedTask;
    private DateTimeOffset looked;
    private volatile int looks;
    private int failures;
    private Dictionary<string, (string State, string Text)> known = [];
    private volatile Answer? answer;

    public async ValueTask<Answer> Find()
    {
        if (Look() is { IsCompleted: false } look)
        {
            await look.WaitAsync(CallerTimeout).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
            if (!look.IsCompleted)
                news.Warn(nameof(PublishedLists), ReportInterval, $"The feed doesn't answer: {settings.Feed}. Games go on with what they know.");
        }
        return answer ?? throw new RefusedException("NoFeed", StatusCodes.Status503ServiceUnavailable);
    }

    /// <summary>Starts to read the disk if it is time for that. Returns the task that a caller should wait for, or null.</summary>
    private Task? Look()
    {
        var now = time.GetUtcNow();
        lock (turn)
        {
            var isBusy = !looking.IsCompleted;
            var rest = (isBusy ? ReadTimeout : ReadInterval) * (1 << Math.Min(failures, MostDoublings));
            if ((isBusy || answer is not null) && now - looked < rest && now >= looked)
                return answer is null ? looking : null;
            if (isBusy)
                failures++;
            looked = now;
            var look = ++looks;
            return looking = Task.Factory.StartNew(() => LookAround(look), CancellationToken.None, TaskCreationOptions.LongRunning, TaskScheduler.Default);
        }
    }

    private void LookAround(int look)
    {
        try
        {
            var (found, entries, length) = (new SortedDictionary<string, (string State, string Text)>(StringComparer.Ordinal), 0, 0L);
            var closed = new List<string>();
            foreach (var (name, file) in Files(new DirectoryInfo(settings.Feed), "", [], closed))
            {
                if (look != looks)
                    return;
                var read = file is null ? null : TryRead(name, file);
                if (++entries > MostEntries || (length += read?.Text.Length ?? 0) > LongestText)
                    throw new IOException("It holds more than lists can. Does a link in it lead to another folder?");
                if (read is { } document)
                    found[name] = document;
            }
            foreach (var (name, document) in known)
                if (closed.Exists(folder => name.StartsWith(folder + Path.DirectorySeparatorChar, StringComparison.Ordinal)))
                    found[name] = document;
            if (
                answer is not null
                && found.Count == known.Count
                && found.All(one => known.TryGetValue(one.Key, out var before) && before.State == one.Value.State)
            )
            {
                Remember(look, known, answer);
                return;
            }
            var text = JsonSerializer.SerializeToUtf8Bytes(Sort(found), Plain);
            Remember(look, new(found), new Answer(text, Pack(text), $"\"{Convert.ToHexStringLower(SHA256.HashData(text))}\""));
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // The press is writing, or the folder is unavailable. Keep the last result.
            news.Warn(nameof(PublishedLists), ReportInterval, $"The feed can't be read now: {exception.Message}");
            lock (turn)
                failures++;
        }
    }

    /// <summary>Sorts the documents into their lists. Of "a.JSON" and "a.json", games get the second.</summary>
    private Dictionary<string, Dictionary<string, string>> Sort(SortedDictionary<string, (string State, string Text)> found)
    {
        var lists = new Dictionary<string, Dictionary<string, string>>();
        foreach (var (path, (_, text)) in found)
        {
            if (text.Length == 0)
                continue;
            var list = Path.GetDirectoryName(path)!.Replace('\\', '/') is { Length: > 0 } folder ? folder : ".";
            if (!lists.TryGetValue(list, out var documents))
                lists[list] = documents = [];
            var name = Path.GetFileNameWithoutExtension(path);
            if (!documents.TryAdd(name, text))
                news.Warn($"{nameof(PublishedLists)} {path}", ReportInterval, $"Games only get {path}, as another file has the same name.");
            documents[name] = text;
        }
        return lists;
    }

    /// <summary>Stores the result of a reading, unless a newer one has started since.</summary>
    private void Remember(int look, Dictionary<string, (string State, string Text)> found, Answer now)
    {
        lock (turn)
            if (look == looks)
                (known, answer, failures) = (found, now, 0);
    }

    /// <summary>Reads a file. One that can't be read keeps its old text, or is left out, and the others still reach the games.</summary>
    private (string State, string Text)? TryRead(string name, FileInfo file)
    {
        try
        {
            return Read(name, file);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            news.Warn($"{nameof(PublishedLists)} {name}", ReportInterval, $"A file in the feed can't be read now: {exception.Message}");
            return known.TryGetValue(name, out var before) ? before : null;
        }
    }

    /// <summary>Reads a file if it has changed. If it is empty now, keeps the old text, as some programs empty a file before they write it.</summary>
    private (string State, string Text) Read(string name, FileInfo file)
    {
        var state = $"{file.Length} {file.LastWriteTimeUtc.Ticks}";
        var isKnown = known.TryGetValue(name, out var before);
        if (isKnown && before.State == state)
            return before;
        var text = SharedFile.ReadText(file.FullName);
        return isKnown && text.Length == 0 ? before : (state, text);
    }

    /// <summary>Lists all entries of the folder with their path, and a file only for JSON files.
    /// Follows links, except for broken ones and those that lead back to a parent folder.</summary>
    /// <param name="closed">Receives the folders that can't be read.</param>
    private IEnumerable<(string Name, FileInfo? File)> Files(DirectoryInfo folder, string name, IReadOnlyList<string> above, List<string> closed)
    {
        foreach (var entry in EntriesOf(folder, name, closed))
        {
            var target =
                entry.Name[0] == '.' ? null
                : entry.LinkTarget is null ? entry
                : Follow(entry);
            yield return (
                Path.Combine(name, entry.Name),
                target is FileInfo { Exists: true } file && entry.Name.EndsWith(".json", StringComparison.OrdinalIgnoreCase) ? file : null
            );
            if (target is not DirectoryInfo { Exists: true } next || above.Count > Deepest || above.Contains(next.FullName) || next.FullName == folder.FullName)
                continue;
            foreach (var found in Files(next, Path.Combine(name, entry.Name), [.. above, folder.FullName], closed))
                yield return found;
        }
    }

    /// <summary>Lists a folder. If the server may not read it, its known documents stay, and the other folders still reach the games.</summary>
    private IEnumerable<FileSystemInfo> EntriesOf(DirectoryInfo folder, string name, List<string> closed)
    {
        try
        {
            return folder.EnumerateFileSystemInfos();
        }
        catch (UnauthorizedAccessException exception) when (name.Length > 0)
        {
            news.Warn($"{nameof(PublishedLists)} {name}", ReportInterval, $"A folder in the feed can't be read: {exception.Message}");
            closed.Add(name);
            return [];
        }
    }

    private static FileSystemInfo? Follow(FileSystemInfo link)
    {
        try
        {
            return link.ResolveLinkTarget(true);
        }
        catch (IOException)
        {
            // The link leads to itself.
            return null;
        }
    }

    private static byte[] Pack(byte[] text)
    {
        using var packed = new MemoryStream();
        using (var packer = new GZipStream(packed, CompressionLevel.Optimal))
            packer.Write(text);
        return packed.ToArray();
    }

    public sealed record Answer(byte[] Text, byte[] Packed, string Tag);
}
