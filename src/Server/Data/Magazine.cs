using System.Linq.Expressions;
using Gridwise.Platform;
using Gridwise.Server.Running;
using Microsoft.AspNetCore.DataProtection.EntityFrameworkCore;
using Microsoft.AspNetCore.Identity;
using Microsoft.AspNetCore.Identity.EntityFrameworkCore;
using Microsoft.EntityFrameworkCore;

namespace Gridwise.Server.Data;

/// <summary>The database with all of the server's data. Deleting a player also deletes everything that belongs to him.</summary>
public abstract class Magazine(DbContextOptions options) : IdentityUserContext<Player>(options), IDataProtectionKeyContext
{
    public DbSet<Player> Players => Users;

    public DbSet<StoredDocument> Documents => Set<StoredDocument>();

    public DbSet<Backup> Backups => Set<Backup>();

    public DbSet<BegunIssue> Issues => Set<BegunIssue>();

    public DbSet<StoredFile> Files => Set<StoredFile>();

    public DbSet<ReceivedLetter> Letters => Set<ReceivedLetter>();

    public DbSet<SentMeasurement> Measurements => Set<SentMeasurement>();

    public DbSet<SentMail> Mails => Set<SentMail>();

    public DbSet<SignInPlace> SignInPlaces => Set<SignInPlace>();

    public DbSet<RevokedSession> RevokedSessions => Set<RevokedSession>();

    public DbSet<VersionGap> VersionGaps => Set<VersionGap>();

    /// <summary>The encryption keys of the tokens. They are stored here so that all processes can read each other's tokens.</summary>
    public DbSet<DataProtectionKey> DataProtectionKeys => Set<DataProtectionKey>();

    /// <summary>Starts a change to a player's documents inside a transaction, which locks the player. Returns the new version.</summary>
    public Task<long> RaiseVersion(string player, DateTimeOffset now)
    {
        var moment = now.UtcTicks;
        return RaiseVersion(player, one => one.Version < moment ? moment : one.Version + 1);
    }

    /// <summary>Like <see cref="RaiseVersion(string, DateTimeOffset)"/>, for commands of the publisher, with the smallest possible step.
    /// The server may not be running, and uses the highest version at its next start to find out how long it was off.</summary>
    public Task<long> RaiseVersionByOne(string player) => RaiseVersion(player, static one => one.Version < one.Began ? one.Began : one.Version + 1);

    private async Task<long> RaiseVersion(string player, Expression<Func<Player, long>> next) =>
        await Players.Where(one => one.Id == player).ExecuteUpdateAsync(set => set.SetProperty(static one => one.Version, next)) == 1
            ? await Players.Where(one => one.Id == player).Select(static one => one.Version).SingleAsync()
            : throw RefusedException.SignedOut;

    /// <summary>Finds an account by its id or email address, for commands of the publisher; null if there is none.
    /// The id of a computer's own account still works after its player has signed in to another one.</summary>
    public async Task<string?> FindOwner(string account)
    {
        if (await Players.AnyAsync(player => player.Id == account))
            return account;
        var taken = UserLogins.Where(login => login.LoginProvider == Account.Device && login.ProviderKey == account);
        if (await taken.Select(static login => login.UserId).SingleOrDefaultAsync() is { } owner)
            return owner;
        var address = account.Normalize().ToUpperInvariant();
        var found = await Players
            .Where(player => player.NormalizedEmail == address)
            .ToDictionaryAsync(static player => player.Id, static player => player.Provider);
        // A stranger may have registered with the address of somebody who signs in with another service.
        return found.Count < 2
            ? found.Keys.SingleOrDefault()
            : throw new RefusedException(
                $"Several accounts have this address. Name one by its number: {string.Join(", ", found.Select(static one => $"{one.Key} ({one.Value})"))}."
            );
    }

    /// <summary>The size of a text in bytes, which only the database can tell.</summary>
    [DbFunction("octet_length", IsBuiltIn = true)]
    public static int SizeOf(string text) => throw new NotSupportedException(text);

    protected override void OnModelCreating(ModelBuilder builder)
    {
        base.OnModelCreating(builder);
        builder.Entity<Player>(player =>
        {
            player.ToTable("Players");
            player.HasIndex(static one => one.BrowserCode).IsUnique();
            player.Property(static one => one.Name).HasMaxLength(Player.LongestName);
        });
        builder.Entity<IdentityUserClaim<string>>().ToTable("PlayerClaims");
        builder.Entity<IdentityUserLogin<string>>().ToTable("PlayerLogins");
        builder.Entity<IdentityUserToken<string>>().ToTable("PlayerTokens");
        builder.Entity<StoredDocument>(document =>
        {
            document.HasKey(static one => new { one.Owner, one.Path });
            document.HasIndex(static one => new { one.Owner, one.Version });
            document.HasOne<Player>().WithMany().HasForeignKey(static one => one.Owner);
        });
        builder.Entity<Backup>(backup =>
        {
            backup.HasKey(static one => new { one.Owner, one.Slot });
            backup.HasOne<Player>().WithMany().HasForeignKey(static one => one.Owner);
        });
        builder.Entity<BegunIssue>(issue =>
        {
            issue.HasKey(static one => new { one.Owner, one.Name });
            issue.HasOne<Player>().WithMany().HasForeignKey(static one => one.Owner);
            issue.HasOne<StoredFile>().WithMany().HasForeignKey(static one => one.Hash).OnDelete(DeleteBehavior.Restrict);
        });
        builder.Entity<ReceivedLetter>(letter =>
        {
            letter.HasKey(static one => one.Number);
            letter.HasIndex(static one => new { one.Owner, one.Path }).IsUnique();
            letter.HasOne<Player>().WithMany().HasForeignKey(static one => one.Owner);
        });
        builder.Entity<SentMeasurement>(measurement =>
        {
            measurement.HasKey(static one => new { one.Owner, one.Time });
            measurement.HasIndex(static one => new { one.Owner, one.Received });
            measurement.HasIndex(static one => one.Received);
            measurement.HasOne<Player>().WithMany().HasForeignKey(static one => one.Owner);
        });
        // These tables have kept their earlier names.
        builder.Entity<SignInPlace>(place =>
        {
            place.ToTable("Doorsteps");
            place.HasKey(static one => new { one.Owner, one.Place });
            place.HasOne<Player>().WithMany().HasForeignKey(static one => one.Owner);
        });
        builder.Entity<RevokedSession>().ToTable("EndedVisits").HasKey(static one => one.Id);
        builder.Entity<VersionGap>(gap =>
        {
            gap.ToTable("Lapses");
            gap.HasKey(static one => one.After);
            gap.Property(static one => one.After).ValueGeneratedNever();
        });
        builder.Entity<StoredFile>().HasKey(static one => one.Hash);
        builder.Entity<SentMail>().HasIndex(static one => new { one.Address, one.Sent });
    }
}
