using System.Data.Common;
using System.Text;
using Gridwise.Platform;
using Gridwise.Server.Data;
using Gridwise.Server.Running;
using Microsoft.EntityFrameworkCore;
using Microsoft.EntityFrameworkCore.Storage;

namespace Gridwise.Server.Documents;

/// <summary>Stores players' documents. Each player has a version, which every batch increases first.
/// That locks the player, so a reader can't miss anything that another process is writing.</summary>
internal sealed class DocumentStore(Magazine magazine, Backups backups, GroupCommit line, WriteQueue turn, Spool spool, DiskReserve disk, TimeProvider time)
{
    public const int RoomOfDevice = 5 << 20;

    /// <summary>The maximum size of an account, normally and when the disk is nearly full. After three years, each computer needs 1.6 MB.</summary>
    public const int RoomOfAccount = 20 << 20;
    public const int RoomInNeed = 8 << 20;

    private const int LargestText = 1 << 20;
    private const int LongestPath = 300;
    private const int MostAtOnce = 10_000;
    private const int MostLettersOfDay = 10;
    private const int LongestInLine = 1 << 16;

    /// <summary>Reads the changes since a version. Null if there are none.
    /// If a game knows a version that this database has never issued, it gets all documents, as the database was restored from a backup.</summary>
    /// <param name="stamp">The security stamp in the caller's token. If it is outdated, the password was changed.</param>
    /// <param name="post">Whether to read only the exchange between player and publisher.</param>
    public async Task<FoundChanges?> Read(string owner, string? stamp, long since, bool post, CancellationToken end)
    {
        var player = await magazine
            .Players.Where(player => player.Id == owner && player.SecurityStamp == stamp)
            .Select(static player => new
            {
                player.Version,
                player.Began,
                player.Size,
            })
            .SingleOrDefaultAsync(end)
            ?? throw RefusedException.SignedOut;
        if (player.Version == since)
            return null;
        var isSetBack = await IsSetBack(player.Began, player.Version, since, end);
        if (isSetBack)
            since = 0;
        var changed = magazine.Documents.Where(document => document.Owner == owner && document.Version > since);
        return new FoundChanges(
            player.Version,
            (post ? changed.Where(StoredDocument.IsPost) : changed)
                .Select(static document => new Document(document.Path, document.Text, document.Written))
                .AsAsyncEnumerable(),
            isSetBack
        )
        {
            Size = player.Size,
        };
    }

    /// <summary>Writes the whole batch or nothing. Stored documents that are newer don't change.</summary>
    /// <param name="known">The last version that the writer knows. Null if he doesn't send one.</param>
    public async Task Write(string owner, string? stamp, IReadOnlyList<Document> batch, long? known, CancellationToken end)
    {
        if (batch.Count == 0)
            return;
        Check(batch);
        if (disk.IsReached && batch.Any(static document => document.Text is not null && !Backups.Concerns(document)))
            throw RefusedException.TryAgain;
        var writing = new WrittenBatch(
            owner,
            stamp,
            known,
            time.GetUtcNow().UtcTicks,
            batch.Any(Backups.Concerns),
            disk.IsReached ? RoomInNeed : RoomOfAccount,
            LastWords(batch)
        );
        // Nearly all batches are small changes of a save, for which this is enough.
        if (
            batch.All(static document => document.Text is not null && Backups.Concerns(document))
            && batch.Sum(static document => document.Text!.Length) <= LongestInLine
            && await line.Write(writing)
        )
            return;
        // Wait for this before the transaction begins, so that no waiting caller holds a connection.
        using var packing = writing.IsSave ? await spool.Begin(await SizeToKeep(writing, end), end) : null;
        using var mine = await turn.Take(end);
        await using var change = await magazine.Database.BeginTransactionAsync(end);
        using var writer = WrittenBatch.Through(magazine.Database.GetDbConnection());
        await WriteInPieces(writing, writer, change.GetDbTransaction(), end);
        if (batch.Any(static document => document.Text is not null && IsLetter(document.Path)) && await HasWrittenTooMuch(owner, end))
            throw new RefusedException("TooManyLetters", StatusCodes.Status413PayloadTooLarge);
        if (batch.Any(static document => document.Text is null && Backups.Concerns(document)))
            await backups.Follow(owner, end);
        await change.CommitAsync(end);
    }

    /// <summary>Writes a large batch in several pieces. A complete save can have 20 MB, of which the database makes several copies.
    /// The size limit is checked at the end.</summary>
    private async Task WriteInPieces(WrittenBatch batch, IBatchWriter writer, DbTransaction change, CancellationToken end)
    {
        var pieces = batch.InPieces(LargestText);
        var size = pieces.Count > 1 ? await SizeOf(batch.Owner, end) : 0;
        foreach (var piece in pieces)
            while (await writer.Write([piece], change, end) is [false])
                await BackUpFirst(piece, end);
        if (pieces.Count > 1 && await SizeOf(batch.Owner, end) is var now && now > size && now > await RoomOf(batch, end))
            throw new RefusedException("AccountFull", StatusCodes.Status413PayloadTooLarge);
    }

    /// <summary>The size of the save that has to be backed up before this batch. 0 unless it is the first change of a day.</summary>
    private async Task<long> SizeToKeep(WrittenBatch batch, CancellationToken end) =>
        await magazine
            .Players.Where(player => player.Id == batch.Owner)
            .Select(static player => new
            {
                player.Size,
                player.PlayedUntil,
                player.DayBegan,
            })
            .SingleOrDefaultAsync(end)
            is { } player
        && Backups.IsNewDay(player.PlayedUntil, player.DayBegan, batch.Now)
            ? player.Size
            : 0;

    private Task<long> SizeOf(string owner, CancellationToken end) =>
        magazine.Players.Where(player => player.Id == owner).Select(static player => player.Size).SingleOrDefaultAsync(end);

    private async Task<int> RoomOf(WrittenBatch batch, CancellationToken end) =>
        await magazine.Players.AnyAsync(player => player.Id == batch.Owner && player.Provider == Account.Device, end)
            ? Math.Min(batch.Room, RoomOfDevice)
            : batch.Room;

    /// <summary>Called if a batch wasn't written. Backs up the save if it is the first change of a day, so that the batch can be tried again.
    /// Any other reason is reported as a refusal.</summary>
    private async Task BackUpFirst(WrittenBatch batch, CancellationToken end)
    {
        var player = await magazine
            .Players.Where(player => player.Id == batch.Owner && player.SecurityStamp == batch.Stamp)
            .Select(static player => new
            {
                player.Version,
                player.Began,
                player.PlayedUntil,
                player.DayBegan,
            })
            .SingleOrDefaultAsync(end)
            ?? throw RefusedException.SignedOut;
        if (batch.Known is { } known && await IsSetBack(player.Began, player.Version, known, end))
            throw new RefusedException("SetBack", StatusCodes.Status409Conflict);
        if (!batch.IsSave || !Backups.IsNewDay(player.PlayedUntil, player.DayBegan, batch.Now))
            throw new RefusedException("AccountFull", StatusCodes.Status413PayloadTooLarge);
        await backups.Keep(batch.Owner, batch.Now, end);
    }

    private async Task<bool> IsSetBack(long began, long version, long known, CancellationToken end) =>
        known > 0
        && known != version
        && (known < began || known > version || await magazine.VersionGaps.AnyAsync(gap => known > gap.After && known < gap.Before, end));

    private async Task<bool> HasWrittenTooMuch(string owner, CancellationToken end)
    {
        var yesterday = time.GetUtcNow().AddDays(-1).UtcTicks;
        return await magazine.Documents.CountAsync(
                document =>
                    document.Owner == owner
                    && document.Version > yesterday
                    && document.Text != null
                    && document.Path.StartsWith(Letter.Folder)
                    && !document.Path.Substring(Letter.Folder.Length).Contains("/"),
                end
            ) > MostLettersOfDay;
    }

    /// <summary>If a batch has several texts for the same path, keeps only the latest.</summary>
    private static IReadOnlyList<Document> LastWords(IReadOnlyList<Document> batch)
    {
        var last = new Dictionary<string, Document>(batch.Count);
        foreach (var document in batch)
            if (!last.TryGetValue(document.Path, out var before) || document.Written >= before.Written)
                last[document.Path] = document;
        return [.. last.Values];
    }

    private static void Check(IReadOnlyList<Document> batch)
    {
        if (batch.Count > MostAtOnce)
            throw RefusedException.TooLarge;
        if (batch.Contains(null!))
            throw RefusedException.Unreadable;
        foreach (var (path, text, _) in batch)
        {
            // PostgreSQL doesn't support null characters in texts.
            if (path.Length is 0 or > LongestPath || path.Any(char.IsControl) || text?.Contains('\0') == true)
                throw new RefusedException("InvalidDocument");
            if (text is not null && (text.Length > LargestText || Encoding.UTF8.GetByteCount(text) > LargestText))
                throw RefusedException.TooLarge;
            // Only the publisher can write there.
            if (text is not null && IsPublishers(path))
                throw new RefusedException("NotYours", StatusCodes.Status403Forbidden);
            if (text is not null && path.StartsWith(SurveyAnswers.Folder, StringComparison.Ordinal) && !SurveyAnswers.IsReadable(text))
                throw new RefusedException("InvalidDocument");
        }
    }

    private static bool IsLetter(string path) => path.StartsWith(Letter.Folder, StringComparison.Ordinal) && path.IndexOf('/', Letter.Folder.Length) < 0;

    /// <summary>Whether only the publisher can write to this path: gifts, and the answers below a letter.</summary>
    private static bool IsPublishers(string path) =>
        path.StartsWith(Gifting.Folder, StringComparison.OrdinalIgnoreCase)
        || path.StartsWith(Letter.Folder, StringComparison.OrdinalIgnoreCase) && path.IndexOf('/', Letter.Folder.Length) >= 0;
}
