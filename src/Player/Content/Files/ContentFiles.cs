using System.Globalization;
using Gridwise.Press.Database;
using Microsoft.Data.Sqlite;

namespace Gridwise.Player.Content;

/// <summary>The files of the content database: the shipped one, the working copy beside the player's save, and the months that were printed or begun.</summary>
public sealed class ContentFiles(string dataFolder, Log log)
{
    public const string WorkingName = "rmt_enc_720.db";

    /// <summary>The entry of "DataUpdates" that records which shipped file was merged last.</summary>
    private const string LookedIntoName = "shipped file";

    /// <summary>The suffix of a damaged working copy.</summary>
    private const string Damaged = ".damaged";

    private static readonly string[] OlderNames =
    [
        "rmt_enc_660a.db",
        "rmt_enc_670b.db",
        "rmt_enc_680d.db",
        "rmt_enc_690a.db",
        "rmt_enc_710a.db",
        "rmt_enc_710b.db",
        "rmt_enc_710-dbg.db",
    ];

    /// <summary>SQLite's error code, also for a drive on which programs can't share memory.</summary>
    private const int DiskTrouble = 10;

    private readonly string working = Path.Combine(dataFolder, WorkingName);

    /// <summary>Holds the printed months, so that they can be merged again if the working copy has to be replaced.</summary>
    public string PrintedFolder { get; } = Path.Combine(dataFolder, "printed");

    /// <summary>The file that a month's issue is printed to.</summary>
    public string PrintedFile(DateOnly month) => Path.Combine(PrintedFolder, month.ToString("yyyyMM", CultureInfo.InvariantCulture) + ".db");

    /// <summary>Holds the issues that the player has begun, as they were printed then. They take precedence over any other print.</summary>
    public string BegunFolder { get; } = Path.Combine(dataFolder, "begun");

    public string BegunFile(int issueID) => Path.Combine(BegunFolder, issueID.ToString(CultureInfo.InvariantCulture) + ".db");

    /// <summary>Temporary file for an issue from another computer, until it is merged.</summary>
    public string ArrivingIssue(int issueID) => Path.Combine(BegunFolder, $"{issueID.ToString(CultureInfo.InvariantCulture)}.arriving");

    /// <summary>Holds the published files that were downloaded, until they are merged.</summary>
    public string ArrivingFolder { get; } = Path.Combine(dataFolder, "arriving");

    /// <summary>The database that was installed with the game.</summary>
    public string ShippedPath { get; init; } = Installed;

    private static string Installed => Path.Combine(AppContext.BaseDirectory, ContentDatabase.ShippedName);

    /// <summary>How many bytes the working copy will need in this folder; 0 if it exists already.</summary>
    public static long RoomWanted(string dataFolder) =>
        !File.Exists(Path.Combine(dataFolder, WorkingName)) && new FileInfo(Installed) is { Exists: true } shipped ? shipped.Length : 0;

    /// <summary>The disk error that kept the working copy from being created, or null.</summary>
    public Exception? Trouble { get; private set; }

    /// <summary>Opens the working copy. If it is missing or broken, it is replaced by the shipped database; null if that fails, too.</summary>
    /// <param name="now">The current date by the player's clock.</param>
    /// <param name="damaged">Whether reading has shown that the working copy is damaged.</param>
    public SqliteConnection? OpenWorkingCopy(string version, DateTime now, bool damaged, out bool replaced)
    {
        log.Info($"PDM.LD Local Content Exists: {File.Exists(working)}");
        replaced = damaged || !File.Exists(working);
        if (!replaced && TryOpen(version, now) is { } connection)
            return connection;
        replaced = true;
        try
        {
            SetAside();
            try
            {
                CopyShipped();
            }
            catch (IOException) when (File.Exists(working + Damaged))
            {
                // The disk is full: delete the damaged copy to make room for the new one.
                Remove(working + Damaged);
                CopyShipped();
            }
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Trouble = exception;
            log.Error("The shipped content can't be copied", exception);
            return null;
        }
        if (TryOpen(version, now, true) is not { } fresh)
            return null;
        foreach (var month in PrintedMonths())
            MergeAgain(month, () => ContentMerge.Issue(fresh, month));
        MergeBegun(fresh, BegunIssues());
        return fresh;
    }

    /// <summary>Opens a second connection to the working copy, for another thread. The first one can be read meanwhile.</summary>
    public SqliteConnection OpenBeside()
    {
        var connection = ContentDatabase.Open(working);
        // Write what earlier merges have left in the log to the database now. A commit would do that on the main thread, and wait for the disk.
        connection.Run("PRAGMA wal_checkpoint");
        connection.Run("PRAGMA wal_autocheckpoint=0");
        return connection;
    }

    public IEnumerable<string> PrintedMonths() => Directory.Exists(PrintedFolder) ? Directory.EnumerateFiles(PrintedFolder, "*.db").Order() : [];

    /// <summary>Deletes the half-written months that an interrupted print leaves behind.</summary>
    public void RemoveDrafts()
    {
        if (!Directory.Exists(PrintedFolder))
            return;
        foreach (var draft in Directory.GetFiles(PrintedFolder, "*.draft"))
            Remove(draft);
    }

    public IEnumerable<int> BegunIssues() => Directory.Exists(BegunFolder) ? Directory.EnumerateFiles(BegunFolder, "*.db").Select(ReadBegun).OfType<int>() : [];

    /// <summary>The id of the issue in this file, from the file's name; null if it isn't a begun issue.</summary>
    public static int? ReadBegun(string path) =>
        Path.GetExtension(path) == ".db" && int.TryParse(Path.GetFileNameWithoutExtension(path), NumberStyles.None, CultureInfo.InvariantCulture, out var id)
            ? id
            : null;

    /// <summary>Deletes a temporary file. If it is still locked, the next use overwrites it.</summary>
    public void Remove(string path) => Try(() => File.Delete(path));

    public void RemoveArriving() =>
        Try(() =>
        {
            if (Directory.Exists(ArrivingFolder))
                Directory.Delete(ArrivingFolder, true);
        });

    /// <summary>Copies an issue from the working copy to its own file.</summary>
    public void KeepBegun(int issueID)
    {
        var file = BegunFile(issueID);
        var next = file + ".next";
        File.Delete(next);
        using (var connection = ContentDatabase.Open(next))
        {
            connection.KeepJournalInMemory();
            ContentMerge.Issue(connection, working, issueID);
        }
        LockedFile.Move(next, file);
    }

    /// <summary>Puts the issues that the player has begun back into the database, over what a newer build has printed.</summary>
    public void MergeBegun(SqliteConnection connection, IEnumerable<int> issues)
    {
        foreach (var id in issues)
            MergeAgain(BegunFile(id), () => ContentMerge.Issue(connection, BegunFile(id), id));
    }

    private void MergeAgain(string file, Action merge)
    {
        try
        {
            merge();
        }
        catch (Exception exception) when (exception is SqliteException or IOException)
        {
            log.Error($"{Path.GetFileName(file)} could not be merged again", exception);
        }
    }

    /// <summary>Waits while another program has locked the working copy on Windows. SQLite gives up sooner, and the game would have no pages.
    /// Other systems don't lock it, and closing the file there would also end SQLite's own locks.</summary>
    private void AwaitOthers()
    {
        if (OperatingSystem.IsWindows())
            Try(() => LockedFile.Retry(() => new FileStream(working, FileMode.Open, FileAccess.ReadWrite, FileShare.ReadWrite | FileShare.Delete).Dispose()));
    }

    private SqliteConnection? TryOpen(string version, DateTime now, bool isFresh = false, bool alone = false)
    {
        AwaitOthers();
        if (new FileInfo(working).Length < ContentDatabase.SmallestFile)
            return null;
        SqliteConnection? connection = null;
        try
        {
            connection = ContentDatabase.Open(working, alone: alone);
            // The change to WAL itself writes a journal of the old kind.
            if (isFresh)
                connection.KeepJournalInMemory();
            connection.Run("PRAGMA journal_mode=WAL");
            connection.Run("PRAGMA synchronous=NORMAL");
            PrepareTables(connection, version, now);
        }
        catch (SqliteException exception) when (!alone && exception.SqliteErrorCode == DiskTrouble && !OperatingSystem.IsWindows())
        {
            log.Warn($"The content is opened for this program alone: {exception.Message}");
            connection?.Dispose();
            return TryOpen(version, now, isFresh, true);
        }
        catch (SqliteException exception)
        {
            log.Error("The working copy of the content can't be used", exception);
            connection?.Dispose();
            return null;
        }
        try
        {
            TakeNewerPrint(connection, now, isFresh);
        }
        catch (Exception exception) when (exception is SqliteException or IOException or UnauthorizedAccessException)
        {
            // Whatever is wrong with the shipped file, the existing pages can still be played.
            log.Error("The shipped content can't be taken in", exception);
        }
        return connection;
    }

    /// <summary>Moves the working copy away, with everything that SQLite would write into the next one.</summary>
    private void SetAside()
    {
        foreach (var end in new[] { "", "-journal", "-wal", "-shm" })
            if (File.Exists(working + end) && !Try(() => LockedFile.Move(working + end, working + Damaged + end)))
                File.Delete(working + end);
    }

    /// <summary>Copies to a temporary name and then renames, so that an incomplete copy is never used.</summary>
    private void CopyShipped()
    {
        var next = working + ".next";
        log.Info("PDM.LD Copying DB locally");
        try
        {
            LockedFile.Retry(() => File.Copy(ShippedPath, next, true));
            // The installed file may be read-only, and the copy inherits that.
            File.SetAttributes(next, FileAttributes.Normal);
            LockedFile.Move(next, working);
        }
        catch
        {
            // Don't leave half a copy on a full disk: the save needs the room.
            Remove(next);
            throw;
        }
        foreach (var name in OlderNames)
            Try(() => File.Delete(Path.Combine(dataFolder, name)));
        log.Info("PDM.LD Copy Done");
    }

    /// <summary>Runs an optional step; a file error is only logged.</summary>
    private bool Try(Action step)
    {
        try
        {
            step();
            return true;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            log.Warn(exception.Message);
            return false;
        }
    }

    /// <summary>Creates missing tables, once for each new version of the game.</summary>
    private static void PrepareTables(SqliteConnection connection, string version, DateTime now)
    {
        foreach (var table in ContentSchema.Books)
            CreateMissing(connection, table);
        var release = string.Join('.', version.Split('.').Take(2));
        if (connection.Ask("SELECT COUNT(*) FROM ReleaseVersions WHERE Version=?", release) is 1L)
            return;
        using var transaction = connection.BeginTransaction();
        foreach (var table in ContentSchema.Tables)
            CreateMissing(connection, table);
        connection.Run("REPLACE INTO ReleaseVersions (Version, StartedDate) VALUES (?, ?)", release, ContentSchema.WriteDate(now));
        transaction.Commit();
    }

    private static void CreateMissing(SqliteConnection connection, ContentTable table)
    {
        if (!connection.HasTable(table.Name))
            connection.Run(table.CreationStatement);
    }

    /// <summary>Merges the shipped content if it is newer than the working copy. Issues that the player has begun stay as they are.</summary>
    /// <param name="isFresh">Whether the working copy was just created from the shipped file, and so has all of it.</param>
    private void TakeNewerPrint(SqliteConnection connection, DateTime now, bool isFresh)
    {
        if (!File.Exists(ShippedPath))
            return;
        // Opening the file is the slowest part, so it is skipped if the file hasn't changed since.
        var written = File.GetLastWriteTime(ShippedPath);
        if (connection.Ask("SELECT PublishedDate FROM DataUpdates WHERE DataName=?", LookedIntoName) as string == ContentSchema.WriteDate(written))
            return;
        if (!isFresh)
            TakeNewerPrint(connection, ShippedPath, now);
        ContentMerge.MarkDataFileAsUpdated(connection, LookedIntoName, written);
    }

    private void TakeNewerPrint(SqliteConnection connection, string path, DateTime now)
    {
        using var shipped = ContentDatabase.Open(path, true);
        var printed = ShippedDate(shipped);
        if (printed <= ShippedDate(connection))
            return;
        // Months up to the print date count as past even if the computer's clock was set back.
        var today = now > printed ? now : printed;
        var replaced = ContentMerge.NewerShipment(connection, path, today);
        // With a wrong clock, a begun month can count as future and be deleted altogether.
        MergeBegun(
            connection,
            BegunIssues().Where(id => replaced.Contains(id) || connection.Ask("SELECT COUNT(*) FROM Issue WHERE IssueID=?", id) is not > 0L)
        );
        // Delete the months to come: the newer build prints them again.
        var thisMonth = PrintedFile(DateOnly.FromDateTime(today));
        foreach (var month in PrintedMonths().ToList())
            if (string.CompareOrdinal(month, thisMonth) > 0)
                LockedFile.Retry(() => File.Delete(month));
        log.Info($"Content of {printed:yyyy-MM-dd} was taken in.");
    }

    private static DateTime ShippedDate(SqliteConnection connection) =>
        ContentSchema.TryReadDate(
            connection.Ask("SELECT PublishedDate FROM DataUpdates WHERE DataName=?", ContentDatabase.ShippedDateName) as string,
            out var date
        )
            ? date
            : default;
}
