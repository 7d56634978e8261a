using System.IO.Compression;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;
using Gridwise.Platform;
using Gridwise.Platform.Server;
using Gridwise.Server.Data;
using Gridwise.Server.Running;
using Microsoft.EntityFrameworkCore;

namespace Gridwise.Server.Documents;

/// <summary>Keeps backups of each player's save from the last five days of play. A day ends when the player pauses for long enough, whatever his time zone.
/// A gift can restore a backup.</summary>
internal sealed class Backups(Magazine magazine)
{
    private const string Wallet = "Wallet";
    private const string Computer = "Installation";

    private static readonly string[] Slots = ["A", "B", "C", "D", "E"];

    /// <summary>Doesn't escape quotation marks as \u0022. A save has so many that the response would become too long for games.</summary>
    private static readonly JsonSerializerOptions Form = new(JsonSerializerDefaults.Web) { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    private static readonly JsonDocumentOptions Strict = new() { AllowDuplicateProperties = false };

    /// <summary>A day of play ends after a pause of <c>Rest</c>, but is at least as long as <c>Day</c>.
    /// A time that is further in the future than <c>Future</c> was written while the clock was wrong.</summary>
    public static readonly TimeSpan Rest = TimeSpan.FromHours(4);
    public static readonly TimeSpan Day = TimeSpan.FromHours(16);
    public static readonly TimeSpan Future = TimeSpan.FromDays(2);

    /// <summary>Whether a new day of play starts now. All times are in ticks.</summary>
    public static bool IsNewDay(long playedUntil, long dayBegan, long now) =>
        playedUntil < now - Rest.Ticks && dayBegan < now - Day.Ticks || playedUntil > now + Future.Ticks;

    /// <summary>Whether a document belongs to the save.</summary>
    public static bool Concerns(Document document) => document.Path.StartsWith(DocumentKeyValueStore.Folder, StringComparison.Ordinal);

    /// <summary>Backs up the save before the first change of a day. Replaces the oldest backup.</summary>
    public async Task Keep(string owner, long now, CancellationToken end)
    {
        await magazine
            .Players.Where(player => player.Id == owner)
            .ExecuteUpdateAsync(set => set.SetProperty(static player => player.DayBegan, now).SetProperty(static player => player.PlayedUntil, now), end);
        if (!await SaveOf(owner).AnyAsync(end))
            return;
        var slot = await FindSlot(owner, end);
        await magazine.Backups.Where(backup => backup.Owner == owner && backup.Slot == slot).ExecuteDeleteAsync(end);
        // Start the name with the time, to sort backups of the same date.
        magazine.Backups.Add(
            new Backup
            {
                Owner = owner,
                Slot = slot,
                File = $"{now:x16}{Guid.NewGuid():N}",
                Day = DateOnly.FromDateTime(new DateTime(now)),
                Save = await Pack(SaveOf(owner), end),
            }
        );
        await magazine.SaveChangesAsync(end);
    }

    /// <summary>Deletes the backups if the player has deleted his whole save.</summary>
    public async Task Follow(string owner, CancellationToken end)
    {
        if (!await SaveOf(owner).AnyAsync(end))
            await magazine.Backups.Where(backup => backup.Owner == owner).ExecuteDeleteAsync(end);
    }

    /// <summary>The compressed backup that a gift restores.</summary>
    public async Task<byte[]> Read(string owner, int gift, CancellationToken end)
    {
        var path = Gifting.PathOf(gift);
        var record = await magazine
            .Documents.Where(document => document.Owner == owner && document.Path == path)
            .Select(static document => document.Text)
            .SingleOrDefaultAsync(end)
            ?? throw new RefusedException("GiftTaken", StatusCodes.Status404NotFound);
        var file = JsonSerializer.Deserialize<GiftRecord>(record, GiftRecord.Form)?.RestoreBackupSaveFile;
        return await magazine
            .Backups.Where(backup => backup.Owner == owner && backup.File == file)
            .Select(static backup => backup.Save)
            .SingleOrDefaultAsync(end)
            ?? throw new RefusedException("BackupReplaced", StatusCodes.Status404NotFound);
    }

    /// <summary>The file name of the backup that is in a slot now.
    /// A gift contains that name, too, as the slot may have a newer backup when the gift is opened.</summary>
    public async Task<string> Find(string owner, string slot) =>
        await magazine.Backups.Where(backup => backup.Owner == owner && backup.Slot == slot).Select(static backup => backup.File).SingleOrDefaultAsync()
        ?? throw new RefusedException($"There is no earlier save {slot} of this player; \"backups {owner}\" lists those that there are.");

    /// <summary>The backups of a player, latest first.</summary>
    public async Task<IReadOnlyList<EarlierSave>> List(string owner) =>
        [
            .. (
                await magazine
                    .Backups.Where(backup => backup.Owner == owner)
                    .OrderByDescending(static backup => backup.Day)
                    .ThenByDescending(static backup => backup.File)
                    .ToListAsync()
            ).Select(static backup => Describe(backup.Slot, Unpack(backup.Save).Documents)),
        ];

    private IQueryable<StoredDocument> SaveOf(string owner) =>
        magazine.Documents.Where(document => document.Owner == owner && document.Path.StartsWith(DocumentKeyValueStore.Folder) && document.Text != null);

    private async Task<string> FindSlot(string owner, CancellationToken end)
    {
        var kept = await magazine
            .Backups.Where(backup => backup.Owner == owner)
            .OrderBy(static backup => backup.Day)
            .ThenBy(static backup => backup.File)
            .Select(static backup => new { backup.Slot, backup.File })
            .ToListAsync(end);
        if (Slots.Except(kept.Select(static backup => backup.Slot)).FirstOrDefault() is { } free)
            return free;
        // Replace the oldest backup, except for those that an unopened gift is to restore.
        var gifts = await magazine
            .Documents.Where(document => document.Owner == owner && document.Path.StartsWith(Gifting.Folder) && document.Text != null)
            .Select(static document => document.Text!)
            .ToListAsync(end);
        return (kept.Find(backup => !gifts.Exists(gift => gift.Contains(backup.File, StringComparison.Ordinal))) ?? kept[0]).Slot;
    }

    /// <summary>Reads some figures from the documents of the computer that has written last.</summary>
    private static EarlierSave Describe(string slot, IReadOnlyList<Document> save)
    {
        var computer = save.MaxBy(static document => document.Written)!.Path.Split('/')[1];
        return new EarlierSave(slot, Tell(Computer, "LastSaved"), Tell(Wallet, "Coins"), Tell(Wallet, "Tokens"));

        // These documents come from players, so they can contain anything.
        string Tell(string part, string name)
        {
            try
            {
                var text = save.FirstOrDefault(document => document.Path == $"{DocumentKeyValueStore.Folder}{computer}/{part}")?.Text;
                return text is not null && JsonNode.Parse(text, documentOptions: Strict)?[part]?[name] is { } value ? $"{value}" : "?";
            }
            catch (Exception problem) when (problem is JsonException or InvalidOperationException)
            {
                return "?";
            }
        }
    }

    private static async Task<byte[]> Pack(IQueryable<StoredDocument> save, CancellationToken end)
    {
        using var packed = new MemoryStream();
        await using (var packer = new GZipStream(packed, CompressionLevel.Fastest))
            await JsonSerializer.SerializeAsync(
                packer,
                new FoundChanges(1, save.Select(static document => new Document(document.Path, document.Text, document.Written)).AsAsyncEnumerable()),
                Form,
                end
            );
        return packed.ToArray();
    }

    private static Changes Unpack(byte[] packed)
    {
        using var unpacker = new GZipStream(new MemoryStream(packed), CompressionMode.Decompress);
        return JsonSerializer.Deserialize<Changes>(unpacker, Form)!;
    }
}

/// <summary>An entry in the publisher's list of backups, with figures that the player's game has written.</summary>
internal sealed record EarlierSave(string Slot, string Played, string Coins, string Tokens);
