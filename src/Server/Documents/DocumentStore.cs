using System.Text;
using Gridwise.Platform;
using Gridwise.Server.Data;
using Gridwise.Server.Running;
using Microsoft.EntityFrameworkCore;

namespace Gridwise.Server.Documents;

/// <summary>Keeps players' documents. Each player has a version of its own, which every batch raises first: so no reader can miss what another process writes meanwhile.</summary>
internal sealed class DocumentStore(Magazine magazine, Backups backups, WriteTurn turn)
{
    public const int RoomOfAccount = 20 << 20;

    private const int RoomOfDevice = 5 << 20, LargestText = 1 << 20, LongestPath = 300, MostAtOnce = 10_000;

    /// <summary>What a document takes besides its text, one that was taken away too.</summary>
    private const int Overhead = 100;

    /// <summary>Null when nothing has changed. Whoever knows more than the server, which may have been set back to an earlier day, is told everything.</summary>
    /// <param name="stamp">That of the owner's password, which may have been changed.</param>
    /// <param name="post">Only what player and publisher send each other.</param>
    public async Task<Changes?> Read(string owner, string? stamp, long since, bool post, CancellationToken end)
    {
        var version = await magazine.Players.Where(player => player.Id == owner && player.SecurityStamp == stamp).Select(static player => (long?)player.Version).SingleOrDefaultAsync(end) ?? throw Refusal.SignedOut;
        if (version == since) return null;
        if (version < since) since = 0;
        var changed = magazine.Documents.Where(document => document.Owner == owner && document.Version > since);
        return new Changes(version, await (post ? changed.Where(StoredDocument.IsPost) : changed).Select(static document => new Document(document.Path, document.Text, document.Written)).ToListAsync(end));
    }

    /// <summary>Takes all of it or nothing. What was written later stays.</summary>
    public async Task Write(string owner, IReadOnlyList<Document> batch, CancellationToken end)
    {
        if (batch.Count == 0) return;
        Check(batch);
        using var mine = await turn.Take(end);
        await using var change = await magazine.Database.BeginTransactionAsync(end);
        var version = await magazine.RaiseVersion(owner, end);
        var state = await magazine.Players.Where(player => player.Id == owner).Select(static player => new { player.Size, player.Provider, player.Played }).SingleAsync(end);
        if (backups.IsNewDay(state.Played) && batch.Any(Backups.Concerns)) await backups.Keep(owner, end);
        // What the publisher gave took none of the player's room.
        var size = Math.Max(0, state.Size + await Put(owner, batch, version, end));
        if (size > state.Size && size > (state.Provider == Account.Device ? RoomOfDevice : RoomOfAccount)) throw new Refusal("AccountFull", StatusCodes.Status413PayloadTooLarge);
        await magazine.SaveChangesAsync(end);
        if (batch.Any(static document => document.Text is null && Backups.Concerns(document))) await backups.Follow(owner, end);
        if (size != state.Size) await magazine.Players.Where(player => player.Id == owner).ExecuteUpdateAsync(set => set.SetProperty(static player => player.Size, size), end);
        await change.CommitAsync(end);
    }

    /// <summary>Gives how much more room the documents take.</summary>
    private async Task<long> Put(string owner, IReadOnlyList<Document> batch, long version, CancellationToken end)
    {
        var paths = batch.Select(static document => document.Path).Distinct().ToList();
        var known = await magazine.Documents.AsTracking().Where(document => document.Owner == owner && paths.Contains(document.Path)).ToDictionaryAsync(static document => document.Path, end);
        long growth = 0;
        foreach (var (path, text, written) in batch)
        {
            if (!known.TryGetValue(path, out var document))
            {
                // A mark for what was never there tells nobody anything.
                if (text is null) continue;
                magazine.Documents.Add(known[path] = document = new StoredDocument { Owner = owner, Path = path, Written = long.MinValue });
                growth += Room(path) + Overhead;
            }
            if (written < document.Written) continue;
            growth += Room(text) - Room(document.Text);
            (document.Text, document.Written, document.Version) = (text, written, version);
        }
        return growth;
    }

    private static int Room(string? text) => text is null ? 0 : Encoding.UTF8.GetByteCount(text);

    private static void Check(IReadOnlyList<Document> batch)
    {
        if (batch.Count > MostAtOnce) throw Refusal.TooLarge;
        if (batch.Contains(null!)) throw Refusal.Unreadable;
        foreach (var (path, text, _) in batch)
        {
            // PostgreSQL has no zeros in its texts.
            if (path.Length is 0 or > LongestPath || path.Any(char.IsControl) || text?.Contains('\0') == true) throw new Refusal("InvalidDocument");
            if (text is not null && (text.Length > LargestText || Room(text) > LargestText)) throw Refusal.TooLarge;
            // Whatever lies there was given by the publisher.
            if (text is not null && IsPublishers(path)) throw new Refusal("NotYours", StatusCodes.Status403Forbidden);
            if (text is not null && path.StartsWith(SurveyAnswers.Folder, StringComparison.Ordinal) && !SurveyAnswers.IsReadable(text)) throw new Refusal("InvalidDocument");
        }
    }

    /// <summary>Gifts, and what lies below a letter: its answers.</summary>
    private static bool IsPublishers(string path) => path.StartsWith(Gifting.Folder, StringComparison.OrdinalIgnoreCase) || path.StartsWith(Letter.Folder, StringComparison.OrdinalIgnoreCase) && path.IndexOf('/', Letter.Folder.Length) >= 0;
}
