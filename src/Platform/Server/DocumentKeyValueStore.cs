using System.IO.Compression;
using System.Text;

namespace Gridwise.Platform.Server;

/// <summary>Shares values through a player's account: each computer has its own folder there, with a document for each part of its save.</summary>
/// <param name="tell">Called for documents that can't be read or stored.</param>
public sealed class DocumentKeyValueStore(IDocuments documents, ISaveForm form, Action<string> tell) : IKeyValueStore
{
    /// <summary>The folder that contains all saves of an account.</summary>
    public const string Folder = "Devices/";

    /// <summary>The number of other computers whose saves always stay in the account. After six years, that many and a new one still fit.</summary>
    private const int KeptOthers = 5;

    /// <summary>How long any save stays there after its last change. A computer that is in use only writes what it has changed.
    /// If its save were deleted at the same time, the rest would be missing. So after a longer pause, it writes everything.</summary>
    private static readonly TimeSpan KeptFor = TimeSpan.FromDays(1);

    /// <summary>The server's limit for the length of a document.</summary>
    private const int LargestText = 1 << 20;

    /// <summary>Prefix of documents that were compressed to fit. No real save is longer than <c>LargestUnpacked</c> when it is decompressed,
    /// and all of an account together aren't longer than <c>MostUnpacked</c>. A hundred bytes could hold that much, and fill the memory.</summary>
    private const string Packed = "packed:";

    private const int LargestUnpacked = 32 << 20;
    private const int MostUnpacked = 128 << 20;

    private static readonly Dictionary<string, TimedValue> Nothing = [];

    private readonly Dictionary<(string Computer, string Section), Part> known = [];
    private bool answered;
    private long version;

    /// <summary>Whether the server has refused the player for good, or the requested backup is gone. Other refusals are temporary.</summary>
    public bool IsRefused { get; private set; }

    /// <summary>Whether the server has rejected the last write because the account is full.</summary>
    public bool IsFull { get; private set; }

    /// <summary>Whether all vital parts of the latest save can be read.</summary>
    public bool LatestIsWhole => known.Count > 0 && IsWhole(known.MaxBy(static part => part.Value.Document.Written).Key.Computer);

    public async Task<IReadOnlyList<ComputerValues>?> Read(CancellationToken end)
    {
        try
        {
            var changes = await documents.Read(version, end).ConfigureAwait(false);
            if (changes is not null && (changes.SetBack || changes.Version < version))
                await WriteBack(changes, end).ConfigureAwait(false);
            (answered, IsRefused) = (true, false);
            return changes is null ? [] : Take(changes);
        }
        catch (Exception problem) when (problem is ServerException or OperationCanceledException)
        {
            IsRefused = problem is ServerException { Reason: ServerConnection.SignedOut or "GiftTaken" or "BackupReplaced" };
            return null;
        }
    }

    public async Task<bool> Write(ComputerValues own, CancellationToken end)
    {
        // Read the account first, as a newer save there could otherwise be overwritten.
        if (!answered || end.IsCancellationRequested)
            return false;
        var least = MayBeDeleted(own.Computer) ? own.Values.Values.Max(static value => value.Time) : 0;
        var changed = own
            .Values.GroupBy(value => form.SectionOf(value.Key))
            .Select(section => Next(own.Computer, section.Key, new Dictionary<string, TimedValue>(section), least))
            .OfType<Part>()
            .ToList();
        if (changed.Count == 0)
            return true;
        // Delete the saves that this one replaces in the same batch, and old ones that it includes.
        var needless = SharedValues.ReplacedBy(own.Values).Concat(FindOld(own)).ToHashSet();
        changed.AddRange(
            known
                .Where(part => needless.Contains(part.Key.Computer) && part.Value.Document.Text is not null)
                .Select(static part => part.Value with { Document = TakenAway(part.Value.Document), Values = Nothing })
        );
        try
        {
            await documents.Write([.. changed.Select(static part => part.Document)], end, version).ConfigureAwait(false);
        }
        catch (Exception problem) when (problem is ServerException or OperationCanceledException)
        {
            if (problem is ServerException { OutOfReach: false } refusal)
                IsFull = refusal.Reason == "AccountFull";
            return false;
        }
        IsFull = false;
        foreach (var part in changed)
            known[Place(part.Document)!.Value] = part;
        return true;
    }

    /// <summary>Deletes all saves in the account.</summary>
    public async Task<bool> Clear(CancellationToken end)
    {
        if (await Read(end).ConfigureAwait(false) is null)
            return false;
        try
        {
            await documents
                .Write([.. known.Values.Where(static part => part.Document.Text is not null).Select(static part => TakenAway(part.Document))], end, version)
                .ConfigureAwait(false);
            return true;
        }
        catch (Exception problem) when (problem is ServerException or OperationCanceledException)
        {
            return false;
        }
    }

    /// <summary>Finds the computers that wrote longest ago, if this save includes theirs. Some computers forget everything each night, and so are
    /// new ones every day. Their saves would fill the account. A computer that returns writes its save again.</summary>
    private List<string> FindOld(ComputerValues own) =>
        [
            .. Saves
                .Where(parts => parts.Key != own.Computer)
                .OrderByDescending(static parts => parts.Max(static part => part.Document.Written))
                .Skip(KeptOthers)
                // The version is the server's time of the last change that was read. This computer's clock may be wrong, and it may have slept since.
                .Where(parts => parts.All(part => part.Values is not null && part.Document.Written < version - KeptFor.Ticks))
                .Where(parts => SharedValues.Includes(own, new ComputerValues(parts.Key, ValuesOf(parts.Key))))
                .Select(static parts => parts.Key),
        ];

    /// <summary>Whether another computer may be deleting this save at the moment.</summary>
    private bool MayBeDeleted(string computer) =>
        Saves.Count() > KeptOthers
        && Saves.Any(parts => parts.Key == computer && parts.All(static part => part.Document.Written < (DateTime.UtcNow - KeptFor).Ticks));

    private IEnumerable<IGrouping<string, Part>> Saves =>
        known.Where(static part => part.Value.Document.Text is not null).GroupBy(static part => part.Key.Computer, static part => part.Value);

    /// <summary>Called after the server was restored from a backup.
    /// Writes back all newer documents known here, including those of the player's other computers, which may not be used again for long.</summary>
    private async Task WriteBack(Changes found, CancellationToken end)
    {
        var there = found.Documents.ToDictionary(static document => document.Path, static document => document.Written);
        // A computer that has written since sends all of its own documents. It may have been a copy, so don't mix them with those known here.
        var lost = known
            .GroupBy(static part => part.Key.Computer, static part => part.Value.Document)
            .Where(computer =>
                found
                    .Documents.Where(document => Place(document)?.Computer == computer.Key)
                    .All(document => document.Written <= computer.Max(static mine => mine.Written))
            )
            .SelectMany(static computer => computer)
            .Where(document => document.Written > there.GetValueOrDefault(document.Path))
            .ToList();
        try
        {
            if (lost.Count > 0)
                await documents.Write(lost, end, found.Version).ConfigureAwait(false);
        }
        catch (ServerException problem) when (!problem.OutOfReach)
        {
            tell($"The server was set back to an earlier day, and doesn't take what is newer. {problem.Message}");
        }
    }

    private List<ComputerValues> Take(Changes changes)
    {
        var news = new HashSet<string>();
        version = changes.Version;
        foreach (var document in changes.Documents)
        {
            if (
                Place(document) is not { } place
                || known.TryGetValue(place, out var before) && (before.Document == document || before.Document.Written > document.Written)
            )
                continue;
            known[place] = new Part(place.Section, document, Parse(place.Section, document));
            news.Add(place.Computer);
        }
        return [.. news.Where(IsWhole).Select(computer => new ComputerValues(computer, ValuesOf(computer)))];
    }

    private Dictionary<string, TimedValue> ValuesOf(string computer) =>
        known
            .Where(part => part.Key.Computer == computer)
            .Select(static part => part.Value.Values)
            .OfType<IReadOnlyDictionary<string, TimedValue>>()
            .SelectMany(static values => values)
            .OrderByDescending(static value => value.Value.Time)
            .DistinctBy(static value => value.Key)
            .ToDictionary();

    private bool IsWhole(string computer) => !known.Any(part => part.Key.Computer == computer && part.Value.Values is null && form.IsVital(part.Key.Section));

    private IReadOnlyDictionary<string, TimedValue>? Parse(string section, Document document)
    {
        if (document.Text is null)
            return Nothing;
        if (Unpack(document.Text) is { } text && form.Read(section, text) is { } values)
            return values;
        tell($"The document {document.Path} can't be read.");
        return null;
    }

    private static (string Computer, string Section)? Place(Document document) =>
        document.Path.Split('/', 3) is ["Devices", var computer, var section] ? (computer, section) : null;

    private static Document TakenAway(Document document) => document with { Text = null, Written = document.Written + 1 };

    /// <summary>Creates the document for a section as it should be now; null if the server already has it.</summary>
    /// <param name="least">Unless this is 0, the document is written in any case, and gets no earlier time.</param>
    private Part? Next(string computer, string section, Dictionary<string, TimedValue> values, long least)
    {
        var before = known.GetValueOrDefault((computer, section));
        if (least == 0 && before?.Values is { } there && there.Count == values.Count && values.All(value => there.GetValueOrDefault(value.Key) == value.Value))
            return null;
        var text = Fit(form.Write(section, values));
        if (text.Length <= LargestText)
        {
            // The server keeps the newer of two texts, so make this one newer, whatever the clock says.
            var written = Math.Max(Math.Max(least, values.Values.Max(static value => value.Time)), before?.Document.Written + 1 ?? 0);
            return new Part(section, new Document($"{Folder}{computer}/{section}", text, written), values);
        }
        tell($"The part {section} of the save is too large for the server.");
        return null;
    }

    /// <summary>Compresses a document that would be too long, for example with thousands of begun puzzles.
    /// The help desk can't read it then, but the player's other computers can.</summary>
    private static string Fit(string text)
    {
        if (Encoding.UTF8.GetByteCount(text) <= LargestText)
            return text;
        using var packed = new MemoryStream();
        using (var packing = new BrotliStream(packed, CompressionLevel.Optimal))
            packing.Write(Encoding.UTF8.GetBytes(text));
        return Packed + Convert.ToBase64String(packed.ToArray());
    }

    private string? Unpack(string text)
    {
        if (!text.StartsWith(Packed, StringComparison.Ordinal))
            return text;
        if (known.Values.Sum(static part => part.Values?.Values.Sum(static value => value.Value?.Length ?? 0L) ?? 0) > MostUnpacked)
            return null;
        try
        {
            using var unpacking = new BrotliStream(new MemoryStream(Convert.FromBase64String(text[Packed.Length..])), CompressionMode.Decompress);
            var unpacked = new byte[LargestUnpacked];
            var length = unpacking.ReadAtLeast(unpacked, LargestUnpacked, false);
            return length < LargestUnpacked ? Encoding.UTF8.GetString(unpacked, 0, length) : null;
        }
        catch (Exception problem) when (problem is FormatException or InvalidDataException or InvalidOperationException)
        {
            return null;
        }
    }

    /// <param name="Values">Null if the document can't be read.</param>
    private sealed record Part(string Section, Document Document, IReadOnlyDictionary<string, TimedValue>? Values);
}
