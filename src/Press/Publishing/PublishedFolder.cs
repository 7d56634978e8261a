using System.Globalization;
using System.Text.Json;
using Gridwise.Files;
using Gridwise.Press.Database;

namespace Gridwise.Press.Publishing;

/// <summary>The folder from which games get new content. Each list is a folder with small JSON files,
/// so that publishers can add entries without changing others.</summary>
public static class PublishedFolder
{
    /// <summary>The folder of the databases. The lists that refer to them are below it.</summary>
    public const string Files = "PuzzleData";

    public const string Months = "PuzzleData/monthlyIssues";
    public const string Specials = "PuzzleData/specialIssues";
    public const string Data = "PuzzleData/dataIssues";
    public const string Covers = "PuzzleData/Covers";

    /// <summary>Copies a database to the folder, and then adds it to the matching lists. Returns the new entries.</summary>
    public static IReadOnlyList<PublishedFile> Publish(string database, string folder, DateTime published, DateTime goLive, string? minGameVersion)
    {
        var name = Path.GetFileName(database);
        var common = new PublishedFile
        {
            Filename = name,
            PublishedDate = published,
            GoLiveDate = goLive,
            MinGameVersion = minGameVersion,
        };
        var entries = ReadIssues(database, common);
        Put(Path.Combine(folder, Files, name), File.ReadAllBytes(database));
        if (entries.Count == 0)
            entries.Add((Data, Path.GetFileNameWithoutExtension(name), common));
        var publishedFiles = new List<PublishedFile>();
        foreach (var (list, key, entry) in entries)
        {
            var path = Path.Combine(folder, list, key + ".json");
            var before = FindEntry(path, entry.dbID);
            var whole = entry with
            {
                // Publishers add the cover by hand. A corrected issue keeps it, and its first day and oldest game, too.
                CoverFilename = before?.CoverFilename,
                MinGameVersion = minGameVersion ?? before?.MinGameVersion,
                GoLiveDate = goLive == default && before is not null ? before.GoLiveDate : goLive,
                // Games only load a later edition. The last one's date can be in the future, if it was written by hand or by a computer whose clock is ahead.
                PublishedDate = before?.PublishedDate >= published ? before.PublishedDate.AddMinutes(1) : published,
            };
            Put(path, JsonSerializer.SerializeToUtf8Bytes<PublishedFile[]>([whole], Format));
            publishedFiles.Add(whole);
        }
        return publishedFiles;
    }

    private static JsonSerializerOptions Format { get; } = new() { WriteIndented = true, IgnoreReadOnlyProperties = true };

    /// <summary>The entry that a new one replaces; null if there is none.</summary>
    private static PublishedFile? FindEntry(string path, int issue)
    {
        try
        {
            var entries = File.Exists(path) ? JsonSerializer.Deserialize<PublishedFile?[]>(File.ReadAllText(path)) : null;
            return entries?.FirstOrDefault(entry => entry?.dbID == issue);
        }
        catch (JsonException)
        {
            // The new entry replaces a broken one.
            return null;
        }
    }

    private static List<(string List, string Key, PublishedFile File)> ReadIssues(string database, PublishedFile common)
    {
        var issues = new List<(string, string, PublishedFile)>();
        using var connection = ContentDatabase.Open(database, true);
        if (connection.Ask("PRAGMA quick_check(1)") is not "ok")
            throw new InvalidDataException("It is damaged.");
        if (connection.Ask("SELECT COUNT(*) FROM sqlite_master") is 0L)
            throw new InvalidDataException("There is nothing in it.");
        if (!connection.HasTable("Issue"))
            return issues;
        using var command = connection.Prepare("SELECT IssueID, Name, Description, Date FROM Issue");
        using var reader = command.ExecuteReader();
        while (reader.Read())
        {
            var isMonth = !reader.IsDBNull(3) && reader.GetInt32(3) > 0;
            var entry = common with { dbID = reader.GetInt32(0), Title = reader.GetString(1), Description = reader.IsDBNull(2) ? null : reader.GetString(2) };
            // The year and month of a monthly issue are its number, so they are also its name in the list.
            issues.Add((isMonth ? Months : Specials, entry.dbID.ToString(CultureInfo.InvariantCulture), entry));
        }
        return issues;
    }

    private static void Put(string path, byte[] content)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        // Two editors can publish the same issue at the same time.
        LockedFile.Replace(path, content, $"{path}.{Guid.NewGuid():N}.next");
    }
}
