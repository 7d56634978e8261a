using Gridwise.Files;
using Gridwise.Server.Running;
using Microsoft.Data.Sqlite;
using Microsoft.EntityFrameworkCore;
using Microsoft.EntityFrameworkCore.Design;
using Microsoft.EntityFrameworkCore.Infrastructure;
using Microsoft.EntityFrameworkCore.Storage;
using Npgsql;

namespace Gridwise.Server.Data;

/// <summary>The database in a single file.</summary>
public sealed class SqliteMagazine(DbContextOptions<SqliteMagazine> options) : Magazine(options)
{
    internal static void Choose(DbContextOptionsBuilder options, string path) => options.UseSqlite(AddressOf(path));

    internal static string AddressOf(string path) => new SqliteConnectionStringBuilder { DataSource = path, ForeignKeys = true }.ConnectionString;

    internal sealed class Design : IDesignTimeDbContextFactory<SqliteMagazine>
    {
        public SqliteMagazine CreateDbContext(string[] args)
        {
            var options = new DbContextOptionsBuilder<SqliteMagazine>();
            Choose(options, "design.db");
            return new SqliteMagazine(options.Options);
        }
    }
}

/// <summary>The PostgreSQL database, which several processes and computers can share.</summary>
public sealed class PostgresMagazine(DbContextOptions<PostgresMagazine> options) : Magazine(options)
{
    protected override void OnModelCreating(ModelBuilder builder)
    {
        base.OnModelCreating(builder);
        // Use JSON, so that the same SQL can query it in both databases.
        builder.Entity<SentMeasurement>().Property(static one => one.Parameters).HasColumnType("json");
    }

    internal sealed class Design : IDesignTimeDbContextFactory<PostgresMagazine>
    {
        public PostgresMagazine CreateDbContext(string[] args) => new(new DbContextOptionsBuilder<PostgresMagazine>().UseNpgsql("Host=localhost").Options);
    }
}

internal static class Databases
{
    private const string Starting = "starting";

    /// <summary>The id of the advisory lock. Other programs are unlikely to use the same number.</summary>
    private const long LockId = 0x47726964;

    /// <summary>The maximum number of connections per process, unless the publisher has set one.
    /// PostgreSQL allows a hundred in total, and is faster if the other requests wait here.</summary>
    private const int MaxConnections = 25;

    private const int PreparedQueries = 50;

    private static readonly TimeSpan LockRetryDelay = TimeSpan.FromMilliseconds(50);
    private static readonly TimeSpan StartRetryDelay = TimeSpan.FromSeconds(2);
    private static readonly TimeSpan ReportInterval = TimeSpan.FromMinutes(10);
    private static readonly TimeSpan BackupTolerance = TimeSpan.FromSeconds(5);

    public static void Add(IServiceCollection services, ServerSettings settings)
    {
        if (settings.Database is { } address)
            services.AddDbContextPool<Magazine, PostgresMagazine>(options => options.UseNpgsql(Limit(address)));
        else
            services.AddDbContextPool<Magazine, SqliteMagazine>(options => SqliteMagazine.Choose(options, settings.DatabasePath));
    }

    public static string AddressOf(ServerSettings settings) =>
        settings.Database is { } address ? Limit(address) : SqliteMagazine.AddressOf(settings.DatabasePath);

    private static string Limit(string address)
    {
        var words = new NpgsqlConnectionStringBuilder(address);
        if (!words.ShouldSerialize("Maximum Pool Size"))
            words.MaxPoolSize = MaxConnections;
        // Prepare the most frequent queries once for each connection.
        if (!words.ShouldSerialize("Max Auto Prepare"))
            words.MaxAutoPrepare = PreparedQueries;
        return words.ConnectionString;
    }

    /// <summary>Creates the tables, or updates those of an earlier version.</summary>
    /// <param name="waits">Whether to wait for the database, which may start later than the server after a power cut.</param>
    public static async Task Prepare(IServiceProvider services, ServerSettings settings, bool waits)
    {
        while (true)
        {
            await using var scope = services.CreateAsyncScope();
            var magazine = scope.ServiceProvider.GetRequiredService<Magazine>();
            try
            {
                await BringUpToDate(magazine.Database, settings);
                await RecordVersionGap(magazine, services.GetRequiredService<TimeProvider>());
                return;
            }
            catch (Exception problem) when (waits && DatabaseTrouble.Of(problem) is not null)
            {
                services.GetRequiredService<ProblemLog>().Warn(nameof(Databases), ReportInterval, $"The server waits. {ErrorText.Describe(problem)}");
                await Task.Delay(StartRetryDelay);
            }
        }
    }

    /// <summary>Opens the database for a command, without creating it.
    /// False if it is missing or has no players, as the publisher probably means another one.</summary>
    public static async Task<bool> Find(Magazine magazine, ServerSettings settings)
    {
        if (!await IsThere(magazine.Database, settings))
            return false;
        await BringUpToDate(magazine.Database, settings);
        return await magazine.Players.AnyAsync();
    }

    private static Task<bool> IsThere(DatabaseFacade database, ServerSettings settings) =>
        database.IsNpgsql() ? database.GetService<IRelationalDatabaseCreator>().ExistsAsync() : Task.FromResult(File.Exists(settings.DatabasePath));

    private static Task BringUpToDate(DatabaseFacade database, ServerSettings settings) =>
        database.IsNpgsql() ? PrepareShared(database) : PrepareFile(database, settings);

    /// <summary>Records the gap between the last version in the database and the current time.
    /// If a game knows a version inside the gap, the database was restored from a backup since.</summary>
    private static async Task RecordVersionGap(Magazine magazine, TimeProvider time)
    {
        var now = time.GetUtcNow().UtcTicks;
        // Start the gap a little earlier, as a backup may lack a write that was in progress, but include later ones.
        var last = (await magazine.Players.MaxAsync(static player => (long?)player.Version) ?? 0) - BackupTolerance.Ticks;
        if (last <= 0 || last >= now)
            return;
        await magazine.Database.ExecuteSqlAsync(
            $"""
            INSERT INTO "Lapses" ("After", "Before") VALUES ({last}, {now}) ON CONFLICT ("After") DO UPDATE SET "Before" = excluded."Before"
            """
        );
    }

    private static async Task PrepareFile(DatabaseFacade database, ServerSettings settings)
    {
        using var turn = await TakeTurn(Path.Combine(settings.Folder, Starting));
        if (!File.Exists(settings.DatabasePath))
            new FileStream(settings.DatabasePath, PrivateFile.Options(FileMode.CreateNew)).Dispose();
        await database.ExecuteSqlRawAsync("PRAGMA journal_mode=WAL");
        // Remove the lock of a process that was killed during a migration. Otherwise, all others would wait for it forever.
        await database.ExecuteSqlRawAsync("DROP TABLE IF EXISTS \"__EFMigrationsLock\"");
        await database.MigrateAsync();
    }

    /// <summary>Creates or updates the tables if several processes may start at the same time. The first one does it while the others wait.
    /// The lock ends with the connection, even if the process is killed.</summary>
    private static async Task PrepareShared(DatabaseFacade database)
    {
        var maker = database.GetService<IRelationalDatabaseCreator>();
        try
        {
            if (!await maker.ExistsAsync())
                await maker.CreateAsync();
        }
        catch (PostgresException problem) when (problem.SqlState is PostgresErrorCodes.DuplicateDatabase or PostgresErrorCodes.UniqueViolation)
        {
            // Another process has created it at the same time.
        }
        await database.OpenConnectionAsync();
        await database.ExecuteSqlAsync($"SELECT pg_advisory_lock({LockId})");
        try
        {
            await database.MigrateAsync();
        }
        finally
        {
            await database.ExecuteSqlAsync($"SELECT pg_advisory_unlock({LockId})");
            await database.CloseConnectionAsync();
        }
    }

    private static async Task<FileStream> TakeTurn(string path)
    {
        while (true)
        {
            try
            {
                return new FileStream(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            }
            catch (IOException) when (File.Exists(path))
            {
                await Task.Delay(LockRetryDelay);
            }
        }
    }
}
