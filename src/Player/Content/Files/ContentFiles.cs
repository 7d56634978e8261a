using System.Globalization;
using Gridwise.Press.Database;
using Microsoft.Data.Sqlite;

namespace Gridwise.Player.Content;

/// <summary>The content database's files: the shipped one, the working copy beside the player's save, and printed months that were taken in.</summary>
public sealed class ContentFiles(string dataFolder, Log log)
{
    public const string WorkingName = "rmt_enc_720.db";

    /// <summary>The entry of "DataUpdates" that tells which shipped file was looked into last.</summary>
    private const string LookedIntoName = "shipped file";

    /// <summary>What a damaged copy's name ends with.</summary>
    private const string Damaged = ".damaged";

    private static readonly string[] OlderNames =
        ["rmt_enc_660a.db", "rmt_enc_670b.db", "rmt_enc_680d.db", "rmt_enc_690a.db", "rmt_enc_710a.db", "rmt_enc_710b.db", "rmt_enc_710-dbg.db"];

    private readonly string working = Path.Combine(dataFolder, WorkingName);

    /// <summary>The folder where printed months stay, to be merged again if the working copy has to be replaced.</summary>
    public string PrintedFolder { get; } = Path.Combine(dataFolder, "printed");

    /// <summary>Where the issue of a month is printed.</summary>
    public string PrintedFile(DateOnly month) => Path.Combine(PrintedFolder, month.ToString("yyyyMM", CultureInfo.InvariantCulture) + ".db");

    /// <summary>The folder where issues stay as they were printed when the player began them; they come before any other print.</summary>
    public string BegunFolder { get; } = Path.Combine(dataFolder, "begun");

    public string BegunFile(int issueID) => Path.Combine(BegunFolder, issueID.ToString(CultureInfo.InvariantCulture) + ".db");

    /// <summary>Where an issue that another computer shares lies while it is taken in.</summary>
    public string ArrivingIssue(int issueID) => Path.Combine(BegunFolder, $"{issueID.ToString(CultureInfo.InvariantCulture)}.arriving");

    /// <summary>Where a published file lies while it is taken in.</summary>
    public string ArrivingFile { get; } = Path.Combine(dataFolder, "arriving.db");

    /// <summary>The database that the game was installed with.</summary>
    public string ShippedPath { get; init; } = Installed;

    private static string Installed => Path.Combine(AppContext.BaseDirectory, ContentDatabase.ShippedName);

    /// <summary>How many bytes the pages will take in a folder that has none yet.</summary>
    public static long RoomWanted(string dataFolder) => !File.Exists(Path.Combine(dataFolder, WorkingName)) && new FileInfo(Installed) is { Exists: true } shipped ? shipped.Length : 0;

    /// <summary>Why there is no working copy, when the disk is to blame.</summary>
    public Exception? Trouble { get; private set; }

    /// <summary>Opens the working copy. A missing or broken one is replaced by the shipped database; null when that fails too.</summary>
    /// <param name="now">The date that the player's clock shows.</param>
    /// <param name="damaged">It was found to be damaged while it was read.</param>
    public SqliteConnection? OpenWorkingCopy(string version, DateTime now, bool damaged, out bool replaced)
    {
        log.Info($"PDM.LD Local Content Exists: {File.Exists(working)}");
        replaced = damaged || !File.Exists(working);
        if (!replaced && TryOpen(version, now) is { } connection) return connection;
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
                // On a full disk new pages are worth more than damaged ones.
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
        if (TryOpen(version, now, true) is not { } fresh) return null;
        foreach (var month in PrintedMonths()) MergeAgain(month, () => ContentMerge.Issue(fresh, month));
        MergeBegun(fresh, BegunIssues());
        return fresh;
    }

    /// <summary>A second way into the working copy, for another thread. Whoever reads through the first one goes on meanwhile.</summary>
    public SqliteConnection OpenBeside() => ContentDatabase.Open(working);

    public IEnumerable<string> PrintedMonths() => Directory.Exists(PrintedFolder) ? Directory.EnumerateFiles(PrintedFolder, "*.db").Order() : [];

    /// <summary>A print that was killed leaves half a month behind.</summary>
    public void RemoveDrafts()
    {
        if (!Directory.Exists(PrintedFolder)) return;
        foreach (var draft in Directory.GetFiles(PrintedFolder, "*.draft")) Remove(draft);
    }

    public IEnumerable<int> BegunIssues() => Directory.Exists(BegunFolder) ? Directory.EnumerateFiles(BegunFolder, "*.db").Select(ReadBegun).OfType<int>() : [];

    /// <summary>The issue that a file of the begun ones holds, by its name; null for any other file.</summary>
    public static int? ReadBegun(string path) =>
        Path.GetExtension(path) == ".db" && int.TryParse(Path.GetFileNameWithoutExtension(path), NumberStyles.None, CultureInfo.InvariantCulture, out var id) ? id : null;

    /// <summary>Takes away a file that has served. One that something still holds is written over next time.</summary>
    public void Remove(string path) => Try(() => File.Delete(path));

    /// <summary>Writes an issue of the working copy into its file.</summary>
    public void KeepBegun(int issueID)
    {
        var file = BegunFile(issueID);
        var next = file + ".next";
        File.Delete(next);
        using (var connection = ContentDatabase.Open(next)) ContentMerge.Issue(connection, working, issueID);
        File.Move(next, file, true);
    }

    /// <summary>Puts what the player has begun in the place of what a newer press made of it.</summary>
    public void MergeBegun(SqliteConnection connection, IEnumerable<int> issues)
    {
        foreach (var id in issues) MergeAgain(BegunFile(id), () => ContentMerge.Issue(connection, BegunFile(id), id));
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

    private SqliteConnection? TryOpen(string version, DateTime now, bool isFresh = false)
    {
        if (new FileInfo(working).Length < ContentDatabase.SmallestFile) return null;
        SqliteConnection? connection = null;
        try
        {
            connection = ContentDatabase.Open(working);
            connection.Run("PRAGMA journal_mode=WAL");
            connection.Run("PRAGMA synchronous=NORMAL");
            PrepareTables(connection, version, now);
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
        catch (SqliteException exception)
        {
            // Whatever is wrong with the shipped file, the pages that are there can be played.
            log.Error("The shipped content can't be taken in", exception);
        }
        return connection;
    }

    private void SetAside()
    {
        foreach (var end in new[] { "", "-wal", "-shm" })
            if (File.Exists(working + end) && !Try(() => File.Move(working + end, working + Damaged + end, true))) File.Delete(working + end);
    }

    /// <summary>Writes beside the working copy's place first, so that a half-written copy is never taken for one.</summary>
    private void CopyShipped()
    {
        var next = working + ".next";
        log.Info("PDM.LD Copying DB locally");
        try
        {
            File.Copy(ShippedPath, next, true);
            // An installed file may be protected, and its copy with it.
            File.SetAttributes(next, FileAttributes.Normal);
            File.Move(next, working, true);
        }
        catch
        {
            // Half a copy would fill the disk, and the save needs the room.
            Remove(next);
            throw;
        }
        foreach (var name in OlderNames) Try(() => File.Delete(Path.Combine(dataFolder, name)));
        log.Info("PDM.LD Copy Done");
    }

    /// <summary>Does what is good to have done and stops nothing.</summary>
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

    /// <summary>Creates what is missing, once for each new version of the game.</summary>
    private static void PrepareTables(SqliteConnection connection, string version, DateTime now)
    {
        foreach (var table in ContentSchema.Books) CreateMissing(connection, table);
        var release = string.Join('.', version.Split('.').Take(2));
        if (connection.Ask("SELECT COUNT(*) FROM ReleaseVersions WHERE Version=?", release) is 1L) return;
        using var transaction = connection.BeginTransaction();
        foreach (var table in ContentSchema.Tables) CreateMissing(connection, table);
        connection.Run("REPLACE INTO ReleaseVersions (Version, StartedDate) VALUES (?, ?)", release, ContentSchema.WriteDate(now));
        transaction.Commit();
    }

    private static void CreateMissing(SqliteConnection connection, ContentTable table)
    {
        if (!connection.HasTable(table.Name)) connection.Run(table.CreationStatement);
    }

    /// <summary>A newer build of the game brings newer content: what the player has not begun is taken from it.</summary>
    /// <param name="isFresh">The working copy was made of the shipped file just now, and has all of it.</param>
    private void TakeNewerPrint(SqliteConnection connection, DateTime now, bool isFresh)
    {
        if (!File.Exists(ShippedPath)) return;
        // Opening it takes longer than all the rest, so a file that was looked into before is left alone.
        var written = File.GetLastWriteTime(ShippedPath);
        if (connection.Ask("SELECT PublishedDate FROM DataUpdates WHERE DataName=?", LookedIntoName) as string == ContentSchema.WriteDate(written)) return;
        if (!isFresh) TakeNewerPrint(connection, ShippedPath, now);
        ContentMerge.MarkDataFileAsUpdated(connection, LookedIntoName, written);
    }

    private void TakeNewerPrint(SqliteConnection connection, string path, DateTime now)
    {
        using var shipped = ContentDatabase.Open(path, true);
        var printed = ShippedDate(shipped);
        if (printed <= ShippedDate(connection)) return;
        // A clock that was set back makes no month of the past one to come.
        var today = now > printed ? now : printed;
        var replaced = ContentMerge.NewerShipment(connection, path, today);
        // A month that a wrong clock takes for one to come may be gone altogether.
        MergeBegun(connection, BegunIssues().Where(id => replaced.Contains(id) || connection.Ask("SELECT COUNT(*) FROM Issue WHERE IssueID=?", id) is not > 0L));
        // The newer press prints the months to come anew.
        var thisMonth = PrintedFile(DateOnly.FromDateTime(today));
        foreach (var month in PrintedMonths().ToList())
            if (string.CompareOrdinal(month, thisMonth) > 0) File.Delete(month);
        log.Info($"Content of {printed:yyyy-MM-dd} was taken in.");
    }

    private static DateTime ShippedDate(SqliteConnection connection) =>
        ContentSchema.TryReadDate(connection.Ask("SELECT PublishedDate FROM DataUpdates WHERE DataName=?", ContentDatabase.ShippedDateName) as string, out var date) ? date : default;
}
